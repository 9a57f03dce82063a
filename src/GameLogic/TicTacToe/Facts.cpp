/*
 * Describes tic-tac-toe to the program through one static object: two players, games to 3, 5 or 7
 * rounds with 3 as usual, and the range of its message codes.
 */
#include "Core/Records/GameFacts.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/MessageCodes.h"

static const GameFacts::Registered ticTacToe({
    .onlineId = GameIds::TicTacToe,
    .name = "Dooz",
    .art = "tictactoe",
    .banner = {0xf06aa8, 0xb9397a, "tictactoe", {"x", "o", "x", "o"}},
    .place = 8,
    .players = {2},
    .rounds = {3, 5, 7},
    .usualPlayers = 2,
    .usualRounds = 3,
    .firstCode = int(MessageCodes::TodoEnum::TicTacToe_StartGameFromServer),
    .lastCode = int(MessageCodes::TodoEnum::TicTacToe_ReadyFromClient),
});
