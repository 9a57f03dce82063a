/*
 * Carries the choices of the rules model to the table after a pause, through the same OnClick()
 * that plays a lifted card. The pauses run as routines of the seat's player.
 */
#include "Games/Hokm/Hokme_Bot.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"

using hokm::manager;

void Hokme_Bot::Playe() {
    if (Power) player->startRoutine(play());
}

host::Routine Hokme_Bot::play() {
    co_await host::seconds(1);
    gamelogic::HokmeLogic& server = *manager().server;
    // The game may have moved on during the second of waiting, so the turn is checked again before
    // a card is chosen.
    if (server.FinishGame || server.UserTurn != player->index) co_return;
    PassoreCard* card = manager().PassoreCards[size_t(server.BotPlay())];
    card->OnClick();
    manager().Offlinelogs.append(server.Bot.Logs.last() + u',' + card->object()->objectName());
}

void Hokme_Bot::Pickrandom() { manager().PassoreCards[size_t(manager().server->BotPlay())]->OnClick(); }

void Hokme_Bot::PickHokme() {
    if (Power) player->startRoutine(WaitAndHokmeBot());
}

host::Routine Hokme_Bot::WaitAndHokmeBot() {
    // The trump is chosen before the pause and announced three seconds later.
    const int mode = manager().server->Bot.PickHokme();
    co_await host::seconds(3);
    manager().NormalHokm(mode);
}
