#pragma once

#include "Games/Kit/WalkingPiece.h"

//! A player's piece. Its places are the cells.
class SnakeAndLaddersPlayer : public WalkingPiece {
    Q_OBJECT
    QML_ELEMENT
    //! Pieces on its cell, and which of them it is, in the order of their arrival.
    Q_PROPERTY(int crowd MEMBER crowd NOTIFY changed)
    Q_PROPERTY(int slot MEMBER slot NOTIFY changed)

public:
    using WalkingPiece::WalkingPiece;

    //! Along a ladder or snake.
    host::Routine Jump(int cell, double seconds);

    int crowd = 1, slot = 0;
    int arrival = 0; //!< grows with every step that any piece makes

protected:
    void onStep() override;
};
