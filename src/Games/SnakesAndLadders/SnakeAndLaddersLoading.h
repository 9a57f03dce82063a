#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the board while the scene settles, then shows who begins.
class SnakeAndLaddersLoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit SnakeAndLaddersLoading(QObject* parent = nullptr);

protected:
    void onLoaded() override;
};
