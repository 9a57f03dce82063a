#pragma once

#include "GameLogic/Random.h"
#include "GameLogic/Shelem/ShelemLogic.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"
#include "InputDriver.h"

#include <QQuickItem>

//! The luck of a game that suits the test.
inline gamelogic::SeededRandom luckFor(const std::function<bool(const gamelogic::ShelemLogic&)>& suits) {
    for (int seed = 0;; ++seed) {
        gamelogic::SeededRandom trial(seed);
        gamelogic::ShelemLogic game(trial);
        game.StartBidding();
        if (suits(game)) return gamelogic::SeededRandom(seed);
    }
}

inline bool userBegins(const gamelogic::ShelemLogic& game) { return game.turn == 0; }

//! Where a card can be touched although others lie over it: at its left edge.
inline QPointF edgeOf(const GameCard& card) {
    const host::SceneObject* item = card.object();
    return item->mapToScene({12, item->height() / 2});
}

//! Taps what the table offers the user now: bids up to `limit`, lays six cards aside, names the trump, plays.
inline void tapAtShelem(InputDriver& user, int limit = 120) {
    const ShelemUIManager& table = *ShelemUIManager::Instance;
    if (!table.IsOwnTurn() || table.isCardMoving()) return;
    const auto click = [&](const char* name) {
        const QQuickItem* button = user.find(QString::fromLatin1(name));
        return button && button->isEnabled() && user.click(QString::fromLatin1(name));
    };
    const int top = table.network->action.topBidSelected;
    if (click("layAside") || click("spades")) return;
    if (user.find("passButton")) {
        if (!click(top < limit ? "raiseButton" : "passButton")) return;
    } else {
        for (const ShelemUICard* card : table.Owner()->Cards())
            if (card->IsActive && table.gameState != ShelemUIManager::State::RemoveExtraCards)
                return user.click(edgeOf(*card));
    }
}

//! Plays until the way out of a finished game is there; false when that takes too long.
inline bool playShelemToTheEnd(InputDriver& user, double pause = 0.3) {
    for (int i = 0; i < 30000; ++i) {
        if (user.find("leaveButton")) return true;
        user.wait(pause);
        tapAtShelem(user);
    }
    return false;
}
