#pragma once

#include "Games/Kit/TurnOpening.h"

//! Covers the board for one and a half seconds.
class MenschLoading : public TurnLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit MenschLoading(QObject* parent = nullptr) : TurnLoading(parent) {
        maximum = 1;
        stepSize = 0.2;
        stepTime = 0.3;
    }
};
