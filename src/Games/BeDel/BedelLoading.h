#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the BeDel table for five seconds, then the first round begins.
class BedelLoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit BedelLoading(QObject* parent = nullptr) : GameLoading(parent) { stepTime = 0.5; }

protected:
    void onLoaded() override;
};
