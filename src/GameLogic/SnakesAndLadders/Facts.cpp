/*
 * Describes Snakes and Ladders in a static object, built during static initialisation without a
 * call from here: its id, artwork, place, two to six players with four as usual, and message code
 * range.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered snakes({
    .onlineId = GameIds::SnakesAndLadders,
    .name = "SnakesAndLadders",
    .art = "snakes",
    .banner = {0xf5b32e,
               0xc98312,
               "snakes",
               {"snake-green-head", "ladder-top", "snake-red-head", "snake-blue-head"}},
    .place = 10,
    .players = {2, 3, 4, 5, 6},
    .usualPlayers = 4,
    .firstCode = int(MessageCodes::TodoEnum::SnakesAndLadders_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::SnakesAndLadders_ReadyFromClient),
});
