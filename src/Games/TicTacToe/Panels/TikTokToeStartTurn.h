#pragma once

#include "Games/Kit/TurnOpening.h"

//! Shows who makes the first mark.
class TikTokToeStartTurn : public TurnArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit TikTokToeStartTurn(QObject* parent = nullptr) : TurnArrow(parent) {
        aside = 25;
        staysUntilNews = true;
    }
};
