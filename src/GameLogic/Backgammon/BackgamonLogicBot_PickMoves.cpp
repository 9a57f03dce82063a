#include "BackgamonLogicBot_PickMoves.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogicBot_MakeAllMoves.h"
#include "BackgamonLogicBot_SetScoreToBotMove.h"

#include <algorithm>
#include <cmath>

namespace gamelogic {

BackgamonLogicBot_PickMoves::BackgamonLogicBot_PickMoves(BackgamonLogicBot& Head, float Difficulty,
                                                         float HumanMistake, bool ScoreRange)
    : head(Head), difficulty(Difficulty), humanMistake(HumanMistake), scoreRange(ScoreRange) {
    if (scoreRange) SetRangeTo_SetScoreToBotMove_Weights_Scores();
}

void BackgamonLogicBot_PickMoves::PickMove() {
    auto& moves = head._botmakeallmoves->Moves;
    if (moves.empty()) {
        head.AddLog(QStringLiteral("Errore!"), QStringLiteral("Moves Are Null ;( !"));
        return;
    }
    const auto steps = [](const BackgamonLogicBot_BotMove& move) { return move.Moves.size(); };
    const auto most = std::ranges::max(moves, {}, steps).Moves.size();
    std::erase_if(moves, [&](const auto& move) { return steps(move) != most; });
    std::ranges::stable_sort(moves, {}, &BackgamonLogicBot_BotMove::Score);
    if (auto picked = PickByDifficulty(moves)) head.SelectedMove = std::move(*picked);
}

std::optional<BackgamonLogicBot_BotMove>
BackgamonLogicBot_PickMoves::PickByDifficulty(std::vector<BackgamonLogicBot_BotMove> Moves) const {
    if (Moves.empty()) return std::nullopt;
    std::ranges::stable_sort(Moves, {}, &BackgamonLogicBot_BotMove::Score);
    const int last = static_cast<int>(Moves.size()) - 1;
    const int half = last / 2;
    const double target = static_cast<double>(difficulty) / 100 * (last - half) + half;
    const int k = static_cast<int>(std::nearbyint(target)); // halves go to the even neighbour
    return Moves[std::clamp(k, 0, last)];
}

bool BackgamonLogicBot_PickMoves::HumanMistakeChance() {
    return humanMistake != 0 && humanMistake > static_cast<float>(head.Logic.random.range(0, 100));
}

void BackgamonLogicBot_PickMoves::SetRangeTo_SetScoreToBotMove_Weights_Scores() {
    for (auto& [term, weights] : head._setscoretobotmove->Weights)
        for (int* weight : {&weights.Early, &weights.Mid, &weights.Late})
            *weight = ChangeBy20Percent(*weight);
}

int BackgamonLogicBot_PickMoves::ChangeBy20Percent(int value) {
    const float factor = 0.8f + 0.4f * static_cast<float>(head.Logic.random.unit());
    return static_cast<int>(std::nearbyint(factor * static_cast<float>(value)));
}

} // namespace gamelogic
