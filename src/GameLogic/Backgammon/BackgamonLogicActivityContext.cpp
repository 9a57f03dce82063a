/*
 * Answers the questions of the dice and line rules from the live model and passes their decisions
 * back to it. Nothing is cached, so a change made through a setter shows in the next answer. Both
 * classes judge by the seat in turn: its player, colour, bar and home lines. Methods that reach
 * the player or the bar index by turn, so a seat must have been drawn before they are called.
 */
#include "BackgamonLogicActivityContext.h"

#include <algorithm>

namespace gamelogic {

using DiceMode = BackgamonLogic_Dice::DiceMode;
using Nutmode = BackgamonLogic::Nutmode;

namespace {

BackgammonDicePlayState playState(const BackgamonLogic_Player& player) {
    switch (player.state) {
    case BackgamonLogic::NutState::Dead:
        return BackgammonDicePlayState::Dead;
    case BackgamonLogic::NutState::Win:
        return BackgammonDicePlayState::Win;
    case BackgamonLogic::NutState::InBoard:
        break;
    }
    return BackgammonDicePlayState::InBoard;
}

// Seat 0 plays white; any other value of turn, -1 before the draw included, gives black.
Nutmode moverMode(const BackgamonLogic& model) { return model.turn != 0 ? Nutmode::black : Nutmode::wite; }

// The first test covers a line without a top checker, which has no Killer flag to read.
bool topIsKiller(const BackgamonLogic_Line& line) { return line.Top() && line.Top()->Killer; }

} // namespace

const BackgamonLogic_Player& BackgamonLogicDiceActivityContext::CurrentPlayer() const {
    return _diceManager.head->CurrentPlayer();
}
Nutmode BackgamonLogicDiceActivityContext::MyMode() const { return moverMode(*_diceManager.head); }

BackgammonDicePlayState BackgamonLogicDiceActivityContext::PlayerState() const {
    return playState(CurrentPlayer());
}
int BackgamonLogicDiceActivityContext::Turn() const { return _diceManager.head->turn; }
int BackgamonLogicDiceActivityContext::ActiveDiceCount() const {
    return static_cast<int>(_diceManager.Active_Dices.size());
}
// index is the place in Active_Dices, not the die's own index: die 5 of seat 1 may stand at place
// 0. The range is not checked.
int BackgamonLogicDiceActivityContext::GetDiceValue(int index) const {
    return _diceManager.Active_Dices[index]->dice;
}
// A selected die has the mode ActiveAndSelected and so does not count as active here.
bool BackgamonLogicDiceActivityContext::IsDiceActive(int index) const {
    return _diceManager.Active_Dices[index]->Mode == DiceMode::Active;
}
void BackgamonLogicDiceActivityContext::SetDiceCanMove(int index, bool canMove) {
    _diceManager.Active_Dices[index]->SetDiceState(canMove ? DiceMode::Active : DiceMode::CantMove);
}
void BackgamonLogicDiceActivityContext::SelectDice(int index) {
    _diceManager.Active_Dices[index]->SetDiceState(DiceMode::ActiveAndSelected);
}
void BackgamonLogicDiceActivityContext::ActiveLines(int dice) { _diceManager.Active_Lines(dice); }
// An active line without checkers does not count, as there is nothing on it to move.
bool BackgamonLogicDiceActivityContext::AnyOccupiedBoardLineActive() const {
    return std::ranges::any_of(_diceManager.head->board_lines,
                               [](const auto* line) { return line->Active && !line->nuts.empty(); });
}
bool BackgamonLogicDiceActivityContext::AnyOccupiedDeadLineActive() const {
    const BackgamonLogic_Line& bar = *_diceManager.head->dead_lines[Turn()];
    return bar.Active && !bar.nuts.empty();
}
void BackgamonLogicDiceActivityContext::CheckPass() { _diceManager.checkPass(); }
int BackgamonLogicDiceActivityContext::HomeLineCount() const {
    return static_cast<int>(CurrentPlayer().WinLine.size());
}
int BackgamonLogicDiceActivityContext::GetHomeLineIndex(int index) const {
    return CurrentPlayer().WinLine[index]->index;
}
int BackgamonLogicDiceActivityContext::GetHomeLineNutCount(int index) const {
    return static_cast<int>(CurrentPlayer().WinLine[index]->nuts.size());
}
bool BackgamonLogicDiceActivityContext::IsHomeLineMine(int index) const {
    return CurrentPlayer().WinLine[index]->line_Mode == MyMode();
}
bool BackgamonLogicDiceActivityContext::IsBoardTargetOpen(int boardIndex) const {
    const BackgamonLogic_Line& line = *_diceManager.head->board_lines[boardIndex];
    // Fewer than two covers an empty line and a single opposing checker. Two black checkers stop
    // white, while white's own line stays open at any height.
    return line.nuts.size() < 2 || line.line_Mode == MyMode();
}

const BackgamonLogic_Player& BackgamonLogicLineActivityContext::CurrentPlayer() const {
    return _diceManager.head->CurrentPlayer();
}
Nutmode BackgamonLogicLineActivityContext::MyMode() const { return moverMode(*_diceManager.head); }
BackgamonLogic_Line& BackgamonLogicLineActivityContext::BoardLine(int slot) const {
    return *_diceManager.head->board_lines[slot];
}

BackgammonDicePlayState BackgamonLogicLineActivityContext::PlayerState() const {
    return playState(CurrentPlayer());
}
int BackgamonLogicLineActivityContext::Turn() const { return _diceManager.head->turn; }
int BackgamonLogicLineActivityContext::BoardLineCount() const {
    return static_cast<int>(_diceManager.head->board_lines.size());
}
int BackgamonLogicLineActivityContext::GetBoardIndex(int slot) const { return BoardLine(slot).index; }
int BackgamonLogicLineActivityContext::GetBoardNutCount(int slot) const {
    return static_cast<int>(BoardLine(slot).nuts.size());
}
bool BackgamonLogicLineActivityContext::IsBoardLineMine(int slot) const {
    return BoardLine(slot).line_Mode == MyMode();
}
bool BackgamonLogicLineActivityContext::IsBoardLineNone(int slot) const {
    return BoardLine(slot).line_Mode == Nutmode::none;
}
bool BackgamonLogicLineActivityContext::IsBoardTopKiller(int slot) const {
    return topIsKiller(BoardLine(slot));
}
void BackgamonLogicLineActivityContext::SetBoardLineActive(int slot, bool active) {
    BoardLine(slot).ActiveLine(active);
}
// The model keeps its lines in the order of their indices
int BackgamonLogicLineActivityContext::FindBoardSlot(int index) const {
    // A white checker on 21 with a 5 asks for 26 and gets -1, meaning no such slot. The bars and
    // trays at -1 and 24 are turned away too.
    return index >= 0 && index < BoardLineCount() ? index : -1;
}
void BackgamonLogicLineActivityContext::DeactivateBoardLines() { _diceManager.head->DeActiveLines(); }
// For white this is -1, a real line and not a failure mark as in FindBoardSlot: a 3 enters at -1 +
// 3 = 2. For black it is 24, and a 3 enters at 24 - 3 = 21.
int BackgamonLogicLineActivityContext::GetDeadLineIndex() const {
    return _diceManager.head->dead_lines[Turn()]->index;
}
void BackgamonLogicLineActivityContext::SetDeadLineActive(bool active) {
    _diceManager.head->dead_lines[Turn()]->ActiveLine(active);
}
int BackgamonLogicLineActivityContext::HomeLineCount() const {
    return static_cast<int>(CurrentPlayer().WinLine.size());
}
int BackgamonLogicLineActivityContext::GetHomeIndex(int slot) const {
    return CurrentPlayer().WinLine[slot]->index;
}
int BackgamonLogicLineActivityContext::GetHomeNutCount(int slot) const {
    return static_cast<int>(CurrentPlayer().WinLine[slot]->nuts.size());
}
bool BackgamonLogicLineActivityContext::IsHomeLineMine(int slot) const {
    return CurrentPlayer().WinLine[slot]->line_Mode == MyMode();
}
bool BackgamonLogicLineActivityContext::IsHomeTopKiller(int slot) const {
    return topIsKiller(*CurrentPlayer().WinLine[slot]);
}
void BackgamonLogicLineActivityContext::SetHomeLineActive(int slot, bool active) {
    // The player is const here, but WinLine holds pointers, so its lines can still be changed.
    CurrentPlayer().WinLine[slot]->ActiveLine(active);
}

} // namespace gamelogic
