#include "Platform/Attacks.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>

//! The longest that an honest user waits for an answer while somebody attacks the platform.

namespace {

void longestWait(benchmark::State& state, const std::string& attack) {
    static int argc = 1;
    static char name[] = "bench", *argv[] = {name, nullptr};
    static const QCoreApplication application(argc, argv); // the platform's thread asks for one
    attacks::Outcome outcome;
    for ([[maybe_unused]] auto _ : state)
        outcome = attacks::run(attack);
    if (outcome.failed) return state.SkipWithError("he got no answer");
    state.counters["ms"] = double(outcome.longestWaitMs);
}

[[maybe_unused]] const bool registered = [] {
    for (const std::string& attack : attacks::names())
        benchmark::RegisterBenchmark(("WaitUnderAttack/" + attack).c_str(), longestWait, attack)
            ->Iterations(1);
    return true;
}();

} // namespace
