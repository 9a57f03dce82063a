#include "Games/Backgammon/Dice/backgamon_dice.h"

#include "Core/Records/Utility.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"

void backgamon_dice::SetDiceState(DiceMode mode) {
    backgamon_manager* head = backgamon_manager::head;
    if (mode == ActiveAndSelected) head->DiceManager->SelectedDice = this;
    Mode = mode;
    Glow = mode == ActiveAndSelected && head->isYourTurn();
    emit changed();
}

int backgamon_dice::GetDice(int value) {
    set(dice, value == -1 ? Utility::RandomNumber(1, 7) : value);
    return dice;
}
