#include "BoardText.h"

#include "GameLogic/Backgammon/BackgamonLogic_Board.h"
#include "GameLogic/Backgammon/BackgamonLogic_Douve.h"

#include <iomanip>
#include <sstream>

using namespace gamelogic;

namespace {

constexpr int rows = 5;

//! What a line shows at a height above the edge of the board; a taller stack ends in its count.
std::string cell(const BackgamonLogic_Line& line, int height) {
    const int count = static_cast<int>(line.nuts.size());
    if (height >= count) return height == 0 ? "." : "";
    // Only the fifth place can hold a number: seven checkers show four symbols and a 7, while
    // exactly five show five symbols.
    if (height == rows - 1 && count > rows) return std::to_string(count);
    // One checker gives the colour for the whole line.
    return line.nuts.front()->Mode == BackgamonLogic::Nutmode::black ? "X" : "O";
}

template <typename Text>
void writeRow(std::ostream& out, int first, int step, Text text) {
    for (int i = 0; i < 12; ++i) {
        if (i == 6) out << "  |";
        out << std::setw(4) << text(first + step * i);
    }
    out << '\n';
}

} // namespace

std::string boardText(const BackgamonLogic& match) {
    std::ostringstream out;
    const auto number = [](int line) { return line; };
    writeRow(out, 12, 1, number);
    for (int height = 0; height < rows; ++height)
        writeRow(out, 12, 1, [&](int line) { return cell(*match.board_lines[line], height); });
    out << '\n';
    // The lower half is printed from its tallest place down, so both halves stack from the outer
    // edge towards the middle.
    for (int height = rows - 1; height >= 0; --height)
        writeRow(out, 11, -1, [&](int line) { return cell(*match.board_lines[line], height); });
    writeRow(out, 11, -1, number);
    for (int seat = 0; seat < 2; ++seat)
        out << (seat == 0 ? "O white" : "X black") << ": " << match.dead_lines[seat]->nuts.size()
            << " on the bar, " << match.win_lines[seat]->nuts.size() << " borne off, "
            << match.players[seat]->Score << " of " << match.MaximomRound << " points\n";
    return out.str();
}
