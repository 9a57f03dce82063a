#pragma once

#include "Host/Random/SystemRandom.h"

//! The randomness of a game: the system's, unless another source is set to repeat a game.
class ChosenRandom final : public RandomSource {
public:
    int range(int low, int high) override { return source->range(low, high); }
    double unit() override { return source->unit(); }

    RandomSource* source = &host::systemRandom();
};
