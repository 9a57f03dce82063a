#pragma once

#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"
#include "InputDriver.h"

#include <QQuickItem>

//! Where a card of the user's hand can be touched: neighbours cover all but its left edge.
inline QPointF gripOf(const GameCard* card) { return card->object()->mapToScene(QPointF(20, 200)); }

//! Names a trump, or plays the first card that may be played, when it is the user's turn.
inline void tapAtHokm(InputDriver& user) {
    if (user.click("trump2")) return;
    HokmePlayer& own = *HokmeManager::_head->PlayerList[0];
    if (own.isused) return;
    for (const PassoreCard* card : own.Cards()) {
        if (!card->isactive || card->IsFlying()) continue;
        user.click(gripOf(card));
        user.wait(0.02);
        user.click(gripOf(card));
        return;
    }
}
