#include "GameLogic/Shelem/ShelemLogic.h"

#include <algorithm>

namespace gamelogic {

using CardType = ShelemCard::CardType;

ShelemLogic::ShelemLogic(Random& random, int scoreValueToWin)
    : ScoreValueToWin(scoreValueToWin), cards(ShelemCard::CreateDeck()), table(*this, random),
      bidManager(random) {
    for (quint8 id = 0; id < players.size(); ++id)
        players[id] = std::make_unique<ShelemPlayer>(*this, id % 2 ? table.team1 : table.team0, id, id % 2);
}

void ShelemLogic::StartBidding() {
    if (gameState != State::WaitingForPlayers && !IsNeedToResetRound) return;
    IsNeedToResetRound = false;
    table.BroadCastCardsForStart();
    bidManager.StartBidding(players);
    gameState = State::Bidding;
    turn = bidManager.firstBidderTurn;
}

bool ShelemLogic::ChangeBidderTurn(int actor, quint8 newBid) {
    if (gameState != State::Bidding || actor != turn) return false;
    if (!bidManager.PlayerAct(players, actor, newBid)) return false;
    if (!bidManager.CanBidding) gameState = State::RemoveExtraCards;
    ChangeTurn();
    return true;
}

void ShelemLogic::ChangeTurn(int newTurn) {
    switch (gameState) {
    case State::Bidding:
        turn = bidManager.ChangeBidderTurn(players, turn);
        break;
    case State::RemoveExtraCards:
    case State::DeclaringHokm:
        turn = quint8(GetKing());
        break;
    case State::PlayingCard:
        turn = quint8(newTurn == NextSeat ? (turn + 1) % 4 : newTurn);
        break;
    default:
        return;
    }
    players[turn]->StartTurn();
}

int ShelemLogic::GetKing() const {
    const auto king = std::ranges::find_if(players, [](const auto& player) { return player->IsKing; });
    return king == players.end() ? -1 : (*king)->id;
}

ShelemCardIds ShelemLogic::GetExtraCards(int actor) {
    if (gameState != State::RemoveExtraCards || actor != GetKing()) return {};
    ShelemPlayer& king = *players[actor];
    if (king.cards.size() == ShelemTeam::Tricks) king.AddCard(table.kingExtraCards);
    return ConvertCardClassToByte(table.kingExtraCards);
}

ShelemCardIds ShelemLogic::ApplyExtraCardsAndStartPlayFirstCard(int actor, ShelemCardIds extraCards) {
    if (gameState != State::RemoveExtraCards || actor != GetKing()) return {};
    if (extraCards.isEmpty()) extraCards = ConvertCardClassToByte(table.kingExtraCards);
    ShelemPlayer& king = *players[actor];
    if (!table.RemoveSelectedExtraCards(king, extraCards)) return {};
    table.MakeExtraCardsMatch(king);
    gameState = State::DeclaringHokm;
    ChangeTurn();
    return extraCards;
}

bool ShelemLogic::PlayCard(int actorId, int cardId, std::optional<CardType> hokme) {
    if (gameState != State::DeclaringHokm && gameState != State::PlayingCard) return false;
    if (actorId != turn || cardId < 0 || cardId >= ShelemCard::Count) return false;
    ShelemCard& card = cards[cardId];
    if (!players[actorId]->CanPlayCard(card, table) || !DeclaringHokme(hokme)) return false;
    card.position = ShelemCard::Position::OnTable;
    std::erase(players[actorId]->cards, &card);
    table.GetNewCardToTable(card);
    return true;
}

bool ShelemLogic::DeclaringHokme(std::optional<CardType> hokme) {
    if (gameState == State::PlayingCard) return true;
    if (!hokme || !ShelemCard::isSuit(*hokme)) return false;
    table.SetHokme(*hokme);
    gameState = State::PlayingCard;
    return true;
}

void ShelemLogic::ResetRound() {
    table.Reset();
    bidManager.Reset();
    for (ShelemCard& card : cards)
        card.Reset();
    for (const auto& player : players)
        player->ResetRound();
    ++RoundCount;
    IsNeedToResetRound = true;
}

void ShelemLogic::Finish(State state) {
    ++RoundCount;
    gameState = state;
}

QList<ShelemPlayerData> ShelemLogic::GetPlayersData() const {
    QList<ShelemPlayerData> data;
    for (const auto& player : players)
        data.append(player->GetData(*this));
    return data;
}

QList<ShelemCardIds> ShelemLogic::GetPlayersCards() const {
    QList<ShelemCardIds> hands;
    for (const auto& player : players)
        hands.append(ConvertCardClassToByte(player->cards));
    return hands;
}

ShelemCardIds ShelemLogic::ConvertCardClassToByte(const std::vector<ShelemCard*>& cards) {
    ShelemCardIds ids;
    for (const ShelemCard* card : cards)
        ids.append(card->id);
    return ids;
}

std::vector<ShelemCard*> ShelemLogic::ConvertCardByteToClass(const ShelemCardIds& ids) {
    std::vector<ShelemCard*> found;
    for (const quint8 id : ids) {
        if (id >= ShelemCard::Count) return {};
        found.push_back(&cards[id]);
    }
    return found;
}

} // namespace gamelogic
