/*
 * Sets up the shared turn arrow for this table: its six directions, its turns and its rest.
 */
#pragma once

#include "Games/Kit/TurnOpening.h"

//! Shows who rolls first.
class SnakeAndLaddersTurnPanel : public TurnArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit SnakeAndLaddersTurnPanel(QObject* parent = nullptr) : TurnArrow(parent) {
        directions = {1, 180, 300, 120, 230, 60};
        fewestTurns = 3;
        mostTurns = 4;
        restTime = 3;
    }
};
