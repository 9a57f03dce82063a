/*
 * Decides which lines the player to move may play from with a die, and which dice are playable at
 * all. The dice rule tries the dice one after another: it has the context mark the lines for a
 * value, then records whether an occupied line became active. It then selects the largest playable
 * die, marks the lines again for that one and asks for the pass check. The line rule chooses its
 * test by the player's state; marks and selection live in the contexts.
 */
#include "BackgammonLogic_Activity.h"

#include <vector>

namespace gamelogic {

bool BackgammonLogic_LinesActivity::BoardTargetAllowsEntry(int targetSlot) const {
    return _context.IsBoardLineMine(targetSlot) || _context.IsBoardLineNone(targetSlot) ||
           _context.GetBoardNutCount(targetSlot) == 1;
}

bool BackgammonLogic_LinesActivity::WinTargetIsOpen(int targetSlot) const {
    return _context.GetBoardNutCount(targetSlot) <= 1 || _context.IsBoardLineMine(targetSlot);
}

bool BackgammonLogic_LinesActivity::CanNutMove(bool topIsKiller, bool targetIsOff, bool targetIsMine) {
    return !(topIsKiller && (targetIsOff || targetIsMine));
}

void BackgammonLogic_LinesActivity::Active_Lines(int dice) {
    // Must come first: it refreshes the line colours that the rules read, and On_InBoard skips
    // lines without a usable target, relying on their marks being cleared.
    _context.DeactivateBoardLines();
    switch (_context.PlayerState()) {
    case BackgammonDicePlayState::InBoard:
        return On_InBoard(dice);
    case BackgammonDicePlayState::Win:
        return On_Win(dice);
    case BackgammonDicePlayState::Dead:
        return On_Dead(dice);
    }
}

void BackgammonLogic_LinesActivity::On_InBoard(int dice) {
    const int count = _context.BoardLineCount();
    for (int slot = 0; slot < count; ++slot) {
        if (!_context.IsBoardLineMine(slot) || _context.GetBoardNutCount(slot) < 1) continue;
        // Side 0 moves up and the other side down: from index 5 a 3 leads to 8 or to 2.
        const int target = _context.FindBoardSlot(_context.GetBoardIndex(slot) + Direction() * dice);
        // A target off the board is refused, since bearing off belongs to the Win state.
        if (target < 0 || !BoardTargetAllowsEntry(target)) continue;
        _context.SetBoardLineActive(
            slot, CanNutMove(_context.IsBoardTopKiller(slot), false, _context.IsBoardLineMine(target)));
    }
}

void BackgammonLogic_LinesActivity::On_Dead(int dice) {
    const int target = _context.FindBoardSlot(_context.GetDeadLineIndex() + Direction() * dice);
    _context.SetDeadLineActive(target >= 0 && BoardTargetAllowsEntry(target));
}

void BackgammonLogic_LinesActivity::On_Win(int dice) {
    const int homeLines = _context.HomeLineCount();
    std::vector<int> occupied;
    bool anyFarEnough = false;
    for (int home = 0; home < homeLines; ++home) {
        _context.SetHomeLineActive(home, false);
        if (_context.GetHomeNutCount(home) < 1 || !_context.IsHomeLineMine(home)) continue;
        occupied.push_back(home);
        // For side 0, index 20 is 24 - 20 = 4 steps from off; for the other side index 3 is also
        // 4.
        anyFarEnough |= DistanceToOff(_context.GetHomeIndex(home)) >= dice;
    }

    // With a 6 and checkers 4 and 2 steps from off, the one at 4 may leave; if a killer lies on
    // top there, the one at 2 may.
    if (!anyFarEnough) {
        // The die is larger than needed: the farthest checker that may bear off takes it
        int farthest = -1;
        for (const int home : occupied) {
            if (_context.IsHomeTopKiller(home)) continue;
            if (farthest < 0 ||
                DistanceToOff(_context.GetHomeIndex(home)) > DistanceToOff(_context.GetHomeIndex(farthest)))
                farthest = home;
        }
        if (farthest >= 0) _context.SetHomeLineActive(farthest, true);
        return;
    }

    for (const int home : occupied) {
        const int index = _context.GetHomeIndex(home);
        // While some checker is far enough away, nearer ones cannot use the die: with a 4 and
        // distances 5 and 2, only the line at 5 is considered.
        if (DistanceToOff(index) < dice) continue;
        const bool killer = _context.IsHomeTopKiller(home);
        const int landing = index + Direction() * dice;
        if (landing == OffIndex()) {
            _context.SetHomeLineActive(home, CanNutMove(killer, true, false));
            continue;
        }
        const int target = _context.FindBoardSlot(landing);
        _context.SetHomeLineActive(home, target >= 0 && WinTargetIsOpen(target) &&
                                             CanNutMove(killer, false, _context.IsBoardLineMine(target)));
    }
}

void BackgammonLogic_DicesActivity::Check_Dice_Mode() {
    switch (_context.PlayerState()) {
    case BackgammonDicePlayState::Dead:
        On_Dead();
        break;
    case BackgammonDicePlayState::Win:
        On_Win();
        break;
    case BackgammonDicePlayState::InBoard:
        On_InBoard();
        break;
    }
    _context.CheckPass();
}

void BackgammonLogic_DicesActivity::On_InBoard() {
    for (int i = 0; i < _context.ActiveDiceCount(); ++i) {
        _context.ActiveLines(_context.GetDiceValue(i));
        // The marks must be read now, because the next die's trial replaces them.
        _context.SetDiceCanMove(i, _context.AnyOccupiedBoardLineActive());
    }
    SelectBiggestActiveDice();
}

void BackgammonLogic_DicesActivity::On_Dead() {
    for (int i = 0; i < _context.ActiveDiceCount(); ++i) {
        _context.ActiveLines(_context.GetDiceValue(i));
        _context.SetDiceCanMove(i, _context.AnyOccupiedDeadLineActive());
    }
    SelectBiggestActiveDice();
}

// The lines themselves are asked, not only distances: a die that nothing but killers could play would stay
// playable for ever, and the turn could not end.
void BackgammonLogic_DicesActivity::On_Win() { On_InBoard(); }

void BackgammonLogic_DicesActivity::SelectBiggestActiveDice() {
    int biggest = -1;
    for (int i = 0; i < _context.ActiveDiceCount(); ++i) {
        if (!_context.IsDiceActive(i)) continue;
        // The >= lets a later equal die win: of 3, 5, 5 the one at position 2 is selected.
        if (biggest < 0 || _context.GetDiceValue(i) >= _context.GetDiceValue(biggest)) biggest = i;
    }
    if (biggest < 0) return;
    _context.SelectDice(biggest);
    // The trials left the marks of the last die tried: after 5 and 3 these belong to the 3, though
    // the 5 is selected.
    _context.ActiveLines(_context.GetDiceValue(biggest));
}

} // namespace gamelogic
