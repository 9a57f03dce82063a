#pragma once

#include "Bots.h"

#include <cstdint>

//! A match of two bots, each roll and move printed.
void watchMatch(const NamedBot& white, const NamedBot& black, int target, std::uint64_t seed);

//! A match of a person, who plays white at the console, against a bot.
void playMatch(const NamedBot& bot, int target, std::uint64_t seed);
