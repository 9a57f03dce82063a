#pragma once

#include "Bots.h"

#include <cstdint>

//! What many one-point matches say about the strength of a bot against another.
struct Strength {
    int games = 0;
    int won = 0;
    double points = 0; //!< a game, on average: 1, 2 or 3 for a win, as much lost for a defeat
    double error = 0;  //!< standard error of `points`
};

//! Plays seeded games on all processors; the seats change from game to game. The same seed gives the same
//! result.
Strength measureStrength(const NamedBot& bot, const NamedBot& against, int games, std::uint64_t seed);
