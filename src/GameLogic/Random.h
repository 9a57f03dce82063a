#pragma once

#include "Core/Records/RandomSource.h"

#include <cstdint>

namespace gamelogic {

//! The randomness of the rules and bots: injected, so that a seed repeats a match.
using Random = RandomSource;

//! A seeded generator with the same sequence on every platform.
class SeededRandom final : public Random {
public:
    explicit SeededRandom(std::uint64_t seed) : state(seed) {}
    int range(int low, int high) override;
    double unit() override;

private:
    std::uint64_t next();
    std::uint64_t state;
};

} // namespace gamelogic
