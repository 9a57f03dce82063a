#pragma once

#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_player.h"
#include "InputDriver.h"

#include <QQuickItem>

//! Drags a card of the user's hand to the middle of the table.
inline void dragOut(InputDriver& user, const uno_card& card) {
    // Its left edge is what the other cards leave free
    const QPointF place = user.find("drawPile")->mapToScene({-120, 120});
    user.press(card.object()->mapToScene({12, 30}));
    user.wait(0.05);
    user.move(place);
    user.wait(0.05);
    user.release(place);
}

//! Does what the table asks of the user, if anything: drags the first card that fits, chooses a colour, or
//! draws.
inline void playUnoTurn(InputDriver& user) {
    const uno_manager& table = *uno_manager::head;
    const uno_player& own = *table.PlayerAt(table.seatAt(0));
    if (user.find("colourR")) {
        static constexpr const char* colours[] = {"colourR", "colourY", "colourG", "colourB"};
        user.click(QString::fromLatin1(colours[table.table->tableCards.size() % 4]));
    } else if (table.isYourTurn() && !table.isBusy() && !own.hand->dragged()) {
        if (own.accessCards.empty())
            user.click("drawPile");
        else
            dragOut(user, *own.accessCards.front());
    }
}
