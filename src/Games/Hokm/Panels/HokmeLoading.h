#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the table while the scene settles. Then players see who is the first king; those who watch see the
//! game.
class HokmeLoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit HokmeLoading(QObject* parent = nullptr) : GameLoading(parent) { endsFirst = true; }

protected:
    void onLoaded() override;
};
