#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"

static const GameFacts::Registered spades({
    .onlineId = GameIds::Spades,
    .name = "Spades",
    .art = "spades",
    .banner = {0x1fb6b0, 0x0e7c80, "cards", {"spades-A", "spades-J", "spades-7", "spades-2"}},
    .place = 5,
    .players = {4},
    .rounds = {3, 5, 7},
    .usualPlayers = 4,
    .usualRounds = 7,
    .isOnline = false,
});
