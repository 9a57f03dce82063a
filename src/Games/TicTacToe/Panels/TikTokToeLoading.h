#pragma once

#include "Games/Kit/TurnOpening.h"

//! Covers the board for two and a half seconds.
class TikTokToeLoading : public TurnLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit TikTokToeLoading(QObject* parent = nullptr) : TurnLoading(parent) {
        maximum = 100;
        stepSize = 10;
        stepTime = 0.25;
        endsFirst = true;
    }

protected:
    void onLoaded() override;
};
