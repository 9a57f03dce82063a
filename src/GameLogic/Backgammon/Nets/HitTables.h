#pragma once

#include <array>

namespace VelkPlyNet {

//! One way of hitting a checker.
struct Way {
    bool All;       //!< every intermediate point must be open, else one of them suffices
    int I0, I1, I2; //!< intermediate points in pips from the blot, 0 for none
    int Faces;      //!< dice used
    int Pips;       //!< distance covered
};

inline constexpr std::array<Way, 39> Ways{{
    {true, 0, 0, 0, 1, 1},   {true, 0, 0, 0, 1, 2},    {true, 1, 0, 0, 2, 2},    {true, 0, 0, 0, 1, 3},
    {false, 1, 2, 0, 2, 3},  {true, 1, 2, 0, 3, 3},    {true, 0, 0, 0, 1, 4},    {false, 1, 3, 0, 2, 4},
    {true, 2, 0, 0, 2, 4},   {true, 1, 2, 3, 4, 4},    {true, 0, 0, 0, 1, 5},    {false, 1, 4, 0, 2, 5},
    {false, 2, 3, 0, 2, 5},  {true, 0, 0, 0, 1, 6},    {false, 1, 5, 0, 2, 6},   {false, 2, 4, 0, 2, 6},
    {true, 3, 0, 0, 2, 6},   {true, 2, 4, 0, 3, 6},    {false, 1, 6, 0, 2, 7},   {false, 2, 5, 0, 2, 7},
    {false, 3, 4, 0, 2, 7},  {false, 2, 6, 0, 2, 8},   {false, 3, 5, 0, 2, 8},   {true, 4, 0, 0, 2, 8},
    {true, 2, 4, 6, 4, 8},   {false, 3, 6, 0, 2, 9},   {false, 4, 5, 0, 2, 9},   {true, 3, 6, 0, 3, 9},
    {false, 4, 6, 0, 2, 10}, {true, 5, 0, 0, 2, 10},   {false, 5, 6, 0, 2, 11},  {true, 6, 0, 0, 2, 12},
    {true, 4, 8, 0, 3, 12},  {true, 3, 6, 9, 4, 12},   {true, 5, 10, 0, 3, 15},  {true, 4, 8, 12, 4, 16},
    {true, 6, 12, 0, 3, 18}, {true, 5, 10, 15, 4, 20}, {true, 6, 12, 18, 4, 24},
}};

//! Row d - 1: the ways that cover d pips, up to the first -1.
inline constexpr std::array<std::array<int, 5>, 24> Combination{{
    {0, -1, -1, -1, -1},  {1, 2, -1, -1, -1},   {3, 4, 5, -1, -1},    {6, 7, 8, 9, -1},
    {10, 11, 12, -1, -1}, {13, 14, 15, 16, 17}, {18, 19, 20, -1, -1}, {21, 22, 23, 24, -1},
    {25, 26, 27, -1, -1}, {28, 29, -1, -1, -1}, {30, -1, -1, -1, -1}, {31, 32, 33, -1, -1},
    {-1, -1, -1, -1, -1}, {-1, -1, -1, -1, -1}, {34, -1, -1, -1, -1}, {35, -1, -1, -1, -1},
    {-1, -1, -1, -1, -1}, {36, -1, -1, -1, -1}, {-1, -1, -1, -1, -1}, {37, -1, -1, -1, -1},
    {-1, -1, -1, -1, -1}, {-1, -1, -1, -1, -1}, {-1, -1, -1, -1, -1}, {38, -1, -1, -1, -1},
}};

//! The ways each roll can hit with, up to the first -1; a double fills all four places.
inline constexpr std::array<std::array<int, 4>, 21> Rolls{{
    {0, 2, 5, 9},                                                                          // 1-1
    {0, 1, 4, -1},    {1, 8, 17, 24},                                                      // 2-1, 2-2
    {0, 3, 7, -1},    {1, 3, 12, -1},  {3, 16, 27, 33},                                    // 3-1 ..
    {0, 6, 11, -1},   {1, 6, 15, -1},  {3, 6, 20, -1},  {6, 23, 32, 35},                   // 4-1 ..
    {0, 10, 14, -1},  {1, 10, 19, -1}, {3, 10, 22, -1}, {6, 10, 26, -1}, {10, 29, 34, 37}, // 5-1 ..
    {0, 13, 18, -1},  {1, 13, 21, -1}, {3, 13, 25, -1}, {6, 13, 28, -1}, {10, 13, 30, -1}, // 6-1 ..
    {13, 31, 36, 38},                                                                      // 6-6
}};

//! How many of the 36 rolls take a checker past the points blocked ahead of it: bit i stands for the point
//! i + 1 pips away.
struct EscapeTable {
    std::array<int, 4096> all{};
    std::array<int, 4096> beyondFirst{}; //!< only rolls that pass the first blocked point

    EscapeTable();
};

const EscapeTable& escapes();

} // namespace VelkPlyNet
