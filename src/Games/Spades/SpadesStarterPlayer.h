#pragma once

#include "Games/Kit/StartArrow.h"

class SpadesPlayers;

//! The opening: the arrow finds the seat that begins the first round.
class SpadesStarterPlayer : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit SpadesStarterPlayer(QObject* parent = nullptr) : StartArrow(parent) {
        fewestTurns = mostTurns = 2;
        restTime = 2;
    }

    //! Crowns a seat. It bids and leads first, whatever the arrow says, unless the bidding has begun.
    void Setking(SpadesPlayers& player);
    //! The next seat begins instead.
    void indexPlus() { Player_Index = (Player_Index + 1) % table->seatCount(); }

    int Player_Index = 0; //!< the seat that the arrow finds
    SpadesPlayers* King = nullptr;

protected:
    void onStarted() override;
    void begin(int seat) override;
};
