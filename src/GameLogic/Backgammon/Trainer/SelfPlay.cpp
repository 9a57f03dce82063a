/*
 * Plays games of backgammon with the networks and turns them into lessons. A board is seen by the
 * side to move: board[1] holds its checkers, board[0] the opponent's, each counted from its
 * owner's end with the bar at 24, and MoveGen::Swap changes the view after every turn. An outcome
 * likewise lists the viewer's three kinds of win first and the three losses after them, so it must
 * be flipped whenever the board is swapped. All games take their moves from tableMoves() and their
 * values from judge().
 */
#include "SelfPlay.h"

#include "GameLogic/Backgammon/Nets/MoveGen.h"

#include <algorithm>
#include <numeric>

namespace trainer {

using gamelogic::OutcomeNetEngine;
using VelkPlyNet::Board;
using VelkPlyNet::LegalMove;
using VelkPlyNet::MoveGen;

namespace {

Outcome certain(int ending) {
    Outcome outcome{};
    outcome[ending] = 1;
    return outcome;
}

//! How many steps of a move the table allows. A stack of bits a point of the home board, topmost lowest,
//! tells which checkers moved there this turn are marked; the leading 1 ends the stack.
int allowedSteps(const Board& board, const LegalMove& move) {
    // A checker that hits in the home board is marked and may not go on to bear off or to join
    // another of its side. If it hits on 3 and would go on to 2, where an own checker stands, the
    // result is 1 step.
    std::array<unsigned, 24> marks;
    marks.fill(1);
    Board now = board;
    for (int step = 0; step < move.Count; ++step) {
        const int from = move.Step[2 * step];
        const int to = move.Step[2 * step + 1];
        bool marked = false;
        // A value of 1 means that no checker has come to this point in this turn; the bar at 24
        // has no stack.
        if (from < 24 && marks[from] > 1) {
            marked = marks[from] & 1;
            if (marked && (to < 0 || now[1][to] > 0)) return step;
            marks[from] >>= 1;
        }
        --now[1][from];
        if (to < 0) continue;
        // The opponent counts from the other end, so its checkers on this point stand at 23 - to.
        int& enemy = now[0][23 - to];
        if (enemy > 0) {
            marked = marked || to <= 5;
            enemy = 0;
            ++now[0][24];
        }
        ++now[1][to];
        // The mark travels with the checker. From 1, a marked arrival makes 3 and an unmarked one
        // on top of it 6; taking the top one away leaves 3 again.
        marks[to] = marks[to] << 1 | (marked ? 1 : 0);
    }
    return move.Count;
}

// Plays the first `steps` steps again from the starting board, since After shows the position
// after the whole move.
LegalMove cutShort(const Board& board, LegalMove move, int steps) {
    move.After = board;
    for (int step = 0; step < steps; ++step) {
        const int to = move.Step[2 * step + 1];
        --move.After[1][move.Step[2 * step]];
        if (to < 0) continue;
        int& enemy = move.After[0][23 - to];
        move.After[0][24] += enemy;
        enemy = 0;
        ++move.After[1][to];
    }
    move.Count = steps;
    return move;
}

// A share of 0 gives `a`, a share of 1 gives `b`.
Outcome mixed(const Outcome& a, const Outcome& b, float share) {
    Outcome outcome;
    for (std::size_t i = 0; i < outcome.size(); ++i)
        outcome[i] = a[i] + share * (b[i] - a[i]);
    return outcome;
}

Lesson lesson(const Board& board, const Outcome& outcome) {
    const OutcomeNetEngine::Pips pips = OutcomeNetEngine::PlyNetToPips(board);
    Lesson result{{}, outcome};
    std::copy(pips.begin(), pips.end(), result.pips.begin());
    return result;
}

//! The side that has just moved and its best move.
std::size_t bestMove(const Networks& networks, const std::vector<LegalMove>& moves,
                     Outcome* outcome = nullptr, std::vector<float>* equities = nullptr) {
    std::size_t best = 0;
    // The worst result, a lost backgammon, counts -3, so the first move beats this start. Of equal
    // moves the earlier one stays.
    float highest = -4;
    for (std::size_t i = 0; i < moves.size(); ++i) {
        // After the move the opponent is on turn: the board is swapped for judge(), and the answer
        // flipped back to the side that moved.
        Board after = moves[i].After;
        MoveGen::Swap(after);
        const Outcome own = flipped(judge(networks, after));
        const float value = equity(own);
        if (equities) equities->push_back(value);
        if (value <= highest) continue;
        highest = value;
        best = i;
        if (outcome) *outcome = own;
    }
    return best;
}

} // namespace

OutcomeNetEngine::Pips Lesson::position() const {
    OutcomeNetEngine::Pips position;
    std::copy(pips.begin(), pips.end(), position.begin());
    return position;
}

bool Lesson::isContact() const { return OutcomeNetEngine::IsContact(position()); }

Outcome flipped(const Outcome& o) { return {o[3], o[4], o[5], o[0], o[1], o[2]}; }

// With separate endings a gammon weighs 2 and a backgammon 3 in full: 0.40, 0.10, 0.02 against
// 0.38, 0.09, 0.01 gives 0.02 + 0.02 + 0.03 = 0.07.
float equity(const Outcome& o) { return (o[0] - o[3]) + 2 * (o[1] - o[4]) + 3 * (o[2] - o[5]); }

// Both sides get the same numbers, 15 checkers each, because each counts from its own end.
Board openingBoard() {
    Board board{};
    for (auto& side : board) {
        side[5] = 5;
        side[7] = 3;
        side[12] = 5;
        side[23] = 2;
    }
    return board;
}

bool isOver(const Board& board) {
    // All 25 places must be empty, the bar included, or a side with its last checker on the bar
    // would count as done.
    const auto empty = [](const VelkPlyNet::Side& side) { return std::ranges::count(side, 0) == 25; };
    return empty(board[0]) || empty(board[1]);
}

Outcome judge(const Networks& networks, const Board& board) {
    const OutcomeNetEngine::Pips pips = OutcomeNetEngine::PlyNetToPips(board);
    const auto [xOff, oOff] = OutcomeNetEngine::Off(pips);
    // A finished game gets its exact result instead of a network's guess. Points of 1 to 3 become
    // the endings 0 to 2, and -1 to -3 the endings 3 to 5: -2 gives 2 + 2 = 4.
    if (xOff == 15 || oOff == 15) {
        const auto points = static_cast<int>(OutcomeNetEngine::Exact(pips, xOff, oOff).equity);
        return certain(points > 0 ? points - 1 : 2 - points);
    }
    const std::vector<float> values =
        OutcomeNetEngine::IsContact(pips)
            ? networks.contact->Run(OutcomeNetEngine::ContactInputs(pips, xOff, oOff))
            : networks.race->Run(OutcomeNetEngine::RaceInputs(pips, xOff, oOff));
    Outcome outcome;
    std::copy(values.begin(), values.end(), outcome.begin());
    return outcome;
}

// Keeps the moves that the table allows in full. If there are none, each is cut off before its
// first forbidden step; that is never step one, as nothing is marked yet. The result is empty when
// the generator finds no move, and callers must test for that.
std::vector<LegalMove> tableMoves(const Board& board, int die0, int die1) {
    std::vector<LegalMove> moves = MoveGen::Generate(board, die0, die1);
    std::vector<LegalMove> kept;
    for (const LegalMove& move : moves)
        if (allowedSteps(board, move) == move.Count) kept.push_back(move);
    if (kept.empty())
        for (const LegalMove& move : moves)
            kept.push_back(cutShort(board, move, allowedSteps(board, move)));
    return kept;
}

int SelfPlay::choose(const std::vector<LegalMove>& moves) {
    std::vector<float> equities;
    const auto best = static_cast<int>(bestMove(networks, moves, nullptr, &equities));
    // Now and then another good move, so that positions off the beaten track are learnt too
    if (random.unit() > 0.1) return best;
    // Needs at least one move. The random one is taken if it loses less than 0.15 points against
    // the best.
    const int other = random.range(0, static_cast<int>(moves.size()));
    return equities[other] > equities[best] - 0.15f ? other : best;
}

// Returns the positions in order, each seen by the side to move, with the finished board last. A
// side without a move just passes.
std::vector<Board> SelfPlay::playGame() {
    std::vector<Board> positions;
    Board board = openingBoard();
    while (!isOver(board)) {
        positions.push_back(board);
        const auto moves = tableMoves(board, random.range(1, 7), random.range(1, 7));
        if (!moves.empty()) board = moves[choose(moves)].After;
        MoveGen::Swap(board);
    }
    positions.push_back(board);
    return positions;
}

std::vector<Lesson> SelfPlay::playForward(float mixture) {
    const std::vector<Board> positions = playGame();
    std::vector<Lesson> lessons;
    Outcome next = judge(networks, positions.back());
    // Goes back from the end, where the result is exact. Each lesson is the flipped view of the
    // position after it; what is passed further back is blended with the network's own opinion:
    // 0.5 from the network and 1 from the game give 0.95 at a mixture of 0.9. The finished board
    // itself gets no lesson.
    for (std::size_t i = positions.size() - 1; i-- > 0;) {
        const Outcome outcome = flipped(next);
        lessons.push_back(lesson(positions[i], outcome));
        next = mixed(judge(networks, positions[i]), outcome, mixture);
    }
    return lessons;
}

std::vector<Lesson> SelfPlay::playLookingAhead() {
    std::vector<Lesson> lessons;
    Board board = openingBoard();
    while (!isOver(board)) {
        const int rolled0 = random.range(1, 7);
        const int rolled1 = random.range(1, 7);
        Outcome mean{};
        // Goes through the 21 different rolls and averages the best result of each, which takes
        // the luck of the dice out of the lesson. Doubles weigh 1/36 and the others 2/36: 6/36 +
        // 30/36 = 1.
        for (int die0 = 1; die0 <= 6; ++die0) {
            for (int die1 = 1; die1 <= die0; ++die1) {
                const auto moves = tableMoves(board, die0, die1);
                Outcome best;
                if (moves.empty()) {
                    // Without a move the turn passes, and the unchanged board is judged from the
                    // other side.
                    Board passed = board;
                    MoveGen::Swap(passed);
                    best = flipped(judge(networks, passed));
                } else {
                    bestMove(networks, moves, &best);
                }
                const float weight = die0 == die1 ? 1.0f / 36 : 2.0f / 36;
                for (std::size_t i = 0; i < mean.size(); ++i)
                    mean[i] += weight * best[i];
            }
        }
        lessons.push_back(lesson(board, mean));
        const auto moves = tableMoves(board, rolled0, rolled1);
        if (!moves.empty()) board = moves[choose(moves)].After;
        MoveGen::Swap(board);
    }
    return lessons;
}

std::vector<Board> SelfPlay::playAndStray() {
    constexpr int strays = 4;
    std::vector<Board> positions;
    Board board = openingBoard();
    while (!isOver(board)) {
        positions.push_back(board);
        const auto moves = tableMoves(board, random.range(1, 7), random.range(1, 7));
        // Adds up to four random follow-ups, good or bad, so that poor positions are seen too. The
        // game itself goes on from the chosen move.
        for (int i = 0; i < strays && !moves.empty(); ++i) {
            Board other = moves[random.range(0, static_cast<int>(moves.size()))].After;
            MoveGen::Swap(other);
            positions.push_back(other);
        }
        if (!moves.empty()) board = moves[choose(moves)].After;
        MoveGen::Swap(board);
    }
    return positions;
}

// Both sides play their best move without experiments, and a coin decides who starts. The result
// is in points for `first`.
int SelfPlay::duel(const Networks& first, const Networks& second, gamelogic::Random& random) {
    Board board = openingBoard();
    bool firstMoves = random.range(0, 2) == 0;
    while (!isOver(board)) {
        const auto moves = tableMoves(board, random.range(1, 7), random.range(1, 7));
        if (!moves.empty()) board = moves[bestMove(firstMoves ? first : second, moves)].After;
        MoveGen::Swap(board);
        firstMoves = !firstMoves;
    }
    // The last swap has put the side next to move in view. firstMoves tells whether that is
    // `first`; if not, the sign is turned.
    const auto points = static_cast<int>(equity(judge(first, board)));
    return firstMoves ? points : -points;
}

} // namespace trainer
