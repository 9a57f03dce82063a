#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the table while it settles. Players see next who begins, those who watch the game as it stands.
class uno_loading : public GameLoading {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoLoading)

public:
    explicit uno_loading(QObject* parent = nullptr);

protected:
    void onLoaded() override;
};
