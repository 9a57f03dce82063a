#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the board while the scene settles, then hands over to the start panel. Those who watch see the
//! board.
class backgamon_loading : public GameLoading {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonLoading)

public:
    using GameLoading::GameLoading;

protected:
    void onLoaded() override;
};
