/*
 * Runs the pause between two rounds and hands over the first move of the next one. ShowScores
 * switches both bot flags off, copies the players' scores to the panel after a second and finishes
 * in End a second later. End puts the flags back, passes the new totals to the players and sets
 * the turn, with totals and starter read from the network online and from the local server
 * offline.
 */
#include "Games/Backgammon/Panels/backgamon_Reset.h"

#include "GameLogic/Backgammon/BackgamonLogic_Board.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"

host::Routine backgamon_Reset::ShowScores(int, int value) {
    backgamon_manager* head = backgamon_manager::head;
    backgamon_player &player0 = *head->players[0], &player1 = *head->players[1];
    bot_0 = std::exchange(player0.IsBot, false);
    bot_1 = std::exchange(player1.IsBot, false);
    m_points = value;
    co_await host::seconds(1);
    set(Player_0_Score, player0.Score);
    set(Player_1_Score, player1.Score);
    co_await host::seconds(1);
    End();
}

void backgamon_Reset::End() {
    backgamon_manager* head = backgamon_manager::head;
    backgamon_player &player0 = *head->players[0], &player1 = *head->players[1];
    set(Player_0_Score, player0.Score);
    set(Player_1_Score, player1.Score);
    // The flags must be back before SetTurn below, which offline goes on to PlayBot and reads
    // IsBot there.
    player0.IsBot = bot_0;
    player1.IsBot = bot_1;

    const bool isOnline = head->isOnline();
    const int starter = isOnline ? head->network->Turn : head->server->turn;
    head->players[starter]->ShowPlusScoreInBoard(m_points);
    player0.AddScore(isOnline ? head->network->Player_0_Score : head->server->players[0]->Score);
    player1.AddScore(isOnline ? head->network->Player_1_Score : head->server->players[1]->Score);
    head->SetTurn(starter);
    head->DiceManager->ActiveBlueGlows({});
    object()->setActive(false);
}
