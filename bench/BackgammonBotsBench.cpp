#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/BackgamonLogicBot.h"
#include "GameLogic/Backgammon/Console/Bots.h"

#include <benchmark/benchmark.h>

using namespace gamelogic;

namespace {

//! Plays seeded games against itself. Carrying the moves out is a small part of it.
void BackgammonDecisions(benchmark::State& state, const NamedBot& bot) {
    std::int64_t decisions = 0;
    std::uint64_t seed = 0;
    for (auto _ : state) {
        SeededRandom random(++seed);
        BackgamonLogic match(1, random);
        for (int seat = 0; seat < 2; ++seat)
            bot.seat(match, seat);
        BackgammonSeatPlayer player(match);
        while (match.FinishGame == -1)
            decisions += player.Next().kind == BackgammonSeatPlayer::Step::Roll;
        for (const BackgamonLogicBot* evaluator : match.playersBot)
            if (!evaluator->SimulationCopy() && evaluator->LastPlyNetPlay.Steps.isEmpty())
                state.SkipWithError(evaluator->LastPlyNetPlay.Text.toStdString().c_str());
    }
    state.SetItemsProcessed(decisions);
}

const bool registered = [] {
    for (const NamedBot& bot : namedBots())
        benchmark::RegisterBenchmark(("BackgammonDecisions/" + bot.name).c_str(), BackgammonDecisions, bot);
    return true;
}();

} // namespace
