#pragma once

#include "GameLogic/Random.h"

#include <deque>

//! Gives the numbers that a test sets, then seeded ones.
class ScriptedRandom final : public gamelogic::Random {
public:
    explicit ScriptedRandom(std::uint64_t seed = 1) : rest(seed) {}

    int range(int low, int high) override {
        lastHigh = high;
        if (next.empty()) return rest.range(low, high);
        const int value = next.front();
        next.pop_front();
        return value;
    }
    double unit() override { return rest.unit(); }

    std::deque<int> next;
    int lastHigh = 0; //!< upper end of the last range asked for

private:
    gamelogic::SeededRandom rest;
};
