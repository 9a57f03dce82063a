#include "Games/Kit/Tricks/TrickTable.h"

#include "Games/Kit/BotSeats.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Kit/Table.h"
#include "Games/Kit/Tricks/TrickSeat.h"

#include <algorithm>

static constexpr int Seats = 4;
static constexpr double TrickRest = 0.8;

bool TrickTable::findParts() {
    // The lobby leaves it to some games to find their players
    if (const auto room = Table::room(); room && Table::seated(*room).empty()) Table::seatBots(*room, Seats);
    if (!takeSeats(Seats, Seats)) return false;

    seats = takeAll<TrickSeat>(&TrickSeat::index);
    for (TrickSeat* seat : seats)
        seat->hand = seat->object()->componentInChildren<CardHand>(true);
    const bool isWhole = take(trick, m_creator) && seats.size() == Seats &&
                         std::ranges::count(seats, nullptr, &TrickSeat::hand) == 0;
    if (!isWhole) giveUp();
    return isWhole;
}

bool TrickTable::finishSetUp() {
    if (deck.empty()) {
        giveUp(QStringLiteral("the scene has no cards"));
        return false;
    }
    m_cardSound = TableSounds::clip(QStringLiteral("games/Card"));
    m_liftSound = TableSounds::clip(QStringLiteral("games/CardLift"));
    m_trickSound = TableSounds::clip(QStringLiteral("games/Trick"));
    PlayMusic(TableSounds::clip(QStringLiteral("music/Gameplay")));

    TrickSeat* own = seats.front();
    own->hand->own = true;
    own->hand->layout.partsAfterLast = false;
    own->hand->layout.mayPart = [](int playable, int held) { return playable < held; };
    own->hand->mayDrag = [own](const GameCard* card) { return own->MayPlay(card); };
    connect(own->hand, &CardHand::tapped, this, [this](GameCard* card) { OnClick(*card); });
    connect(own->hand, &CardHand::dropped, this, [this](GameCard* card) { OnClick(*card); });
    connect(own->hand, &CardHand::pickedUp, this, [this] { PlaySound(m_liftSound); });
    return true;
}

void TrickTable::CreateJokers() {
    for (const CardDeck::Joker& joker : m_creator->CreateJokers())
        deck.push_back(joker.card);
}

std::vector<GameCard*> TrickTable::CardsOf(const std::vector<int>& numbers) const {
    std::vector<GameCard*> cards;
    for (const int number : numbers)
        cards.push_back(deck[size_t(number)]);
    return cards;
}

void TrickTable::PutOnTable(GameCard& card, TrickSeat& seat) {
    constexpr double turns[] = {0, 6, 2, -6};
    trick->Play(&card, seat.index, turns[seat.index], 0.3);
    PlaySound(m_cardSound);
    seat.ResetCardsActivity();
}

void TrickTable::TakeTrick(int winner, std::function<void()> taken) {
    startRoutine(takeTrick(winner, std::move(taken)));
}

host::Routine TrickTable::takeTrick(int winner, std::function<void()> taken) {
    co_await host::seconds(TrickRest);
    PlaySound(m_trickSound);
    const host::SceneObject* seat = seats[size_t(winner)]->object();
    trick->Gather(seat, {seat->width() / 2, seat->height() / 2}, 0.3, std::move(taken));
}

void TrickTable::RestartCards() {
    trick->Clear();
    for (GameCard* card : deck)
        m_creator->Store(*card);
}

void TrickTable::StopOthers(int turn) {
    for (TrickSeat* seat : seats)
        if (seat->index != turn) seat->ResetCardsActivity();
}
