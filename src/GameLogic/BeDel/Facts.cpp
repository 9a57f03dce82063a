#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"

static const GameFacts::Registered bedel({
    .onlineId = GameIds::BeDel,
    .name = "BeDel",
    .art = "bedel",
    .banner = {0x3e8bef, 0x2360b5, "cards", {"hearts-Q", "hearts-2", "spades-Q", "hearts-7"}},
    .place = 4,
    .players = {4},
    .usualPlayers = 4, // always to 100 points, so there are no rounds to choose
    .isOnline = false,
});
