#include "Games/Kit/Cards/CardDeck.h"

#include "Games/Kit/Cards/CardHand.h"

GameCard* CardDeck::make(const QString& face) {
    const host::SceneObject* made = m_card ? host::SceneObject::instantiate(*m_card, object()) : nullptr;
    GameCard* card = made ? made->component<GameCard>() : nullptr;
    if (!card) return nullptr;
    card->face = face;
    Store(*card);
    return card;
}

std::vector<CardDeck::Joker> CardDeck::CreateJokers() {
    std::vector<Joker> jokers;
    for (const auto& [colour, value] :
         {std::pair(QStringLiteral("Black"), 15), {QStringLiteral("Red"), 25}}) {
        GameCard* card = make(QStringLiteral("cards/joker-") + colour.toLower());
        if (!card) return {};
        card->object()->setObjectName(QStringLiteral("%1 Joker %2").arg(colour).arg(value));
        jokers.push_back({card, value});
    }
    return jokers;
}

QString CardDeck::frenchFace(int number) {
    static constexpr const char* suits[] = {"hearts", "clubs", "diamonds", "spades"};
    return FaceOf(suits[number / 13], number % 13 + 2);
}

QString CardDeck::frenchName(int number) {
    static constexpr const char* suits[] = {"Del", "Gish", "Khesht", "Pik"};
    return QStringLiteral("%1 %2").arg(QLatin1String(suits[number / 13])).arg(number % 13 + 2);
}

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
