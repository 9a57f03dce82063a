#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"

static const GameFacts::Registered spades({
    .onlineId = GameIds::Spades,
    .name = "Spades",
    .art = "spades",
    .banner = {0x1fb6b0, 0x0e7c80, "cards", {"spades-A", "spades-J", "spades-7", "spades-2"}},
    .place = 5,
    .players = {4},
    .usualPlayers = 4, // always to 200 points, so there are no rounds to choose
    .isOnline = false,
});
