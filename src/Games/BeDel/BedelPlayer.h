#pragma once

#include "Games/Kit/Tricks/TrickSeat.h"

//! A seat of the BeDel table, with its points and tricks.
class BedelPlayer : public TrickSeat {
    Q_OBJECT
    QML_ELEMENT
    //! Points of the whole game.
    Q_PROPERTY(int score MEMBER Score NOTIFY changed)
    //! Tricks won in this round.
    Q_PROPERTY(int tricks MEMBER Dastvalue NOTIFY changed)

public:
    using TrickSeat::TrickSeat;

    //! Its turn begins.
    void move();
    //! It has passed its cards, or none are passed in this round.
    bool Isgived() const;

    int Score = 0;
    int Dastvalue = 0;
};
