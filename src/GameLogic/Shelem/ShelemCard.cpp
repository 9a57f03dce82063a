#include "GameLogic/Shelem/ShelemCard.h"

namespace gamelogic {
namespace {

quint8 pointsOf(ShelemCard::Rank rank) {
    switch (rank) {
    case ShelemCard::Rank::Five:
        return 5;
    case ShelemCard::Rank::Ten:
    case ShelemCard::Rank::Ace:
        return 10;
    case ShelemCard::Rank::BlackJoker:
        return 15;
    case ShelemCard::Rank::RedJoker:
        return 20;
    default:
        return 0;
    }
}

} // namespace

ShelemCard::ShelemCard(CardType type, Rank basicRank, quint8 id)
    : id(id), type(type), basicRank(basicRank), rank(int(basicRank) * (type == CardType::Joker ? 10 : 1)),
      IsHokm(type == CardType::Joker), score(pointsOf(basicRank)) {}

std::vector<ShelemCard> ShelemCard::CreateDeck() {
    std::vector<ShelemCard> deck;
    const auto add = [&](CardType type, Rank rank) { deck.emplace_back(type, rank, quint8(deck.size())); };
    for (quint8 type = 0; type < 4; ++type)
        for (auto rank = quint8(Rank::Two); rank <= quint8(Rank::Ace); ++rank)
            add(CardType(type), Rank(rank));
    add(CardType::Joker, Rank::BlackJoker);
    add(CardType::Joker, Rank::RedJoker);
    return deck;
}

void ShelemCard::BecomingHokm() {
    if (IsHokm) return;
    IsHokm = true;
    rank *= 100;
}

void ShelemCard::MoveToPlayerHand(ShelemPlayer* owner) {
    player = owner;
    position = Position::InPlayersHand;
}

void ShelemCard::Reset() { *this = ShelemCard(type, basicRank, id); }

} // namespace gamelogic
