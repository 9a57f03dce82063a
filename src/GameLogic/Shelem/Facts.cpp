#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"

static const GameFacts::Registered shelem({
    .onlineId = GameIds::Shelem,
    .name = "Shelem",
    .art = "shelem",
    .banner = {0x8b5cf6, 0x5b34b8, "cards", {"hearts-5", "spades-10", "diamonds-A", "clubs-5"}},
    .place = 3,
    .players = {4},
    .rounds = {3, 5, 7},
    .usualPlayers = 4,
    .usualRounds = 7,
    .isOnline = false,
});
