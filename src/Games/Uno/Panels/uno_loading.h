#pragma once

#include "Games/Kit/TurnOpening.h"

//! Covers the table for a second. The deck is made behind it.
class uno_loading : public TurnLoading {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoLoading)

public:
    explicit uno_loading(QObject* parent = nullptr) : TurnLoading(parent) {
        maximum = 1;
        stepSize = stepTime = 0.1;
        endsFirst = true;
    }

protected:
    void onLoaded() override;
};
