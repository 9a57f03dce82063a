/*
 * Static initialisation registers Hokm here under its id: a table of four, 3, 5 or 7 rounds with 7
 * as usual, and the range of its message codes.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered hokm({
    .onlineId = GameIds::Hokm,
    .name = "Hokm",
    .art = "hokm",
    .banner = {0xd9364f, 0x9c1f37, "cards", {"hearts-A", "spades-K", "diamonds-Q", "clubs-J"}},
    .place = 2,
    .players = {4},
    .rounds = {3, 5, 7},
    .usualPlayers = 4,
    .usualRounds = 7,
    .firstCode = int(MessageCodes::TodoEnum::Hokm_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::Hokm_ReadyFromClient),
});
