#pragma once

#include "Games/Kit/TurnOpening.h"

//! Covers the board for one and a half seconds.
class SnakeAndLaddersLoading : public TurnLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit SnakeAndLaddersLoading(QObject* parent = nullptr) : TurnLoading(parent) {
        maximum = 100;
        stepSize = 15;
        stepTime = 0.2;
    }
};
