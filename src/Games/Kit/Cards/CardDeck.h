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
            T* card = qobject_cast<T*>(make(faces(number)));
            if (!card) return {};
            card->number = number;
            cards.push_back(card);
        }
        return cards;
    }
    //! The French deck: hearts, clubs, diamonds and spades, each from the two to the ace. Its objects have
    //! names, for the log.
    template <class T>
    std::vector<T*> CreateCards() {
        const std::vector<T*> cards = Create<T>(52, &frenchFace);
        for (T* card : cards)
            card->object()->setObjectName(frenchName(card->number));
        return cards;
    }
    struct Joker {
        GameCard* card; //!< it has no number
        int value;
    };
    //! The black one and the red one.
    std::vector<Joker> CreateJokers();
    //! Back onto the deck, face down and out of sight.
    void Store(GameCard& card) const;

    //! The picture of a card of the French deck: `suit` is spades, hearts, clubs or diamonds, `rank` 2 to 14.
    static QString FaceOf(const char* suit, int rank);

    QPointF place;
    double size = 1;

private:
    GameCard* make(const QString& face);
    static QString frenchFace(int number);
    static QString frenchName(int number);

    QQmlComponent* m_card = nullptr;
};
