/*
 * Describes backgammon to the rest of the program: its names, art, player and round choices, and
 * range of message codes. The static object registers these facts as it is constructed, without a
 * call from elsewhere.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered backgammon({
    .onlineId = GameIds::Backgammon,
    .name = "Backgammon",
    .art = "backgammon",
    .banner = {0xf57f3b, 0xb95317, "backgammon", {"checker-white", "cube-16", "checker-black", "cube-2"}},
    .place = 1,
    .players = {2},
    .rounds = {1, 3, 5, 7},
    .usualPlayers = 2,
    .usualRounds = 3,
    .firstCode = int(MessageCodes::TodoEnum::Backgammon_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::Backgammon_ReadyFromClient),
});
