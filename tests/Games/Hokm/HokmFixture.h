#pragma once

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shared/TableFixture.h"

#include <QQuickItem>

//! The Hokm table, played by taps.
class HokmTest : public TableTest {
protected:
    HokmeManager& table() { return *HokmeManager::_head; }
    HokmePlayer& own() { return *table().PlayerList[0]; }

    static QList<int> numbers(const std::vector<GameCard*>& cards) {
        QList<int> numbers;
        for (const GameCard* card : cards)
            numbers.append(card->number);
        return numbers;
    }
    //! Where a card of the user's hand can be touched: neighbours cover all but its left edge.
    static QPointF grip(const GameCard* card) { return card->object()->mapToScene(QPointF(20, 200)); }
    void tap(const GameCard* card) { user.click(grip(card)); }

    //! Names a trump, or plays the first card that may be played, if it is the user's turn.
    void tapWhatIsOffered(const char* trump = "trump2") {
        if (user.find(QLatin1String(trump))) {
            user.click(QLatin1String(trump));
            return;
        }
        if (own().isused) return;
        for (PassoreCard* card : own().Cards()) {
            if (!card->isactive || card->IsFlying()) continue;
            tap(card);
            step(0.3);
            return tap(card);
        }
    }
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
