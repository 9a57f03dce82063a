/*
 * Holds the state of one die and judges how far the lines it would block spoil the lit ones.
 * Selecting a die also registers it with the dice manager, and the test methods use the manager's
 * list of active dice to move the selection to another die.
 */
#include "Games/Backgammon/Dice/backgamon_dice.h"

#include "Core/Records/Utility.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"

#include <algorithm>

void backgamon_dice::SetDiceState(DiceMode mode) {
    backgamon_manager* head = backgamon_manager::head;
    if (mode == ActiveAndSelected) head->DiceManager->SelectedDice = this;
    Mode = mode;
    // Online nobody sees what the opponent has selected
    Glow = mode == ActiveAndSelected && (head->isYourTurn() || !head->isOnline());
    emit changed();
}

int backgamon_dice::GetDice(int value) {
    set(dice, value == -1 ? Utility::RandomNumber(1, 7) : value);
    return dice;
}

void backgamon_dice::Check_Problem_Mode() {
    // With 5 lit lines, 2 blocked ones give little_Problem and 5 give Full_Problem. More blocked
    // than lit lines leave the former value.
    const auto lit = std::ranges::count(backgamon_manager::head->lines, true, &backgamon_line::Active);
    const auto blocked = std::ssize(blockedline);
    if (blocked == 0)
        problem_mode = No_Problem;
    else if (blocked <= lit)
        problem_mode = blocked < lit ? little_Problem : Full_Problem;
}

void backgamon_dice::block_badlines() const {
    if (!backgamon_manager::head->DiceManager->CheckDiceTest) return;
    for (backgamon_line* line : blockedline)
        line->ActiveLine(false);
}

void backgamon_dice::SetModeAfterTestDice() {
    const bool isBad = problem_mode == Full_Problem;
    // Done before the search below, so that a bad die is no longer live and the search finds
    // another one.
    if (isBad) SetDiceState(CantMove);
    const auto& rolled = backgamon_manager::head->DiceManager->Active_Dices;
    const auto live = std::ranges::find_if(rolled, &backgamon_dice::IsLive);
    if (live == rolled.end()) return;
    const bool isOtherBad = (*live)->problem_mode == Full_Problem;
    // When both are bad, neither is ruled out: this one becomes playable again and the other is
    // selected.
    if (isBad && isOtherBad) SetDiceState(Active);
    if (isBad)
        (*live)->SetDiceState(ActiveAndSelected);
    else if (isOtherBad)
        (*live)->SetDiceState(CantMove);
}
