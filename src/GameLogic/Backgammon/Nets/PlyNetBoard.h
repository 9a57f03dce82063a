#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace VelkPlyNet {

enum class Player { White = 0, Black = 1 };

//! One side's checkers as it sees them: index 0..23 is its own point 1..24, index 24 its bar.
//! Checkers that are missing from 15 have been borne off.
using Side = std::array<int, 25>;
inline constexpr int bar = 24;
inline constexpr int checkersPerSide = 15;

//! The evaluators' working board: side 1 is on roll, side 0 waits.
//! One physical point is index i for one side and 23 - i for the other.
using Board = std::array<Side, 2>;

//! The highest index that holds a checker, -1 without any.
inline int backOf(const Side& side) {
    int back = bar;
    while (back >= 0 && side[back] == 0)
        --back;
    return back;
}

//! A position as callers state it: index 1..24 is that point in white's numbering for both colours.
struct BackgammonBoard {
    std::vector<int> White = std::vector<int>(25);
    std::vector<int> Black = std::vector<int>(25);
    int WhiteBar = 0;
    int BlackBar = 0;

    static BackgammonBoard Opening();
};

//! One step of one checker in white's point numbering.
struct CheckerClick {
    int Die = 0;
    int DieIndex = 0; //!< which die of the roll: 0..1, or 0..3 on doubles
    int From = 0;     //!< 1..24, 0 for the bar
    int To = 0;       //!< 1..24, -1 for borne off

    std::string ToString() const;
    bool operator==(const CheckerClick&) const = default;
};

//! One legal way to play a roll, in the coordinates of the side on roll.
struct LegalMove {
    std::array<int, 8> Step; //!< from/to pairs in play order, then -1; from 24 is the bar, to = from - die
    int Count = 0;           //!< steps, 1..4
    int Pips = 0;            //!< sum of the dice used
    Board After;             //!< the mover is still side 1
    float Score = 0;         //!< the mover's equity, filled in by the evaluator
    float Win = 0;           //!< the mover's chance to win, likewise
};

} // namespace VelkPlyNet
