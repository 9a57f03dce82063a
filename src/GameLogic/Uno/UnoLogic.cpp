/*
 * Holds the state of one UNO game: the deck, the hands and whose turn it is. The constructor puts
 * the whole deck into the draw pile, and GiveStartCards then moves cards from there to the hands
 * and turns one up on the table. SetTurn passes play on in the direction that the table keeps.
 * `cards` owns the cards; the piles and `Ussedcards` hold plain pointers to them.
 */
#include "UnoLogic.h"

#include "LogicPlyerBot.h"

#include <algorithm>

namespace gamelogic {

UnoLogic::UnoLogic(int PlayersCount, Random& random)
    : random(random), table(std::make_unique<LogicUnoTable>(*this)) {
    for (int i = 0; i < LogicUnoModes::DeckSize; ++i) {
        cards.push_back(std::make_unique<LogicUnoCard>(i));
        table->tableStorageCards.push_back(cards.back().get());
    }
    for (int i = 0; i < std::clamp(PlayersCount, 2, LogicUnoModes::MaximumPlayers); ++i)
        players.push_back(std::make_unique<LogicUnoPlayer>(*this, i));
    // Comes after the seats are made, because the first player is drawn from their number.
    GetTurn();
}

int UnoLogic::GetTurn() {
    if (turn == -1) turn = random.range(0, static_cast<int>(players.size()));
    return turn;
}

// A negative `newturn` asks for a step relative to the present seat. The old seat's cards are
// switched off before `turn` changes, since `turn` is what finds them.
int UnoLogic::SetTurn(int newturn, int nubmerPlus, int /*Zarib*/) {
    players[turn]->SetCardsActivities(false);
    if (newturn < 0) newturn = turn + nubmerPlus * table->TurnZarib;
    const int seats = static_cast<int>(players.size());
    // The remainder of a negative number is negative in C++, hence the second step: from seat 0 of
    // 4 against the direction, -1 becomes 3.
    turn = (newturn % seats + seats) % seats;
    players[turn]->StartTurn();
    return turn;
}

LogicUnoCard* UnoLogic::DrawCard() {
    auto& pile = table->tableStorageCards;
    if (pile.empty()) return nullptr;
    const auto card = pile.begin() + random.range(0, static_cast<int>(pile.size()));
    LogicUnoCard* drawn = *card;
    pile.erase(card);
    return drawn;
}

QList<int> UnoLogic::GiveStartCards(int nubmer) {
    QList<int> dealt;
    const auto note = [&](LogicUnoCard* card) {
        Ussedcards.push_back(card);
        dealt.append(card->index);
    };
    // Should the pile run out, the later seats get fewer cards and the result is shorter.
    for (const auto& player : players)
        for (int i = 0; i < nubmer; ++i)
            if (LogicUnoCard* card = DrawCard()) {
                player->AddCard(card);
                note(card);
            }

    std::vector<LogicUnoCard*> numbers;
    std::ranges::copy_if(table->tableStorageCards, std::back_inserter(numbers),
                         [](const auto* card) { return card->ability == LogicUnoCard::CardAbility::none; });
    if (!numbers.empty()) {
        LogicUnoCard* start = numbers[random.range(0, static_cast<int>(numbers.size()))];
        start->CardActive(true);
        table->SendCardOnTable(start->index, false);
        note(start);
    }
    // Names the present seat outright, so nobody is skipped; the call is there to start that
    // seat's turn.
    SetTurn(turn, 1);
    return dealt;
}

static QList<int> IndexesOf(const LogicUnoPlayer& player) {
    QList<int> indexes;
    for (const auto* card : player.cards)
        indexes.append(card->index);
    return indexes;
}

QList<QList<int>> UnoLogic::GetPlayersCard() const {
    QList<QList<int>> hands;
    for (const auto& player : players)
        hands.append(IndexesOf(*player));
    return hands;
}

QList<QList<int>> UnoLogic::GetTurnPlayerCards() const { return {IndexesOf(*players[turn])}; }

QList<int> UnoLogic::PlayersWinSortting() const {
    QList<int> seats;
    for (const auto& player : players)
        seats.append(player->index);
    // Stable, so equal hands stay in seat order: hands of 3, 1 and 3 cards give seats 1, 0, 2.
    std::ranges::stable_sort(seats, {}, [this](int seat) { return players[seat]->cards.size(); });
    return seats;
}

} // namespace gamelogic
