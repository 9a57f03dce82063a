/*
 * Supplies the standard starting position, both colours in white's numbering, and the readable
 * text of one checker step.
 */
#include "PlyNetBoard.h"

namespace VelkPlyNet {

BackgammonBoard BackgammonBoard::Opening() {
    BackgammonBoard board;
    board.White[24] = 2;
    board.White[13] = 5;
    board.White[8] = 3;
    board.White[6] = 5;
    // Black mirrors white at 25 - point: 13 becomes 12.
    board.Black[1] = 2;
    board.Black[12] = 5;
    board.Black[17] = 3;
    board.Black[19] = 5;
    return board;
}

std::string CheckerClick::ToString() const {
    return "die " + std::to_string(Die) + " (slot " + std::to_string(DieIndex) +
           "): " + (From == 0 ? "bar" : std::to_string(From)) + " -> " +
           (To < 0 ? "off" : std::to_string(To));
}

} // namespace VelkPlyNet
