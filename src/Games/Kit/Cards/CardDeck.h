#pragma once

#include "Games/Kit/Cards/GameCard.h"

#include <QQmlComponent>

//! Makes a table's cards, once. They lie in its object, which is the layer of all cards, and wait there
//! unseen until somebody gets them.
class CardDeck : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! A `TableCard` with the game's own card in it.
    Q_PROPERTY(QQmlComponent* card MEMBER m_card)
    //! Where the deck lies, in the layer, and the size of its cards there.
    Q_PROPERTY(QPointF place MEMBER place)
    Q_PROPERTY(double size MEMBER size)

public:
    using TableWidget::TableWidget;

    //! `count` cards, numbered from 0; `faces` gives the picture of each.
    template <class T>
    std::vector<T*> Create(int count, const std::function<QString(int)>& faces) {
        std::vector<T*> cards;
        for (int number = 0; number < count; ++number) {
            const host::SceneObject* made =
                m_card ? host::SceneObject::instantiate(*m_card, object()) : nullptr;
            T* card = made ? made->component<T>() : nullptr;
            if (!card) return {};
            card->number = number;
            card->face = faces(number);
            Store(*card);
            cards.push_back(card);
        }
        return cards;
    }
    //! Back onto the deck, face down and out of sight.
    void Store(GameCard& card) const;

    //! The picture of a card of the French deck: `suit` is spades, hearts, clubs or diamonds, `rank` 2 to 14.
    static QString FaceOf(const char* suit, int rank);

    QPointF place;
    double size = 1;

private:
    QQmlComponent* m_card = nullptr;
};
