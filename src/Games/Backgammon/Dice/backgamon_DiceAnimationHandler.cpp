/*
 * Plays the timed roll of one side's dice. The tween moves progress from 0 to 1 in 0.7 seconds,
 * and when it runs out the dice manager is told to show the values.
 */
#include "Games/Backgammon/Dice/backgamon_DiceAnimationHandler.h"

#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"

static constexpr double RollTime = 0.7;

void backgamon_DiceAnimationHandler::StartDiceAnimation() {
    backgamon_manager* head = backgamon_manager::head;
    head->PlaySound(head->dice_sound);
    host::tween::kill(this); // a new roll ends one that still runs
    m_rolling = true;
    host::tween::value(this, 0, 1, RollTime, [this](double progress) {
        set(m_progress, progress);
    }).onComplete([this] { OnAnimationEnd(); });
}

void backgamon_DiceAnimationHandler::Stop() {
    host::tween::kill(this);
    set(m_rolling, false);
}

// The flag falls first, so this roll no longer counts as running while ClickDice() works.
void backgamon_DiceAnimationHandler::OnAnimationEnd() {
    set(m_rolling, false);
    backgamon_manager::head->DiceManager->ClickDice();
}
