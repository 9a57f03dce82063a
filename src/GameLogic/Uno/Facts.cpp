/*
 * Describes UNO to the program through one static object: two to eight players, four as usual, no
 * choice of rounds, and the range of its message codes.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered uno({
    .onlineId = GameIds::Uno,
    .name = "UNO",
    .art = "uno",
    .banner = {0x453d91, 0x2a2560, "uno", {"red-7", "green-skip", "wild", "yellow-3", "blue-reverse"}},
    .place = 7,
    .players = {2, 3, 4, 5, 6, 7, 8},
    .usualPlayers = 4,
    .firstCode = int(MessageCodes::TodoEnum::Uno_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::Uno_ReadyFromClient),
});
