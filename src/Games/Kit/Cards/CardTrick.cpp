#include "Games/Kit/Cards/CardTrick.h"

#include "Games/Kit/Cards/CardHand.h"

#include <algorithm>

bool CardTrick::Holds(const GameCard* card) const {
    return std::ranges::find(m_cards, card) != m_cards.end();
}

CardPose CardTrick::take(GameCard* card, int seat, double angle) {
    if (card->hand) card->hand->Remove(card);
    if (!Holds(card)) m_cards.push_back(card);
    card->set(card->faceUp, true);
    m_seats[card] = seat;
    card->object()->setActive(true);
    emit changed();
    return PoseOf(*card, seat, angle);
}

CardPose CardTrick::PoseOf(const GameCard& card, int seat, double angle) const {
    const auto height = std::ranges::find(m_cards, &card) - m_cards.begin();
    return {.middle = card.FromItem(object(), m_places.value(seat).toPointF()),
            .angle = angle,
            .size = object()->scale(),
            .height = int(object()->z()) + int(height) + 1};
}

void CardTrick::setPlaces(const QVariantList& places) {
    m_places = places;
    if (m_cards.empty()) return;
    m_settling.stop();
    m_settling = startRoutine([this]() -> host::Routine {
        co_await host::until([this] { return std::ranges::none_of(m_cards, &GameCard::IsFlying); });
        for (GameCard* card : m_cards)
            card->PlaceAt(PoseOf(*card, m_seats[card], card->object()->rotation()));
    });
}

void CardTrick::Play(GameCard* card, int seat, double angle, double seconds, host::Ease ease,
                     std::function<void()> onArrival) {
    card->FlyTo(take(card, seat, angle), seconds, std::move(ease), std::move(onArrival));
}

void CardTrick::Put(GameCard* card, int seat, double angle) { card->PlaceAt(take(card, seat, angle)); }

void CardTrick::Gather(const QQuickItem* item, QPointF point, double seconds,
                       std::function<void()> onArrival) {
    const std::vector<GameCard*> cards = m_cards;
    for (GameCard* card : cards) {
        const bool isLast = card == cards.back();
        card->FlyTo({.middle = card->FromItem(item, point), .size = 0.4 * object()->scale()}, seconds,
                    host::Ease::OutQuad, isLast ? [this, onArrival] {
                        Clear();
                        if (onArrival) onArrival();
                    } : std::function<void()>());
    }
    if (cards.empty() && onArrival) onArrival();
}

void CardTrick::Remove(GameCard* card) {
    if (!std::erase(m_cards, card)) return;
    host::tween::kill(card->object());
    emit changed();
}

void CardTrick::Clear() {
    for (GameCard* card : std::exchange(m_cards, {})) {
        host::tween::kill(card->object()); // or its arrival would still be told
        card->object()->setActive(false);
    }
    emit changed();
}
