#include "Games/Spades/SpadesBot.h"

#include "GameLogic/Spades/LogicSpadesBot.h"
#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"

void SpadesBot::Play() {
    if (Power) PlayOnce();
}

void SpadesBot::PlayOnce() { player->startRoutine(play()); }

void SpadesBot::PickHokme() {
    SpadesManager& head = *SpadesManager::_head;
    if (Power) head.NormalHokm(head.random.range(0, 4));
}

host::Routine SpadesBot::play() {
    SpadesManager& head = *SpadesManager::_head;
    const int card = gamelogic::LogicSpadesBot(*head.server, head.random).ChooseToPlay(player->index);
    co_await host::seconds(0.5);
    // The user may have played in the meantime: then it isn't the seat's turn, or the card is gone
    if (card >= 0) static_cast<SpadesCard*>(head.deck[size_t(card)])->OnClick();
}
