#include "Games/Kit/Cards/CardDeck.h"

#include "Games/Kit/Cards/CardHand.h"

void CardDeck::Store(GameCard& card) const {
    if (card.hand) card.hand->Remove(&card);
    card.faceUp = card.veiled = card.framed = false;
    emit card.changed();
    card.PlaceAt({.middle = place, .size = size});
    card.object()->setActive(false);
}

QString CardDeck::FaceOf(const char* suit, int rank) {
    static constexpr const char* courts[] = {"J", "Q", "K", "A"};
    const QString name = rank > 10 ? QString::fromLatin1(courts[rank - 11]) : QString::number(rank);
    return QStringLiteral("cards/%1-%2").arg(QLatin1String(suit), name);
}
