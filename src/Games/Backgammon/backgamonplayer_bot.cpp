/*
 * Carries out a bot's turn one action at a time. Play starts a routine that waits for the table to
 * settle, checks that the bot may still act, and then rolls, moves one checker or ends the turn. A
 * move comes from the model's plan, or from PickRandom when the plan is missing or cannot be
 * played. The rules model and the table are changed together in play, so that both hold the same
 * position.
 */
#include "Games/Backgammon/backgamonplayer_bot.h"

#include "GameLogic/Backgammon/BackgamonLogicBot.h"
#include "GameLogic/Backgammon/BackgamonLogicplayer_bot.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_player.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using backgammon::manager;

//! What the model's bot has left to play of this roll.
static QList<std::pair<int, int>>* plan() {
    // The pointer leads into the model's own list, so a step taken from it is gone for later runs
    // too. An empty plan counts as none, which spares callers a second check.
    const auto& bot = manager().server->players[manager().turn]->_AiBot;
    return bot && !bot->SelectedMove.Moves.isEmpty() ? &bot->SelectedMove.Moves : nullptr;
}

void backgamonplayer_bot::Play() {
    if (!m_run.isRunning()) m_run = player.startRoutine(Play_Bot());
}

//! Anything may have happened while the bot waited: the turn may have passed, or a round may have ended.
bool backgamonplayer_bot::mayAct() const {
    return player.IsBot && !manager().FinishGame && manager().turn == player.index &&
           manager().server->turn == player.index;
}

host::Routine backgamonplayer_bot::Play_Bot() {
    co_await host::seconds(0.7);
    co_await host::until([] { return !manager().Nut_Movementing; });
    co_await host::seconds(0.5);
    // The wait also ends when the bot may no longer act, or the routine would hang on and keep
    // Play from starting another run. The check that follows tells the two outcomes apart.
    co_await host::until(
        [this] { return !mayAct() || (!manager().Nut_Movementing && !manager().DiceManager->isRolling()); });
    if (!mayAct()) co_return;

    // What this action leads to may call for the next one at once
    m_run = {};
    // A user must not undo or end the bot's turn, so both buttons are hidden until _Bot_ClickDone
    // brings them back.
    backgamon_dicemanager& dice = *manager().DiceManager;
    dice.Image_Undo = dice.Image_Done = false;
    emit dice.changed();
    // The turn ends only if the table offers it. Dice left without a plan, and no way to end yet,
    // lead to _Bot_ClickLine, which falls back on PickRandom.
    const bool nothingToPlay = dice.Active_Dices.empty() || !plan();
    if (nothingToPlay && dice.Button_Done)
        _Bot_ClickDone();
    else if (dice.Active_Dices.empty())
        _Bot_ClickDice();
    else
        _Bot_ClickLine();
}

void backgamonplayer_bot::_Bot_ClickDice() { manager().DiceManager->StartTakeDiceAnimation(); }

void backgamonplayer_bot::_Bot_ClickLine() {
    BotMove_Log();
    auto* steps = plan();
    if (!steps) return PickRandom();
    // The step leaves the plan before it is tried, so one that fails is not tried again in the
    // next run.
    const auto [line, dieIndex] = steps->takeFirst();
    if (!play(dieIndex, line)) PickRandom();
}

// Returns false when the die is not active, the line does not match or the model refuses the move;
// the checker then stays where it is on the table. The model moves first because the click on the
// line is only right once the rules have agreed.
bool backgamonplayer_bot::play(int dieIndex, int lineIndex) {
    backgamon_dicemanager& dice = *manager().DiceManager;
    const auto die = std::ranges::find(dice.Active_Dices, dieIndex, &backgamon_dice::index);
    // An index off the board can only mean the dead line here; the comparison below turns away
    // other such indexes.
    backgamon_line* line = Backgamon::isBoardLine(lineIndex) ? manager().lines[lineIndex] : player.DeadLine;
    if (die == dice.Active_Dices.end() || line->index != lineIndex) return false;
    // Read before SelectedDice is overwritten, since afterwards the comparison would be true every
    // time.
    const bool isMarked = dice.SelectedDice && dice.SelectedDice->dice == (*die)->dice; // or one like it
    dice.SelectedDice = *die;
    dice.Active_Lines((*die)->dice);
    if (!manager().server->dice_manager->MoveNut(dieIndex, lineIndex)) return false;
    if (!isMarked) dice.Select(**die);
    line->ClickBox();
    manager().GetPlayersStates();
    return true;
}

void backgamonplayer_bot::PickRandom() {
    gamelogic::BackgamonLogicplayer_bot& rearmost = *manager().server->players[player.index]->bot;
    // The selected die goes first; the turn may only end when no other die can move either
    std::vector<backgamon_dice*> dice = manager().DiceManager->Active_Dices;
    std::ranges::stable_partition(dice, [](auto* die) { return die == manager().DiceManager->SelectedDice; });
    for (const backgamon_dice* die : dice) {
        // Cleared for each die, or a failure with the first would rule out the second as well.
        rearmost.PlayerCantPlayAnyNut = false;
        const int line = rearmost._Bot_ClickLine(die->dice);
        if (!rearmost.PlayerCantPlayAnyNut && play(die->index, line)) return;
    }
    _Bot_ClickDone();
}

void backgamonplayer_bot::_Bot_ClickDone() {
    manager().DiceManager->Click_Done();
    manager().DiceManager->Image_Undo = manager().DiceManager->Image_Done = true;
}

void backgamonplayer_bot::BotMove_Log() const {
    QString steps;
    if (const auto* moves = plan())
        for (const auto& [line, die] : *moves)
            steps += QStringLiteral("line : %1, dice : %2").arg(line).arg(die);
    VelkLog::Log(QStringLiteral("AI Bot Move [ %1 ]").arg(steps));
}
