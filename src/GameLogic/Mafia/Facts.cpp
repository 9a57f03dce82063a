/*
 * Describes the online ten-player Mafia game in one static object; its constructor runs during
 * static initialisation, so no code of the game has to call anything here.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered mafia({
    .onlineId = GameIds::Mafia,
    .name = "Mafia",
    .art = "mafia",
    .banner = {0x453d91, 0x1e1b45, "mafia", {"godfather", "citizen", "detective", "doctor"}},
    .place = 6,
    .players = {10},
    .usualPlayers = 10,
    .isOffline = false,
    .hasVoice = true,
    .firstCode = int(MessageCodes::TodoEnum::Mafia_Server_TalkTurnedPlayer),
    .lastCode = int(MessageCodes::TodoEnum::Mafia_Server_ChangeNegotiatorNightEffect),
});
