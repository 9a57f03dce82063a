#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"

static const GameFacts::Registered shelem({
    .onlineId = GameIds::Shelem,
    .name = "Shelem",
    .art = "shelem",
    .banner = {0x8b5cf6, 0x5b34b8, "cards", {"hearts-5", "spades-10", "diamonds-A", "clubs-5"}},
    .place = 3,
    .players = {4},
    .usualPlayers = 4, // always to 400 points, so there are no rounds to choose
    .isOnline = false,
});
