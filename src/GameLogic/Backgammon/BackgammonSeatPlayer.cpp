#include "BackgammonSeatPlayer.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogic_Douve.h"
#include "BackgamonLogicplayer_bot.h"
#include "Nets/OutcomeNetEngine.h"

#include <algorithm>

namespace gamelogic {

//! Refusing costs a point. Playing on costs twice the equity, less what the right to the next double is
//! worth.
static constexpr float WorthTaking = 0.57f;
//! Above the upper one a gammon is worth more than the point that a refusal gives.
static constexpr float WorthOffering = 0.45f, TooGoodToOffer = 1;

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

std::optional<float> BackgammonSeatPlayer::Equity(int seat) const {
    std::array<int, 24> points[2]{};
    for (const BackgamonLogic_Line* line : model.board_lines)
        if (!line->nuts.empty()) points[int(line->line_Mode)][line->index] = int(line->nuts.size());
    try {
        return OutcomeNetEngine::BeforeRoll(points[0], int(model.dead_lines[0]->nuts.size()), points[1],
                                            int(model.dead_lines[1]->nuts.size()), seat == 0);
    } catch (const std::exception&) {
        return {};
    }
}

bool BackgammonSeatPlayer::WantsDouble() const {
    const std::optional<float> equity = Equity(model.GetTurn());
    return equity && *equity >= WorthOffering && *equity <= TooGoodToOffer;
}

bool BackgammonSeatPlayer::TakesDouble() const {
    const BackgamonLogic_Douve& cube = *model.Douve;
    // Who would lose the match by refusing has nothing to lose by playing on
    if (cube.Applicant->Score + cube.Coefficient >= model.MaximomRound) return true;
    return Equity(cube.Applicant->index).value_or(0) <= WorthTaking;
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
