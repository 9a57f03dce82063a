#include "BackgammonSeatPlayer.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogic_Douve.h"
#include "BackgamonLogicplayer_bot.h"

#include <algorithm>

namespace gamelogic {

BackgammonSeatPlayer::Step BackgammonSeatPlayer::Next() {
    if (model.FinishGame != -1 || model.Douve->DouveActivity) return {};
    BackgamonLogic_DiceManager& dice = *model.dice_manager;
    const int seat = model.GetTurn();
    const BackgamonLogic_Player& player = *model.players[seat];
    if (player.playerState == BackgamonLogic_Player::PlayerState::CanClickDone) {
        dice.ClickDone(seat);
        return {.kind = Step::Done};
    }
    if (dice.Active_Dices.empty()) return {.kind = dice.ClickDice(seat) ? Step::Roll : Step::Stuck};

    if (!player._AiBot || player._AiBot->SelectedMove.Moves.isEmpty())
        return Fallback(dice.SelectedDice ? dice.SelectedDice->index : -1);
    const auto [line, die] = player._AiBot->SelectedMove.Moves.takeFirst();
    if (dice.MoveNut(die, line)) return {.kind = Step::Move, .line = line, .die = die, .planned = true};
    Step step = Fallback(die);
    step.refused = true;
    return step;
}

BackgammonSeatPlayer::Step BackgammonSeatPlayer::Fallback(int preferredDie) {
    BackgamonLogic_DiceManager& dice = *model.dice_manager;
    BackgamonLogicplayer_bot& rearmost = *model.CurrentPlayer().bot;
    std::vector<BackgamonLogic_Dice*> candidates = dice.Active_Dices;
    std::ranges::stable_partition(candidates, [&](const auto* die) { return die->index == preferredDie; });
    for (const BackgamonLogic_Dice* die : candidates) {
        // The line alone does not tell: -1 also is white's bar
        rearmost.PlayerCantPlayAnyNut = false;
        const int line = rearmost._Bot_ClickLine(die->dice);
        if (!rearmost.PlayerCantPlayAnyNut && dice.MoveNut(die->index, line))
            return {.kind = Step::Move, .line = line, .die = die->index};
    }
    return {};
}

} // namespace gamelogic
