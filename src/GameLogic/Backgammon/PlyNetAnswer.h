#pragma once

#include <QList>
#include <QString>

namespace gamelogic {

//! A step in the lines of the rules model: board 0..23, the mover's bar and tray -1 or 24.
struct PlyNetStep {
    int Die = 0; //!< its value
    int FromLine = 0;
    int ToLine = 0;

    bool operator==(const PlyNetStep&) const = default;
};

//! What an evaluator makes of a roll.
struct PlyNetAnswer {
    bool HasMove = false;
    float Equity = 0;
    float WinProbability = 0;
    QList<PlyNetStep> Steps;
    QString Text; //!< the play in words, or why there is none
};

} // namespace gamelogic
