#pragma once

#include "Games/Kit/Cards/GameCard.h"
#include "Host/Frame/Routine.h"

#include <map>

//! The cards in the middle of the table: each lies before the seat that played it, until the winner gets them
//! all.
class CardTrick : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Where the cards of each seat lie, in the coordinates of its object.
    //! When they move, the cards that rest there go with them.
    Q_PROPERTY(QVariantList places READ places WRITE setPlaces)
    Q_PROPERTY(int count READ count NOTIFY changed)

public:
    using TableWidget::TableWidget;

    const std::vector<GameCard*>& cards() const { return m_cards; }
    int count() const { return int(m_cards.size()); }
    bool Holds(const GameCard* card) const;
    //! How a card lies before a seat.
    CardPose PoseOf(const GameCard& card, int seat, double angle) const;
    GameCard* Top() const { return m_cards.empty() ? nullptr : m_cards.back(); }

    //! Takes a card out of its hand and lets it fly before a seat, turned by some degrees.
    void Play(GameCard* card, int seat, double angle, double seconds = 0.5,
              host::Ease ease = host::Ease::OutCubic, std::function<void()> onArrival = {});
    //! The same without a flight.
    void Put(GameCard* card, int seat, double angle);
    //! All cards fly to a point of an item, and are hidden. `onArrival` follows when the last has arrived.
    void Gather(const QQuickItem* item, QPointF point, double seconds = 0.2,
                std::function<void()> onArrival = {});
    //! Takes all cards off the table at once.
    void Clear();
    void Remove(GameCard* card);

private:
    const QVariantList& places() const { return m_places; }
    void setPlaces(const QVariantList& places);
    CardPose take(GameCard* card, int seat, double angle);

    QVariantList m_places;
    std::vector<GameCard*> m_cards;
    std::map<const GameCard*, int> m_seats; //!< of those that have lain here
    host::RoutineHandle m_settling;
};
