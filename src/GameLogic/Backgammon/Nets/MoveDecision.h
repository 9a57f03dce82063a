#pragma once

#include "PlyNetBoard.h"

#include <string>
#include <vector>

namespace VelkPlyNet {

//! What the ply-net bot makes of a roll.
struct MoveDecision {
    bool HasMove = false;
    float Equity = 0;         //!< the mover's expected points after the move, without the cube
    float WinProbability = 0; //!< likewise
    std::vector<CheckerClick> Clicks;

    std::string Describe() const;
};

} // namespace VelkPlyNet
