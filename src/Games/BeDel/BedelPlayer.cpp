/*
 * Begins a seat's turn with the legal cards from the rules model, then calls its bot, which does
 * nothing for a seat without power.
 */
#include "Games/BeDel/BedelPlayer.h"

#include "Games/BeDel/BeDelManager.h"

void BedelPlayer::move() {
    BeDelManager& head = *BeDelManager::_head;
    BeginTurn(head.server->Getlistindex(head.server->LegalCards(index)));
    head.bots[size_t(index)].Playe();
}

bool BedelPlayer::Isgived() const { return BeDelManager::_head->server->Players[size_t(index)].isgiveCard; }
