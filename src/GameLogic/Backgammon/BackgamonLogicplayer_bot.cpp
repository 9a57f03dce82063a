/*
 * Chooses the next click for a seat and, on request, makes the roll or ends the turn. SetBotState
 * reads the dice and answers with the next action, _Bot_ClickLine picks the line to leave, and the
 * caller makes the move itself. The two share PlayerCantPlayAnyNut: a failed search for a line
 * sets it, and the next SetBotState then answers Done and clears it. Play_Bot is a simpler path
 * that only rolls and ends turns, steered by ClickDices.
 */
#include "BackgamonLogicplayer_bot.h"

#include <algorithm>

namespace gamelogic {

using DiceMode = BackgamonLogic_Dice::DiceMode;
using Nutmode = BackgamonLogic::Nutmode;

std::vector<BackgamonLogic_Line*> BackgamonLogicplayer_bot::Lines() const {
    // The 24 board lines come first and the two bars after them, white's before black's; the
    // search for the rearmost checker builds on this order.
    std::vector<BackgamonLogic_Line*> lines = head.board_lines;
    lines.insert(lines.end(), head.dead_lines.begin(), head.dead_lines.end());
    return lines;
}

void BackgamonLogicplayer_bot::Play_Bot() {
    // Dice that are rolled but unspent hold this back, so the turn is not ended while some remain.
    if (head.turn != player.index || !head.dice_manager->Active_Dices.empty()) return;
    if (ClickDices)
        _Bot_ClickDone();
    else
        _Bot_ClickDice();
}

bool BackgamonLogicplayer_bot::_Bot_ClickDone() { return head.dice_manager->ClickDone(player.index); }

bool BackgamonLogicplayer_bot::_Bot_ClickDice() {
    // Set whatever ClickDice returns, so the next call that gets past the checks goes on to end
    // the turn.
    ClickDices = true;
    return head.dice_manager->ClickDice(player.index);
}

int BackgamonLogicplayer_bot::_Bot_ClickLine(int dice) {
    if (dice == -1) {
        const auto& active = head.dice_manager->Active_Dices;
        const auto usable = std::ranges::find_if(active, &BackgamonLogic_Dice::IsUsable);
        if (usable == active.end()) {
            PlayerCantPlayAnyNut = true;
            return -1;
        }
        dice = (*usable)->dice;
        SelectedDiceIndex = (*usable)->index;
    }
    std::vector<BackgamonLogic_Line*> lines = Lines();
    // Must come before the search, which reads the Active marks that this sets for the value.
    head.dice_manager->Active_Lines(dice);
    // From the rear: white's are the low lines, black's the high ones, its bar first of all
    if (player.index != 0) std::ranges::reverse(lines);
    // The marks do not tell whose checkers stand on a line, hence the tests for a checker and for
    // the player's own colour.
    const auto found = std::ranges::find_if(lines, [&](const BackgamonLogic_Line* line) {
        return line->Active && !line->nuts.empty() && line->line_Mode == player.mode;
    });
    if (found == lines.end()) {
        PlayerCantPlayAnyNut = true;
        return -1;
    }
    SelectedLineForClick = (*found)->index;
    return SelectedLineForClick;
}

int BackgamonLogicplayer_bot::SetBotState() {
    if (head.FinishGame == -1 && head.turn != player.index) {
        BotBehaviour.append(QStringLiteral("3_Error But we change state to 1906"));
        return Done;
    }
    if (head.FinishGame != -1) {
        BotBehaviour.append(QStringLiteral("3_Error 1999"));
        return GameOver;
    }

    BackgamonLogic_DiceManager& dice = *head.dice_manager;
    const std::vector<BackgamonLogic_Dice*> active = dice.Active_Dices;
    if (active.empty()) {
        PlayerCantPlayAnyNut = false;
        // No active dice means either a finished turn or one not yet rolled; a first die that is
        // spent tells the former.
        if (dice.DiceOf(player.index).front()->Mode == DiceMode::Useless) {
            BotBehaviour.append(QStringLiteral("2_ClickDone [active dice was ended] 1906"));
            return Done;
        }
        BotBehaviour.append(QStringLiteral("0_TakeDice[start play] 1902"));
        return TakeDice;
    }

    auto usable = std::ranges::find_if(active, &BackgamonLogic_Dice::IsUsable);
    // A second look at the first die, for a player whose state is InBoard: the lines are tested
    // directly, and the die becomes playable if one checker can land.
    if (usable == active.end() && active.front()->Mode == DiceMode::CantMove &&
        player.state == BackgamonLogic::NutState::InBoard) {
        SetDiceModeSingle(*active.front());
        usable = std::ranges::find_if(active, &BackgamonLogic_Dice::IsUsable);
    }
    if (usable != active.end() && !PlayerCantPlayAnyNut) {
        dice.Active_Lines((*usable)->dice);
        if (std::ranges::any_of(Lines(), &BackgamonLogic_Line::Active))
            BotBehaviour.append(QStringLiteral("1_MoveNut 1904"));
        return MoveChecker;
    }
    PlayerCantPlayAnyNut = false;
    BotBehaviour.append(QStringLiteral("2_ClickDone[ Player Cant Play Any Nut ] 1906"));
    return Done;
}

void BackgamonLogicplayer_bot::SetDiceModeSingle(BackgamonLogic_Dice& dice) {
    dice.SetDiceState(DiceMode::CantMove);
    const bool black = head.turn == 1;
    const Nutmode mover = black ? Nutmode::black : Nutmode::wite;
    for (const BackgamonLogic_Line* line : head.board_lines) {
        if (line->line_Mode != mover) continue;
        const int target = black ? line->index - dice.dice : line->index + dice.dice;
        if (target < 0 || target >= static_cast<int>(head.board_lines.size())) continue;
        const BackgamonLogic_Line& landing = *head.board_lines[target];
        if (landing.line_Mode == mover || landing.nuts.size() <= 1) dice.SetDiceState(DiceMode::Active);
    }
}

} // namespace gamelogic
