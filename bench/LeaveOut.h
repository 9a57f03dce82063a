#pragma once

#include <benchmark/benchmark.h>

#include <string>

inline const std::string LeftOut = "skipped: ";

//! For a benchmark that this machine cannot run: that is told, and no failure.
inline void leaveOut(benchmark::State& state, const char* reason) {
    state.SkipWithError((LeftOut + reason).c_str());
}
