#include "Games/Kit/Tricks/TrickSeat.h"

#include "Games/Kit/Cards/CardHand.h"

#include <algorithm>
#include <cmath>

static constexpr double TimePerStep = 0.003; // a turn has 6.7 seconds

// Turns

void TrickSeat::BeginTurn(const std::vector<int>& playable) {
    m_playable = playable;
    isused = false;
    ResetTime();
    emit turnChanged();
    if (!isOwn()) return;
    for (GameCard* card : hand->cards())
        card->set(card->veiled, !MayPlay(card));
    hand->Part(true);
}

void TrickSeat::ResetCardsActivity() {
    m_playable.clear();
    isused = true;
    emit turnChanged();
    if (!isOwn()) return;
    hand->TakeBack();
    for (GameCard* card : hand->cards())
        card->set(card->veiled, false);
    hand->Part(false);
}

bool TrickSeat::MayPlay(const GameCard* card) const {
    return !isused && hand->Holds(card) && std::ranges::count(m_playable, card->number) > 0;
}

void TrickSeat::onFixedStep() {
    if (isused) return;
    const double before = turn();
    m_time -= TimePerStep;
    if (m_time <= 0) {
        ResetTime();
        emit timeUp();
    }
    if (turn() != before) emit turnChanged();
}

double TrickSeat::turn() const {
    constexpr double shownStep = 10 * TimePerStep; // a fifth of a second
    return isused ? -1 : std::min(1., std::ceil(m_time / shownStep) * shownStep);
}

// Cards

void TrickSeat::Take(const std::vector<GameCard*>& cards) {
    std::vector<GameCard*> fresh;
    for (GameCard* card : cards)
        if (!hand->Holds(card)) fresh.push_back(card);
    for (GameCard* card : fresh)
        hand->Add(card);
    SortingCards();
    for (GameCard* card : fresh) {
        if (isOwn())
            hand->Send(card, 0.5, host::Ease::OutCubic);
        else
            hide(card);
    }
}

void TrickSeat::hide(GameCard* card) {
    if (!card->object()->activeSelf()) return card->PlaceAt(hand->PoseOf(card));
    hand->Send(card, 0.5, host::Ease::OutCubic, [card] { card->object()->setActive(false); });
}

void TrickSeat::SortingCards() {
    hand->Sort([](const GameCard* a, const GameCard* b) {
        // The deck has hearts, clubs, diamonds and spades, each from the two to the ace
        constexpr int order[] = {1, 2, 3, 0};
        const auto rank = [&](const GameCard* card) {
            return std::pair(order[card->number / 13], -card->number);
        };
        return rank(a) < rank(b);
    });
    if (isOwn()) hand->Arrange();
}
