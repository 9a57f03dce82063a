/*
 * Runs one seat of the Shelem table: its hand, its bid text, its turn clock and the collecting of
 * cards it has won. Cards enter through AddCards or MoveCardToHand, which set the card's player
 * and position together with the hand. StartTurn starts the clock and EndTurn stops it; for the
 * user's seat they also mark the playable cards and undo the marks. Refresh overwrites bid, turn,
 * king and team from player data.
 */
#include "Games/Shelem/ShelemUIPlayer.h"

#include "Games/Kit/Cards/CardHand.h"
#include "Games/Shelem/Bidding/ShelemUIBidManager.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"
#include "Games/Shelem/ShelemUITable.h"

#include <algorithm>

using gamelogic::ShelemPlayerData;
using CardType = ShelemUICard::CardType;

using shelem::manager;

std::vector<ShelemUICard*> ShelemUIPlayer::Cards() const {
    std::vector<ShelemUICard*> cards;
    for (GameCard* card : hand->cards())
        cards.push_back(static_cast<ShelemUICard*>(card));
    return cards;
}

// Bidding

void ShelemUIPlayer::ShowBid(int bid) {
    // A pass wins over the number. A bid of 0 without a pass leaves the old text standing, so
    // clearing it is left to HideBid.
    if (isPassedBid)
        set(bidText, QStringLiteral("Pass"));
    else if (bid != 0)
        set(bidText, QString::number(bid));
}

void ShelemUIPlayer::PlayAction_Bid(int SelectedBid, bool IsActorPass) {
    set(isPassedBid, IsActorPass);
    // ShowBid reads isPassedBid, so the flag has to be set before.
    ShowBid(SelectedBid);
}

void ShelemUIPlayer::_setKing() {
    isKing = true;
    manager().MoveCrown(crownPlace);
}

// The hand

//! By suit, the trump last and jokers after it, then by rank.
void ShelemUIPlayer::sort(CardType hokme) {
    if (!isOwner) return;
    // Values beyond Spades are cut down to it, so suitPlace gets a plain suit as trump; such a
    // call sorts as if spades were trump.
    const int trump = int(std::min(hokme, CardType::Spades));
    const auto order = [trump](const GameCard* card) {
        const auto* known = static_cast<const ShelemUICard*>(card);
        const int suit = known->type == CardType::Joker ? 4 : suitPlace(int(known->type), trump);
        // The pair compares the suit's place first and the rank only on a tie: (1, 12) comes
        // before (2, 3).
        return std::pair(suit, known->basicRank);
    };
    hand->Sort([&](const GameCard* a, const GameCard* b) { return order(a) < order(b); });
}

void ShelemUIPlayer::sortCardsByHokme() { sort(manager().table->hokme); }

void ShelemUIPlayer::AddCards(const std::vector<ShelemUICard*>& newCards) {
    for (ShelemUICard* card : newCards) {
        hand->Add(card);
        card->player = this;
        card->position = ShelemUICard::Position::InPlayersHand;
    }
    // Sorting comes before the cards move, as MoveCardsToPoints sends them off in the order of the
    // hand.
    sort(CardType::None);
    if (isOwner)
        startRoutine(MoveCardsToPoints());
    else
        hand->Lay();
}

host::Routine ShelemUIPlayer::MoveCardsToPoints() {
    // Cards() returns a list of its own, so the loop does not depend on the hand staying unchanged
    // during the waits. The flights overlap: the next card leaves after 0.05 seconds while each
    // takes a whole one.
    for (ShelemUICard* card : Cards()) {
        hand->Send(card, CardMoveTime, host::Ease::InOutBack);
        manager().PlaySound(manager().playCardSound);
        co_await host::seconds(WaitTimeBitweenCardsMove);
    }
}

void ShelemUIPlayer::MoveCardToHand(ShelemUICard* card) {
    hand->Add(card);
    card->player = this;
    card->position = ShelemUICard::Position::InPlayersHand;
    // The card needs its place in the order before Arrange lays out the hand and Send brings the
    // card there.
    sortCardsByHokme();
    hand->Arrange();
    hand->Send(card, CardMoveTime / 2, host::Ease::OutBack);
    manager().Await(card);
}

void ShelemUIPlayer::SortCards() {
    if (!isOwner) return;
    sortCardsByHokme();
    hand->Arrange(CardMoveTime, host::Ease::OutQuart);
    manager().PlaySound(manager().playCardSound);
}

void ShelemUIPlayer::SetCardsActivity() {
    const ShelemUITable& table = *manager().table;
    // Jokers follow only a lead of trump or another joker. With hearts as backgroundType, led by a
    // heart, and spades as trump, the hearts follow and a joker does not.
    const auto follows = [&](const ShelemUICard* card) {
        const ShelemUICard* lead = table.tableCards.front();
        return card->type == table.currentMatch.backgroundType ||
               (card->type == CardType::Joker &&
                (lead->type == table.hokme || lead->type == CardType::Joker));
    };
    const auto cards = Cards();
    // The test for an empty table comes first because follows() reads the front card. In the loop
    // below, isFree likewise keeps follows() from running on an empty table. A hand in which
    // nothing follows may play everything.
    const bool isFree = table.tableCards.empty() || std::ranges::none_of(cards, follows);
    for (ShelemUICard* card : cards)
        card->ChangeCardActivity(isFree || follows(card));
}

// Turns

void ShelemUIPlayer::StartTurn(State gameState) {
    isTurn = true;
    selectectCardToRequest = nullptr;
    // The clock starts from the turn object of the network, which must hold this turn's times
    // before StartTurn is called.
    const TurnObject& turn = manager().network->turnObject;
    m_clock.start(turn.StartTurnDateTime, turn.LengthTurnMiliSeconds);
    m_glow = true;
    emit changed();
    switch (gameState) {
    case State::DeclaringHokm:
    case State::PlayingCard:
        // Nobody sees which cards the others may play
        if (!isOwner) break;
        SetCardsActivity();
        hand->Part(true);
        break;
    case State::RemoveExtraCards:
        if (isOwner) SetCardsActivity();
        HideBid();
        // The seat whose turn it is to remove the extra cards is the king.
        _setKing();
        break;
    case State::Bidding:
        HideBid();
        manager().bidPanel->SetBidPanelActivity(id);
        break;
    default:
        break;
    }
    if (!isOwner) manager().network->LetBotThink();
}

void ShelemUIPlayer::EndTurn() {
    m_clock.stop();
    isTurn = m_glow = false;
    emit changed();
    // StartTurn marks and parts only the user's cards, so the other seats have nothing to undo.
    if (!isOwner) return;
    for (ShelemUICard* card : Cards())
        card->ResetActivity();
    hand->Part(false);
}

void ShelemUIPlayer::onFrame() {
    if (m_clock.tick()) emit changed();
}

void ShelemUIPlayer::Refresh(const ShelemPlayerData& data, State gameState) {
    bidValue = data.bidValue;
    // The flags come first, since the lines below read isKing and isTurn.
    RefreshState(data.IsTurn_IsKing_IsPassBid_Team);
    if (isKing) manager().MoveCrown(crownPlace);
    // A seat on turn in the bidding still has to speak, so its last bid is not shown.
    if (gameState == State::Bidding && !isTurn) ShowBid(bidValue);
}

void ShelemUIPlayer::RefreshState(int state) {
    isTurn = (state & ShelemPlayerData::IsTurn) != 0;
    isKing = (state & ShelemPlayerData::IsKing) != 0;
    set(isPassedBid, (state & ShelemPlayerData::IsPassBid) != 0);
    team = (state & ShelemPlayerData::IsTeam1) != 0;
}

void ShelemUIPlayer::ResetRound() {
    hand->Clear();
    isTurn = isPassedBid = false;
    bidValue = 0;
    selectectCardToRequest = nullptr;
    tricks = 0;
    // The fields are assigned directly, and this one signal reports them together.
    emit changed();
}

host::Routine ShelemUIPlayer::CollectingCardsFromTable(std::vector<ShelemUICard*> cards,
                                                       std::function<void()> afterMoveAction) {
    for (ShelemUICard* card : cards) {
        // Cards from the trick may have no hand; those still in one have to leave it before they
        // fly.
        if (card->hand) card->hand->Remove(card);
        const QPointF middle(matchTarget->width() / 2, matchTarget->height() / 2);
        card->FlyTo({.middle = card->FromItem(matchTarget, middle), .size = 0.4}, 0.3, host::Ease::Linear);
    }
    // The flights take 0.3 seconds, so the cards have arrived before they are stored and the
    // action runs.
    co_await host::seconds(0.4);
    manager().table->AddCardsToUsedStorage(cards);
    afterMoveAction();
}
