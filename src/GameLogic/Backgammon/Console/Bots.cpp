#include "Bots.h"

#include <algorithm>

using gamelogic::BackgamonLogic;
using Difficulty = gamelogic::BackgamonLogicBot_Difficulty;

namespace {

NamedBot evaluator(std::string name, bool plyNet, bool outcomeNet, Difficulty difficulty) {
    return {std::move(name), [=](BackgamonLogic& match, int seat) {
                match.SetPlayerBot(seat, plyNet, outcomeNet, difficulty);
            }};
}

} // namespace

const std::vector<NamedBot>& namedBots() {
    static const std::vector<NamedBot> bots{
        evaluator("outcome-hard", false, true, Difficulty::Hard),
        evaluator("outcome-normal", false, true, Difficulty::Normal),
        evaluator("outcome-easy", false, true, Difficulty::easy),
        evaluator("plynet", true, false, Difficulty::Hard),
        evaluator("heuristic-hard", false, false, Difficulty::Hard),
        evaluator("heuristic-normal", false, false, Difficulty::Normal),
        evaluator("heuristic-easy", false, false, Difficulty::easy),
        {"rearmost", [](BackgamonLogic&, int) {}}, // what a seat without a move bot does
    };
    return bots;
}

const NamedBot* findBot(const std::string& name) {
    const auto found = std::ranges::find(namedBots(), name, &NamedBot::name);
    return found == namedBots().end() ? nullptr : &*found;
}
