/*
 * Carries a click through a whole move: GetCellClick() places the mark, AddCell() lifts the oldest
 * one if needed, CheckWinRound() looks for a line, and the turn passes if there is none. `Cells`
 * and the players' `PlayerCells` describe the same board and have to change together.
 * GetStartTurn() must come first, as clicks are refused while `Turn` is `none`.
 */
#include "TikTokToeLogic.h"

#include "TikTokToeLogicBot.h"

#include <algorithm>

namespace gamelogic {

// A game to no rounds at all would be won by who has won nothing
TikTokToeLogic::TikTokToeLogic(quint8 Round, Random& random)
    : Cells(9, none), WinRound(std::max<quint8>(Round, 1)),
      bot(std::make_unique<TikTokToeLogicBot>(X, 1, random)), rnd(random) {
    CreatePlayers();
}

TikTokToeLogic::~TikTokToeLogic() = default;

void TikTokToeLogic::CreatePlayers() {
    // The order makes a mark's number its index in `Players`, as Players[placed] needs.
    for (const auto mark : {O, X})
        Players.append({.playermode = mark, .ChairNumber = mark});
}

quint8 TikTokToeLogic::GetStartTurn() {
    if (Turn == none) Turn = mode(rnd.range(O, none));
    return Turn;
}

quint8 TikTokToeLogic::GetCellClick(quint8 cellindex) {
    if (Turn == none || FinishGame != none || cellindex >= Cells.size() || Cells[cellindex] != none)
        return none;
    const quint8 placed = Turn;
    Cells[cellindex] = placed;
    AddCell(Players[placed], cellindex);
    CheckWinRound();
    // After a won round RestartRound() has already given the turn to the winner, who opens the
    // next one.
    if (FinishMatch == none) ChangeTurn();
    return placed;
}

void TikTokToeLogic::ChangeTurn() {
    if (Turn != none) Turn = Turn == O ? X : O;
}

void TikTokToeLogic::AddCell(TikTokToePlayerLogic& player, int cell) {
    player.PlayerCells.append(cell);
    // The new mark goes down before the oldest leaves, so a player can't move onto the cell it is
    // about to free.
    if (player.PlayerCells.size() > MarksOfAPlayer) Cells[player.PlayerCells.takeFirst()] = none;
}

quint8 TikTokToeLogic::CheckWinRound() {
    // A single mark on the board means that a new round has begun, so the last result is dropped
    // here.
    if (Players[O].PlayerCells.size() + Players[X].PlayerCells.size() == 1) {
        FinishMatch = none;
        Win_Arrow = NoLine;
    }
    for (quint8 line = 0; line < winModles.size(); ++line) {
        const quint8 winner = LikeSame(winModles[line]);
        if (winner == none) continue;
        Win_Arrow = PassRoundArrow = line;
        FinishMatch = winner;
        ++Players[winner].Score;
        ++MatchRound;
        FinishGame = CheckWinGame();
        return winner;
    }
    return none;
}

quint8 TikTokToeLogic::CheckWinGame() {
    for (const auto& player : Players)
        if (player.Score >= WinRound) return player.playermode;
    // The board is cleared within the winning click, unless that click wins the game.
    RestartRound();
    return none;
}

void TikTokToeLogic::RestartRound() {
    for (auto& player : Players)
        player.PlayerCells.clear();
    Cells.fill(none);
    Turn = mode(FinishMatch);
}

quint8 TikTokToeLogic::LikeSame(const Line& cells) const {
    const quint8 owner = Cells[cells[0]];
    return Cells[cells[1]] == owner && Cells[cells[2]] == owner ? owner : quint8(none);
}

} // namespace gamelogic
