/*
 * Brings played cards from the hands to the open trick, and from there to the winner. PlayClicked
 * sends the user's card and lays it down without waiting for the answer; SitCardOnTable handles an
 * accepted card and skips the move if the trick already holds it. SitCardOnTable also enters the
 * card in tableCards, which SetMatchWinner empties once the cards are collected.
 */
#include "Games/Shelem/ShelemUITable.h"

#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shelem/Panels/ShelemUIOwnerPanel.h"
#include "Games/Shelem/Panels/ShelemUIRemoveExtraCards.h"
#include "Games/Shelem/Panels/ShelemUISetHokme.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"
#include "Games/Shelem/ShelemUIPlayer.h"

#include <algorithm>

using shelem::manager;

void ShelemUITable::PlayClicked(ShelemUICard* card) {
    // SitCardOnTable looks at this mark and clears it, so it has to be set before the card is
    // sent.
    card->player->selectectCardToRequest = card;
    emit manager().changed();
    SendCardToLogic(card->player->id, card);
    // The answer may have come within the call, and moved the card
    if (trick->Holds(card)) return;
    PlaySound(*card);
    MoveToTable(card);
}

void ShelemUITable::SendCardToLogic(int actorId, ShelemUICard* card) {
    // While there is no trump, the card played declares it: its own suit goes along with it. A
    // joker has no suit to give, so the panel asks for one first.
    if (hokme != CardType::None)
        manager().network->PostToServer_PlayHokmeDeclaringCard(actorId, card->number, {});
    else if (card->type == CardType::Joker)
        manager().setHokme->ShowHokmePanel(actorId, card->number);
    else
        manager().network->PostToServer_PlayHokmeDeclaringCard(actorId, card->number, card->type);
}

//! Each card lies a little turned, as the hand left it.
static double angleAt(int place) {
    static constexpr double angles[] = {0, 6, 2, -6};
    return angles[place];
}

void ShelemUITable::MoveToTable(ShelemUICard* card) {
    const int place = card->player->place;
    if (card->player->isOwner) {
        trick->Play(card, place, angleAt(place), 0.15, host::Ease::OutQuad);
        // The card has left the hand, and the others close the gap.
        card->player->hand->Arrange();
        return;
    }
    // Others turn their card over before they lay it down
    CardHand* hand = card->player->hand;
    hand->Remove(card);
    hand->Arrange();
    host::SceneObject* item = card->object();
    item->setZ(GameCard::FlyingHeight);
    const host::Axis axis = place == 2 ? host::Axis::Y : host::Axis::X;
    // At -90 degrees the card stands edge-on, so the change of face is not seen. Both halves take
    // 0.15 seconds, and the trick gets the card only after them.
    host::tween::sequence(card)
        .append(host::tween::rotate(item, -90, 0.15, axis))
        .call([card] { card->set(card->faceUp, true); })
        .append(host::tween::rotate(item, 0, 0.15, axis))
        .call([this, card, place] { trick->Play(card, place, angleAt(place), 0.2, host::Ease::OutQuad); });
}

//! A trump on a trick of another suit sounds like the cut that it is.
void ShelemUITable::PlaySound(const ShelemUICard& card) const {
    // The card must not be in tableCards yet, or a lead could pass for a cut. Trump on a trump
    // lead sounds plain, because its type equals backgroundType.
    const bool cuts = (card.type == CardType::Joker || card.type == hokme) && !tableCards.empty() &&
                      card.type != currentMatch.backgroundType;
    manager().PlaySound(cuts ? manager().playHokmeCardSound : manager().playCardSound);
}

host::Routine ShelemUITable::SitCardOnTable(ShelemUICard* card, double waitTime,
                                            std::function<void()> action) {
    ShelemUIPlayer* player = card->player;
    // A card the user clicked usually lies here already; it gets neither a second sound nor a
    // second move.
    if (!trick->Holds(card)) {
        PlaySound(*card);
        MoveToTable(card);
    }
    card->position = ShelemUICard::Position::OnTable;
    tableCards.push_back(card);
    emit manager().changed();
    co_await host::seconds(waitTime);
    // Time had run out, and the server played another card than the user
    if (ShelemUICard* refused = std::exchange(player->selectectCardToRequest, nullptr);
        refused && refused != card) {
        // Say the user clicked card A and the server played B: A leaves the trick and returns to
        // the hand, while B stays. If both are the same card, only the mark is cleared.
        trick->Remove(refused);
        player->MoveCardToHand(refused);
    }
    emit manager().changed();
    // The action must hold a function here, whereas SetMatchWinner accepts an empty one.
    action();
}

void ShelemUITable::SetMatchWinner(const gamelogic::ShelemMatch& match, std::function<void()> action) {
    manager().PlaySound(manager().collectingTableCardsSound);
    std::vector<ShelemUICard*> cards;
    for (const quint8 id : match.cardsPlayed) {
        cards.push_back(manager().cards[id]);
        trick->Remove(cards.back());
    }
    // Discards have no backgroundType, so they add 0 to the tricks: a winner with 3 goes to 4 for
    // a trick, and stays at 3 for discards.
    const bool isTrick = match.backgroundType != CardType::None;
    ShelemUIPlayer* winner = manager().PlayerOn(match.winnerPlayerId.value_or(0));
    winner->startRoutine(winner->CollectingCardsFromTable(cards, [this, winner, isTrick, action] {
        // This runs after the flight and the storing, so tableCards still lists the trick until
        // then.
        tableCards.clear();
        winner->set(winner->tricks, winner->tricks + isTrick);
        manager().removeExtraCards->Close();
        manager().UpdateScores();
        emit manager().changed();
        if (action) action();
    }));
}

void ShelemUITable::AddCardsToUsedStorage(const std::vector<ShelemUICard*>& cardsPlayed) {
    for (ShelemUICard* card : cardsPlayed) {
        manager().creator->Store(*card);
        card->position = ShelemUICard::Position::InUsedCards;
    }
}

void ShelemUITable::ResetRound() {
    trick->Clear();
    tableCards.clear();
    extraCards.clear();
    // Without a trump, SendCardToLogic treats the next card played as the one that declares it.
    hokme = CardType::None;
    currentMatch = {};
    emit manager().changed();
}
