/*
 * Begins a seat's turn with the cards that the rules model allows, and keeps its bid and trick
 * count on show. After BeginTurn the seat's bot plays if it has power; a timeout makes it play
 * regardless.
 */
#include "Games/Spades/SpadesPlayers.h"

#include "Games/Spades/SpadesManager.h"

void SpadesPlayers::onCreated() {
    connect(this, &TrickSeat::timeUp, this, [this] { SpadesManager::_head->bots[size_t(index)].PlayOnce(); });
}

void SpadesPlayers::move() {
    SpadesManager& head = *SpadesManager::_head;
    std::vector<int> playable;
    for (const auto* card : head.server->PlayableCards(index))
        playable.push_back(card->Cardindex);
    BeginTurn(playable);
    head.bots[size_t(index)].Play();
}

void SpadesPlayers::ShowBid(int value) {
    m_isBidding = false;
    m_bid = value;
    emit changed();
}

void SpadesPlayers::Restart() {
    m_bid = -1;
    m_tricks = 0;
    Crown = false;
    emit changed();
}
