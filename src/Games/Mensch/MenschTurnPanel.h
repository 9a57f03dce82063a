/*
 * Sets the directions, turns and rest time with which the inherited arrow shows the first seat.
 */
#pragma once

#include "Games/Kit/TurnOpening.h"

//! Shows who rolls first.
class MenschTurnPanel : public TurnArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit MenschTurnPanel(QObject* parent = nullptr) : TurnArrow(parent) {
        directions = {1, 180, 270, 90};
        fewestTurns = 2;
        mostTurns = 4;
        restTime = 2;
    }
};
