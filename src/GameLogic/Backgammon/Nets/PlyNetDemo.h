#pragma once

#include "MoveDecision.h"
#include "PlyNetBoard.h"

#include <iosfwd>

namespace VelkPlyNet {

class PlyNetBot;

namespace Demo {

//! Shows the ply-net bot at work on a few rolls and checks its answers by the rules.
class Program {
public:
    //! Returns 0; throws when the weights are missing or an answer is illegal.
    static int Main(std::ostream& out);

    //! Replays the clicks step by step and throws std::runtime_error on the first that the rules forbid.
    static void CheckLegal(const BackgammonBoard& board, Player side, const MoveDecision& decision);

private:
    static void Report(std::ostream& out, PlyNetBot& bot, const BackgammonBoard& board, int d1, int d2,
                       int plies);
};

} // namespace Demo
} // namespace VelkPlyNet
