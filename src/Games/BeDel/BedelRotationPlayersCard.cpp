/*
 * Handles the passing of three cards before a round. Open lets the bots pass first and leaves the
 * user to choose by clicks; the third choice passes the user's cards. Every seat's cards go
 * through SetRotationCards, which deals out the new hands and opens the round once the rules model
 * reports the exchange as complete.
 */
#include "Games/BeDel/BedelRotationPlayersCard.h"

#include "GameLogic/BeDel/LogicBedelBot.h"
#include "Games/BeDel/BeDelManager.h"
#include "Games/BeDel/BedelPlayer.h"
#include "Games/Kit/Cards/CardHand.h"

#include <algorithm>

static constexpr int Passed = 3;
static constexpr double Rise = 70;

void BedelRotationPlayersCard::Open() {
    const BeDelManager& head = *BeDelManager::_head;
    m_chosen.clear();
    m_receiver = head.server->Players[0].GivePlayerCardTurn[size_t(head.server->GiveCardTurn)];
    m_isOpen = true;
    emit changed();
    const gamelogic::LogicBedelBot bot(*head.server, BeDelManager::_head->random);
    // Seat 0 is the user's and passes through Choose.
    for (int seat = 1; seat < int(head.seats.size()); ++seat)
        SetRotationCards(bot.ChooseToPass(seat), seat);
}

void BedelRotationPlayersCard::Choose(BedelCard& card) {
    if (!m_isOpen) return;
    // Erasing tells both cases apart: one card removed means it was chosen before and is now put
    // back. With two chosen, a click on one of them leaves one, and it sinks back into the hand.
    const bool isNew = std::erase(m_chosen, &card) == 0;
    if (isNew) m_chosen.push_back(&card);
    card.hand->Raise(&card, isNew ? Rise : 0);
    emit changed();
    if (m_chosen.size() < Passed) return;

    std::vector<int> cards;
    for (BedelCard* each : m_chosen) {
        cards.push_back(each->number);
        each->hand->Raise(each, 0);
    }
    // The choice is closed before the cards are passed, since passing lays out new hands and
    // starts the round.
    m_chosen.clear();
    set(m_isOpen, false);
    SetRotationCards(cards, 0);
}

void BedelRotationPlayersCard::SetRotationCards(const std::vector<int>& cards, int seat) {
    BeDelManager& head = *BeDelManager::_head;
    // An empty answer means that the exchange did not take place yet, so the hands stay as they
    // are.
    if (head.server->table.Rotation3Cards(cards, seat).empty()) return;
    head.SetPlayersCard();
    head.StartwithGhishNiz();
}

QStringList BedelRotationPlayersCard::chosen() const {
    QStringList faces;
    for (const BedelCard* card : m_chosen)
        faces.append(card->face);
    return faces;
}
