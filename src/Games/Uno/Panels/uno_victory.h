#pragma once

#include "Games/Kit/Ranking.h"

//! The end: fewest cards first.
class uno_victory : public Ranking {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoVictory)

public:
    using Ranking::Ranking;
    void ShowVictoryPanel();
};
