#pragma once

#include "PlyNetBoard.h"

#include <vector>

namespace VelkPlyNet {

//! Lists the legal ways to play a roll under the ordinary rules: as many dice as possible, and the larger
//! one when only one can be played. Each resulting position is listed once, in the order of discovery,
//! on which the evaluators rely to break ties.
class MoveGen {
public:
    //! The moves of side 1; empty when the roll cannot be played.
    static std::vector<LegalMove> Generate(const Board& board, int die0, int die1);

    static Board Clone(const Board& board) { return board; }
    //! Turns the board to the other side's view.
    static void Swap(Board& board) { std::swap(board[0], board[1]); }
    static void Copy(const Board& src, Board& dst) { dst = src; }
    static bool Same(const Board& a, const Board& b) { return a == b; }

private:
    struct State {
        std::vector<LegalMove> Moves;
        std::vector<std::uint32_t> prints; //!< a fingerprint of each listed position, to find equals fast
        int MaxMoves = 0;
        int MaxPips = 0;
    };
    using Steps = std::array<int, 8>;
    using Roll = std::array<int, 4>;

    static bool Walk(State& state, const Roll& roll, int depth, int iPip, int pipSum, const Board& board,
                     Steps& steps);
    static void Apply(Board& board, int src, int die);
    static bool IsLegal(const Board& board, int src, int die);
    static void Save(State& state, int count, int pips, const Steps& steps, const Board& board);
};

} // namespace VelkPlyNet
