/*
 * Makes the cards, moves the bar and tells the server when this side is ready. load takes the bar
 * up by 80 of 100 before it reports; EndLoading adds the last 20, then shows the game, starts the
 * turn panel and hides this one. Without cards it gives up and reports nothing.
 */
#include "Games/Shelem/Panels/ShelemUILoading.h"

#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Shelem/Panels/ShelemUISetTurn.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

using gamelogic::ShelemCard;

using shelem::manager;

static QString faceOf(const ShelemCard& card) {
    // Indexed by the card's type, so the names must keep the order of CardType.
    static constexpr const char* suits[] = {"hearts", "clubs", "diamonds", "spades"};
    if (card.basicRank == ShelemCard::Rank::BlackJoker) return QStringLiteral("cards/joker-black");
    if (card.basicRank == ShelemCard::Rank::RedJoker) return QStringLiteral("cards/joker-red");
    return CardDeck::FaceOf(suits[int(card.type)], int(card.basicRank));
}

bool ShelemUILoading::LoadCards() {
    const std::vector<ShelemCard> deck = ShelemCard::CreateDeck();
    manager().cards = manager().creator->Create<ShelemUICard>(
        ShelemCard::Count, [&](int number) { return faceOf(deck[size_t(number)]); });
    // A card's number is its index in the deck, so face, type and rank come from the same entry.
    for (ShelemUICard* card : manager().cards) {
        card->type = deck[size_t(card->number)].type;
        card->basicRank = int(deck[size_t(card->number)].basicRank);
    }
    return !manager().cards.empty();
}

host::Tween ShelemUILoading::rise(double by, double seconds) {
    // The end is fixed at the call: started at 80, a rise of 20 ends at 100.
    return host::tween::value(this, m_value, m_value + by, seconds,
                              [this](double value) { set(m_value, value); });
}

host::Routine ShelemUILoading::load() {
    if (!LoadCards()) {
        manager().giveUp(QStringLiteral("there are no cards"));
        co_return;
    }
    co_await rise(80, 3);
    manager().network->PostToServer_ReadyForGame();
}

void ShelemUILoading::EndLoading(int turn) {
    rise(20, 1).onComplete([this, turn] {
        manager().ShowGame();
        manager().setTurnPanel->StartRotation(turn);
        object()->setActive(false);
    });
}
