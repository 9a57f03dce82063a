/*
 * Answers the questions of the shared dice and line rules from the live table and carries out
 * their orders on it. Dice are addressed by their position in Active_Dices, board lines by their
 * position in the manager's lines, and home lines by their position in the current player's
 * WinLine. Questions about a side mean the side in turn, so the same object gives other answers
 * after the turn changes. Positions are used unchecked, so callers must stay within the counts
 * reported here.
 */
#include "Games/Backgammon/Rules/BackgamonClientActivityContext.h"

#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_player.h"

#include <algorithm>

using gamelogic::BackgammonDicePlayState;

using backgammon::manager;
static backgamon_player& currentPlayer() { return manager().CurrentPlayer(); }
// line_Mode is compared with the side in turn, not with the user's side.
static bool isMine(const backgamon_line& line) { return line.line_Mode == manager().turn; }
// An empty line has no top checker and counts as not having a killer.
static bool isTopKiller(const backgamon_line& line) { return line.Top() && line.Top()->Killer; }

static BackgammonDicePlayState playerState() {
    switch (currentPlayer().state) {
    case Backgamon::Dead:
        return BackgammonDicePlayState::Dead;
    case Backgamon::Win:
        return BackgammonDicePlayState::Win;
    // Every other state is reported as being in play, so a new client state lands here unless it
    // gets its own case.
    default:
        return BackgammonDicePlayState::InBoard;
    }
}

BackgammonDicePlayState BackgamonClientDiceActivityContext::PlayerState() const { return playerState(); }
int BackgamonClientDiceActivityContext::Turn() const { return manager().turn; }
int BackgamonClientDiceActivityContext::ActiveDiceCount() const {
    return int(_diceManager.Active_Dices.size());
}
int BackgamonClientDiceActivityContext::GetDiceValue(int index) const {
    return _diceManager.Active_Dices[index]->dice;
}
bool BackgamonClientDiceActivityContext::IsDiceActive(int index) const {
    // A selected die has the mode ActiveAndSelected and therefore doesn't count as active here.
    return _diceManager.Active_Dices[index]->Mode == backgamon_dice::Active;
}
void BackgamonClientDiceActivityContext::SetDiceCanMove(int index, bool canMove) {
    // False marks the die as CantMove; it stays in Active_Dices, so the positions of the other
    // dice don't shift.
    _diceManager.Active_Dices[index]->SetDiceState(canMove ? backgamon_dice::Active
                                                           : backgamon_dice::CantMove);
}
void BackgamonClientDiceActivityContext::SelectDice(int index) {
    _diceManager.Active_Dices[index]->SetDiceState(backgamon_dice::ActiveAndSelected);
}
void BackgamonClientDiceActivityContext::ActiveLines(int dice) { _diceManager.Active_Lines(dice); }
bool BackgamonClientDiceActivityContext::AnyOccupiedBoardLineActive() const {
    // Looks at the 24 board lines only; the bar has its own question below.
    return std::ranges::any_of(manager().lines, &backgamon_line::isLit);
}
bool BackgamonClientDiceActivityContext::AnyOccupiedDeadLineActive() const {
    return currentPlayer().DeadLine->isLit();
}
void BackgamonClientDiceActivityContext::CheckPass() { _diceManager.CheckPass(); }
int BackgamonClientDiceActivityContext::HomeLineCount() const { return int(currentPlayer().WinLine.size()); }
int BackgamonClientDiceActivityContext::GetHomeLineIndex(int index) const {
    // Position 0 is the line one step from bearing off: board index 23 for side 0 and 0 for side
    // 1. Position 5 is 18 or 5.
    return currentPlayer().WinLine[index]->index;
}
int BackgamonClientDiceActivityContext::GetHomeLineNutCount(int index) const {
    return int(currentPlayer().WinLine[index]->nuts.size());
}
bool BackgamonClientDiceActivityContext::IsHomeLineMine(int index) const {
    return isMine(*currentPlayer().WinLine[index]);
}
bool BackgamonClientDiceActivityContext::IsBoardTargetOpen(int boardIndex) const {
    const backgamon_line& line = *manager().lines[boardIndex];
    // Fewer than two checkers leave a line open whoever owns them, so a single opposing checker
    // can be hit. Two or more block it unless they are the mover's own. CanLand in the block rule
    // decides in the same way.
    return line.nuts.size() < 2 || isMine(line);
}

BackgammonDicePlayState BackgamonClientLineActivityContext::PlayerState() const { return playerState(); }
int BackgamonClientLineActivityContext::Turn() const { return manager().turn; }
int BackgamonClientLineActivityContext::BoardLineCount() const { return int(manager().lines.size()); }
int BackgamonClientLineActivityContext::GetBoardIndex(int slot) const { return manager().lines[slot]->index; }
int BackgamonClientLineActivityContext::GetBoardNutCount(int slot) const {
    return int(manager().lines[slot]->nuts.size());
}
bool BackgamonClientLineActivityContext::IsBoardLineMine(int slot) const {
    return isMine(*manager().lines[slot]);
}
bool BackgamonClientLineActivityContext::IsBoardLineNone(int slot) const {
    return manager().lines[slot]->line_Mode == Backgamon::none;
}
bool BackgamonClientLineActivityContext::IsBoardTopKiller(int slot) const {
    return isTopKiller(*manager().lines[slot]);
}
void BackgamonClientLineActivityContext::SetBoardLineActive(int slot, bool active) {
    manager().lines[slot]->ActiveLine(active);
}
// The board lines lie in the order of their indices
int BackgamonClientLineActivityContext::FindBoardSlot(int index) const {
    // A board index is thus its own slot, while the -1 and 24 of the bars and win lines give -1.
    return Backgamon::isBoardLine(index) ? index : -1;
}
// The manager also darkens both bars here, so a bar that is to be lit must be lit after this call.
void BackgamonClientLineActivityContext::DeactivateBoardLines() { manager().DeActiveLines(); }
int BackgamonClientLineActivityContext::GetDeadLineIndex() const { return currentPlayer().DeadLine->index; }
void BackgamonClientLineActivityContext::SetDeadLineActive(bool active) {
    currentPlayer().DeadLine->ActiveLine(active);
}
int BackgamonClientLineActivityContext::HomeLineCount() const { return int(currentPlayer().WinLine.size()); }
int BackgamonClientLineActivityContext::GetHomeIndex(int slot) const {
    return currentPlayer().WinLine[slot]->index;
}
int BackgamonClientLineActivityContext::GetHomeNutCount(int slot) const {
    return int(currentPlayer().WinLine[slot]->nuts.size());
}
bool BackgamonClientLineActivityContext::IsHomeLineMine(int slot) const {
    // A home line belongs to the current player by place only; the checkers on it may be the
    // opponent's, hence this question.
    return isMine(*currentPlayer().WinLine[slot]);
}
bool BackgamonClientLineActivityContext::IsHomeTopKiller(int slot) const {
    return isTopKiller(*currentPlayer().WinLine[slot]);
}
void BackgamonClientLineActivityContext::SetHomeLineActive(int slot, bool active) {
    currentPlayer().WinLine[slot]->ActiveLine(active);
}
