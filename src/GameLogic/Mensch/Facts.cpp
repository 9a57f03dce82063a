#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered mensch({
    .onlineId = GameIds::Mensch,
    .name = "Mensch",
    .art = "mensch",
    .banner = {0x7bc043, 0x4e8a22, "mensch", {"pawn-blue", "pawn-red", "pawn-yellow", "pawn-green"}},
    .place = 9,
    .players = {2, 3, 4},
    .usualPlayers = 4,
    .firstCode = int(MessageCodes::TodoEnum::Mencsh_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::Mencsh_ReadyFromClient),
});
