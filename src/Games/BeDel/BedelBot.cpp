/*
 * Chooses a card by the rules model at once but clicks it a second later, so the turn can be
 * followed. Power is checked again after the wait, because the game may have ended meanwhile.
 */
#include "Games/BeDel/BedelBot.h"

#include "GameLogic/BeDel/LogicBedelBot.h"
#include "Games/BeDel/BeDelManager.h"
#include "Games/BeDel/BedelPlayer.h"

void BedelBot::Playe() {
    if (Power) player->startRoutine(play());
}

host::Routine BedelBot::play() {
    BeDelManager& head = *BeDelManager::_head;
    const int card = gamelogic::LogicBedelBot(*head.server, head.random).ChooseToPlay(player->index);
    co_await host::seconds(1);
    if (Power && card >= 0) static_cast<BedelCard*>(head.deck[size_t(card)])->OnClick();
}
