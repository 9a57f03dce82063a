#pragma once

#include "Games/Kit/Tricks/TrickSeat.h"

//! A seat of the Spades table, with its bid and what its tricks are worth.
class SpadesPlayers : public TrickSeat {
    Q_OBJECT
    QML_ELEMENT
    //! Tricks; -1 until the seat has bid.
    Q_PROPERTY(int bid MEMBER m_bid NOTIFY changed)
    Q_PROPERTY(int tricks MEMBER m_tricks NOTIFY changed)
    //! It is this seat's turn to bid.
    Q_PROPERTY(bool bidding MEMBER m_isBidding NOTIFY changed)

public:
    using TrickSeat::TrickSeat;

    //! Its turn begins. When its time runs out, a card is played for it.
    void move();
    void AskBid() { set(m_isBidding, true); }
    void ShowBid(int value);
    int bid() const { return m_bid; }
    int tricks() const { return m_tricks; }
    void AddTrick() { set(m_tricks, m_tricks + 1); }
    //! A new round: no bid, no tricks.
    void Restart();

protected:
    void onCreated() override;

private:
    int m_bid = -1;
    int m_tricks = 0;
    bool m_isBidding = false;
};
