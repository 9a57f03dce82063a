/*
 * Runs the bot on four rolls from the opening position and on one that white cannot play, and
 * writes timings, equities and clicks to the stream. Answers from the opening that hold a move are
 * replayed by CheckLegal, which works from the rules alone and not from the move generator. Faults
 * leave as exceptions, so a return from Main means the replays passed.
 */
#include "PlyNetDemo.h"

#include "PlyNetBot.h"

#include <chrono>
#include <iomanip>
#include <ostream>
#include <stdexcept>

namespace VelkPlyNet::Demo {

namespace {

// Starts counting on construction. The steady clock keeps changes of the system time out of the
// result.
class Stopwatch {
public:
    double milliseconds() const {
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

} // namespace

int Program::Main(std::ostream& out) {
    out << std::fixed << std::setprecision(0);
    const Stopwatch loading;
    const auto bot = PlyNetBot::Load();
    out << "weights loaded in " << loading.milliseconds() << " ms\n";

    const BackgammonBoard opening = BackgammonBoard::Opening();
    Report(out, *bot, opening, 3, 1, 0);
    Report(out, *bot, opening, 6, 5, 0);
    Report(out, *bot, opening, 6, 1, 0);
    Report(out, *bot, opening, 4, 2, 1);

    // Two white checkers wait on the bar while black holds 19 to 24 with two checkers each. A 6
    // would enter on 19 and a 5 on 20, both blocked, so there should be no move.
    BackgammonBoard closed;
    closed.WhiteBar = 2;
    closed.White[13] = 5;
    closed.White[8] = 3;
    closed.White[6] = 5;
    for (int point = 19; point <= 24; ++point)
        closed.Black[point] = 2;
    closed.Black[1] = 2;
    closed.Black[12] = 1;
    const MoveDecision answer = bot->Choose(closed, 6, 5, Player::White, 0);
    out << "bar closed 6-5 has move: " << std::boolalpha << answer.HasMove << " (" << answer.Describe()
        << ")\n";
    return 0;
}

void Program::Report(std::ostream& out, PlyNetBot& bot, const BackgammonBoard& board, int d1, int d2,
                     int plies) {
    const Stopwatch thinking;
    const MoveDecision decision = bot.Choose(board, d1, d2, Player::White, plies);
    out << "ply " << plies << " dice " << d1 << "-" << d2 << " in " << std::setprecision(0)
        << thinking.milliseconds() << " ms\n"
        << std::setprecision(3) << "  equity " << decision.Equity << "  win " << decision.WinProbability
        << "\n  " << decision.Describe() << "\n";
    if (!decision.HasMove) return;
    CheckLegal(board, Player::White, decision);
    out << "  clicks are legal\n";
}

void Program::CheckLegal(const BackgammonBoard& board, Player side, const MoveDecision& decision) {
    const auto require = [](bool holds, const std::string& fault) {
        if (!holds) throw std::runtime_error(fault);
    };
    const bool white = side == Player::White;
    // Working copies: each click is judged on the board that the clicks before it have left.
    std::vector<int> own = white ? board.White : board.Black;
    std::vector<int> other = white ? board.Black : board.White;
    int bar = white ? board.WhiteBar : board.BlackBar;

    for (const auto& [die, slot, from, to] : decision.Clicks) {
        require(die >= 1 && die <= 6, "bad die");
        if (from == 0) {
            require(bar > 0, "bar click with empty bar");
            --bar;
        } else {
            // at() throws for a point outside the vector, which covers the unchecked access in the
            // next line.
            require(own.at(from) > 0, "empty source " + std::to_string(from));
            --own[from];
        }
        if (to < 0) {
            require(from != 0, "cannot bear off the bar");
            // A larger die may bear off from a lower point: white on 4 passes with a 6, and black
            // on 21 needs at least a 4, as 21 + 4 = 25.
            require(white ? die >= from : from + die >= 25, "bearoff shorter than the die");
            continue;
        }
        if (from == 0)
            require(to == (white ? 25 - die : die), "bad entry");
        else
            require((white ? from - to : to - from) == die,
                    "die does not match " + std::to_string(from) + " -> " + std::to_string(to));
        require(other.at(to) <= 1, "lands on a made point");
        // A lone opposing checker is hit and just vanishes; its bar is not tracked because only
        // one side moves here.
        other[to] = 0;
        ++own[to];
    }
}

} // namespace VelkPlyNet::Demo
