/*
 * Keeps one seat's hand, bid and king flag, and decides which of its cards are playable.
 * StartTurn() marks the cards against the open trick and CanPlayCard() merely reads those marks,
 * so it has to run first in each turn of play. The hand holds pointers to cards that the logic
 * owns.
 */
#include "GameLogic/Shelem/ShelemPlayer.h"

#include "GameLogic/Shelem/ShelemLogic.h"

#include <algorithm>

namespace gamelogic {

// The bot receives a reference to a player still under construction, whose king flag and hand are
// initialised only after it.
ShelemPlayer::ShelemPlayer(const ShelemLogic& logic, ShelemTeam& team, quint8 id, quint8 teamId)
    : id(id), teamId(teamId), team(team), bot(logic, *this), logic(logic) {}

bool ShelemPlayer::ApplyNewBid(quint8 newBid) {
    if (IsPlayerPass) return false;
    biddingValue = newBid;
    return true;
}

void ShelemPlayer::PassBidding() {
    // Resetting comes first because it also clears the pass flag.
    ResetBid();
    IsPlayerPass = true;
}

void ShelemPlayer::ResetBid() {
    biddingValue = 0;
    IsPlayerPass = IsKing = false;
}

void ShelemPlayer::SetKing() {
    IsKing = true;
    // The team copies the bid here and is later measured against it, so biddingValue must still be
    // the winning one.
    team.SetTeamKing(biddingValue);
}

void ShelemPlayer::AddCard(const std::vector<ShelemCard*>& newCards) {
    for (ShelemCard* card : newCards)
        card->MoveToPlayerHand(this);
    cards.insert(cards.end(), newCards.begin(), newCards.end());
}

// Compares addresses, so an equal copy of a card does not count as held.
bool ShelemPlayer::Holds(const ShelemCard& card) const { return std::ranges::count(cards, &card) == 1; }

bool ShelemPlayer::CanPlayCard(const ShelemCard& card, const ShelemTable& table) const {
    // Until trump is named, only the king may play, since his lead names it.
    return (table.Hokme != ShelemCard::CardType::None || IsKing) && Holds(card) && card.IsActive;
}

void ShelemPlayer::StartTurn() {
    if (logic.gameState == ShelemLogic::State::DeclaringHokm ||
        logic.gameState == ShelemLogic::State::PlayingCard)
        SetCardsActivity();
}

void ShelemPlayer::SetCardsActivity() {
    const ShelemMatch& match = logic.table.currentMatch;
    const auto follows = [&](const ShelemCard* card) {
        // A joker follows only when the trick was led with a trump. If another suit was led, a
        // seat that holds this suit cannot play its joker.
        return card->type == match.backgroundType ||
               (card->type == ShelemCard::CardType::Joker && logic.cards[match.cardsPlayed.first()].IsHokm);
    };
    // The empty check must come first: follows() reads the trick's first card. A hand with nothing
    // that follows may play anything.
    const bool isFree = match.cardsPlayed.isEmpty() || std::ranges::none_of(cards, follows);
    for (ShelemCard* card : cards)
        card->IsActive = isFree || follows(card);
}

ShelemPlayerData ShelemPlayer::GetData(const ShelemLogic& logic) const {
    ShelemPlayerData data;
    data.id = id;
    data.bidValue = biddingValue;
    data.IsTurn_IsKing_IsPassBid_Team = quint8(
        (logic.turn == id ? ShelemPlayerData::IsTurn : 0) | (IsKing ? ShelemPlayerData::IsKing : 0) |
        (IsPlayerPass ? ShelemPlayerData::IsPassBid : 0) | (teamId == 1 ? ShelemPlayerData::IsTeam1 : 0));
    data.cards = ShelemLogic::ConvertCardClassToByte(cards);
    return data;
}

void ShelemPlayer::ResetRound() {
    cards.clear();
    ResetBid();
}

} // namespace gamelogic
