#pragma once

//! The catalogue's numbers of the games as they are played online; the offline record of each has the next
//! one.
namespace GameIds {
enum : int {
    TicTacToe = 1,
    SnakesAndLadders = 3,
    Mensch = 5,
    Backgammon = 7,
    Hokm = 9,
    Shelem = 11,
    Spades = 13,
    BeDel = 15,
    Uno = 25,
    Mafia = 33,
};
} // namespace GameIds
