#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/Console/Bots.h"

#include <benchmark/benchmark.h>

using namespace gamelogic;

namespace {

//! Plays seeded games against itself. Carrying the moves out is a small part of it.
void BackgammonDecisions(benchmark::State& state, const NamedBot& bot) {
    try {
        tryOut(bot);
    } catch (const std::exception& error) {
        return state.SkipWithError(error.what());
    }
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
    }
    state.SetItemsProcessed(decisions);
}

const bool registered = [] {
    for (const NamedBot& bot : namedBots())
        benchmark::RegisterBenchmark(("BackgammonDecisions/" + bot.name).c_str(), BackgammonDecisions, bot);
    return true;
}();

} // namespace
