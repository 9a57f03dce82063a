#pragma once

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Taps.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shared/MovingRow.h"
#include "Games/Shared/TableFixture.h"

#include <QQuickItem>

//! The Hokm table, played by taps.
class HokmTest : public TableTest {
protected:
    HokmeManager& manager() { return *HokmeManager::_head; }
    HokmePlayer& own() { return *manager().PlayerList[0]; }

    static QList<int> numbers(const std::vector<GameCard*>& cards) {
        QList<int> numbers;
        for (const GameCard* card : cards)
            numbers.append(card->number);
        return numbers;
    }
    void tapWhatIsOffered() { tapAtHokm(user); }
    //! Plays until the way out of a finished game is there.
    bool playToTheEnd(double limit = 6000) {
        return stepUntil(
            [&] {
                if (user.find("leaveButton")) return true;
                tapWhatIsOffered();
                return false;
            },
            limit, 0.25);
    }
};
