#pragma once

#include "Games/Kit/TurnOpening.h"

//! Covers the board for three seconds.
class backgamon_loading : public TurnLoading {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonLoading)

public:
    using TurnLoading::TurnLoading;

protected:
    void onLoaded() override;
};
