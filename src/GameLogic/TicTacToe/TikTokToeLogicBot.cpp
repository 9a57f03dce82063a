/*
 * Chooses a cell for one mark, at random early in the round and by a minimax search later. Play()
 * tries the bot's moves with forEachMove(), and MiniMax() answers with the two sides in
 * alternation until a line is made or the depth is used up. The whole search works on one Position
 * that is changed in place, so each step has to put back what it changed.
 */
#include "TikTokToeLogicBot.h"

#include <algorithm>

namespace gamelogic {

namespace {
constexpr quint8 empty = TikTokToeLogic::none;
// Where a mark has just been lifted: free only for the next move, and part of no line
constexpr quint8 lifted = 3;
} // namespace

//! The board during a search, with the marks of the bot and of its opponent.
struct TikTokToeLogicBot::Position {
    struct Side {
        quint8 mark;
        QList<int> cells;
    };

    QList<quint8> board;
    Side own, enemy;

    //! Tries a mark of `side` on every empty cell and hands each position to `visit(cell)`.
    template <class Visit>
    void forEachMove(Side Position::*side, Visit visit) {
        // Moves are made and undone on the same board. `visit` must leave the position as it found
        // it, since the undo counts on `cell` being last in the list and puts the oldest mark back
        // in front.
        auto& [mark, cells] = this->*side;
        for (int cell = 0; cell < board.size(); ++cell) {
            if (board[cell] != empty) continue;
            board[cell] = mark;
            cells.append(cell);
            const int oldest = cells.size() > TikTokToeLogic::MarksOfAPlayer ? cells.takeFirst() : -1;
            if (oldest >= 0) board[oldest] = lifted;
            visit(cell);
            if (oldest >= 0) {
                board[oldest] = mark;
                cells.prepend(oldest);
            }
            cells.removeLast();
            board[cell] = empty;
        }
    }
};

TikTokToeLogicBot::TikTokToeLogicBot(quint8 Mode, quint8 dificulty, Random& random)
    : BotMoveMode(Mode), Maximomdepth(dificulty), rnd(random) {}

quint8 TikTokToeLogicBot::Play(const QList<quint8>& Board, const QList<int>& playercells,
                               const QList<int>& enemycells) {
    SetRandomNumber(Board);
    // An opening bot places two marks at random and searches from its third; a bot that moves
    // second searches from its second.
    if (Board.count(BotMoveMode) < RandomPlayTime) return PickCell(Board);

    const quint8 enemy = BotMoveMode == TikTokToeLogic::O ? TikTokToeLogic::X : TikTokToeLogic::O;
    Position position{Board, {BotMoveMode, playercells}, {enemy, enemycells}};
    MiniMaxnumber = 0;
    int best = -999;
    quint8 choice = 0;
    position.forEachMove(&Position::own, [&](int cell) {
        const int score = MiniMax(position, 1, false);
        // Equal scores replace the choice, so the last of the best cells wins: scores 0, 1, 1 for
        // cells 2, 5, 8 give 8.
        if (score < best) return;
        best = score;
        choice = quint8(cell);
    });
    return choice;
}

quint8 TikTokToeLogicBot::PickCell(const QList<quint8>& CellsValue) {
    QList<quint8> free;
    for (int cell = 0; cell < CellsValue.size(); ++cell)
        if (CellsValue[cell] == empty) free.append(quint8(cell));
    return free.isEmpty() ? 0 : free[rnd.range(0, int(free.size()))];
}

void TikTokToeLogicBot::SetRandomNumber(const QList<quint8>& Board) {
    // The number set before the bot's first mark thus holds for the rest of the round.
    if (Board.contains(BotMoveMode)) return; // the round's opening is over, or decided
    const bool opens = Board.count(empty) == Board.size();
    RandomPlayTime = opens ? 2 : 1;
}

int TikTokToeLogicBot::MiniMax(Position& position, int depth, bool isMaximom) {
    ++MiniMaxnumber;
    // With a depth of 1, a cell that completes the bot's line scores 1, one that lets the enemy
    // complete a line in reply scores -1, and others 0.
    if (const int winner = Checkwinner(position.board)) return winner;
    if (depth > Maximomdepth) return 0;
    const int lift = int(position.board.indexOf(lifted));
    // The cell that the previous move vacated is open to the side that moves now.
    if (lift >= 0) position.board[lift] = empty;
    // Scores lie between -1 and 1, so the first one replaces this start value.
    int best = isMaximom ? -999 : 999;
    position.forEachMove(isMaximom ? &Position::own : &Position::enemy, [&](int) {
        const int score = MiniMax(position, depth + 1, !isMaximom);
        best = isMaximom ? std::max(best, score) : std::min(best, score);
    });
    if (lift >= 0) position.board[lift] = lifted;
    return best;
}

int TikTokToeLogicBot::Checkwinner(const QList<quint8>& Board) const {
    for (const auto& line : TikTokToeLogic::winModles) {
        const quint8 owner = Board[line[0]];
        if (owner == empty || owner == lifted || Board[line[1]] != owner || Board[line[2]] != owner) continue;
        return owner == BotMoveMode ? 1 : -1;
    }
    return 0;
}

} // namespace gamelogic
