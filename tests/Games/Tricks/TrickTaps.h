#pragma once

#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Tricks/TrickSeat.h"
#include "Host/Frame/FrameLoop.h"
#include "InputDriver.h"

#include <QQuickWindow>

//! Taps a card of the user's hand at its left edge, which the next card leaves free.
inline void tapCard(InputDriver& user, const GameCard& card) {
    user.click(card.object()->mapToScene({18, card.object()->height() / 2}));
}

//! Taps the first card that may be played, if it is the user's turn.
inline void tapPlayable(InputDriver& user, const TrickSeat& seat) {
    for (const GameCard* card : seat.hand->cards())
        if (seat.MayPlay(card)) return tapCard(user, *card);
}

//! Holds a card until it is picked up, and lets it go elsewhere.
inline void dragCard(InputDriver& user, const GameCard& card, QPointF target) {
    user.carry(card.object()->mapToScene({18, card.object()->height() / 2}), target);
}

//! Plays a game to its end, many times faster than people would. Nothing is drawn meanwhile.
template <class Tap>
void playFast(InputDriver& user, Tap&& tap) {
    QQuickWindow* window = user.find("menuButton")->window();
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    window->hide();
    for (int i = 0; i < 40000 && !user.find("leaveButton"); ++i) {
        clock.setTimeScale(60);
        user.wait(0.01);
        clock.setTimeScale(1); // or a tap would be a long press
        tap();
    }
    window->show();
    user.wait(0.5);
}
