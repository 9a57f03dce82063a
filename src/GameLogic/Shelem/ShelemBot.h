#pragma once

#include <QList>

namespace gamelogic {

class ShelemLogic;
class ShelemPlayer;

//! Acts for a seat whose time is up, the user's included. It passes, lays the dealt extra cards aside and
//! plays its first playable card.
class ShelemBot {
public:
    ShelemBot(const ShelemLogic& logic, const ShelemPlayer& player) : _logic(logic), _myPlayer(player) {}

    //! [seat, bid], [seat] to lay the extra cards aside, [seat, card] or [seat, card, trump]; nothing when it
    //! is not this seat's turn.
    QList<quint8> OnTimerEnd(int turn) const;

private:
    QList<quint8> EndTimer_PlayCard() const;

    const ShelemLogic& _logic;
    const ShelemPlayer& _myPlayer;
};

} // namespace gamelogic
