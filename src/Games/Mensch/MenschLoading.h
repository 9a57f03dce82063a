#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the board while the scene settles. Players see next who begins, those who watch the game.
class MenschLoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit MenschLoading(QObject* parent = nullptr);

protected:
    void onLoaded() override;
};
