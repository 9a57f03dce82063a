#pragma once

#include "Games/Kit/Ranking.h"

//! The end: fewest cards first.
class uno_victory : public Ranking {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoVictory)

public:
    explicit uno_victory(QObject* parent = nullptr);
    void ShowVictoryPanel();
};
