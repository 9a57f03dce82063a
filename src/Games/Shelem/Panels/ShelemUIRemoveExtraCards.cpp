/*
 * Lets the king choose which cards to lay aside. The extra cards come in as a face-down stack and
 * spread out face up; then cards go between here and the owner's hand until all places are filled
 * and their ids are sent. m_isOpening keeps cards from moving in or out during the intro.
 * RefreshCards replaces the user's arrangement with the server's.
 */
#include "Games/Shelem/Panels/ShelemUIRemoveExtraCards.h"

#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

using shelem::manager;

CardPose ShelemUIRemoveExtraCards::PoseOf(const GameCard* card) const {
    const auto place = std::ranges::find(cards(), card) - cards().begin();
    return {.middle = card->FromItem(object(), cardsPlaces.value(place).toPointF()),
            .size = cardSize,
            .height = int(place)};
}

CardPose ShelemUIRemoveExtraCards::stackAt(const GameCard* card, QPointF point, double size) const {
    // Only the point and size are shared; each card keeps the height of its own place, so the
    // stack stays in order.
    return {.middle = card->FromItem(object(), point), .size = size, .height = PoseOf(card).height};
}

void ShelemUIRemoveExtraCards::StartRemoveExtraCards(const std::vector<ShelemUICard*>& Cards) {
    object()->setActive(true);
    m_isOpening = true;
    for (ShelemUICard* card : Cards) {
        // Added before it is placed, since PoseOf takes the height from the card's place in
        // cards().
        Add(card);
        card->player = manager().Owner();
        card->position = ShelemUICard::Position::InKingsSixExtraCards;
        card->set(card->faceUp, false);
        card->object()->setActive(true);
        card->PlaceAt(stackAt(card, firstParentStartPosition, 1));
    }
    startRoutine(PlayIntro());
}

host::Routine ShelemUIRemoveExtraCards::PlayIntro() {
    const auto moveStack = [this](QPointF point, double size) {
        for (GameCard* card : cards())
            card->FlyTo(stackAt(card, point, size), 0.3, host::Ease::OutQuad);
        return host::seconds(0.3);
    };
    co_await host::seconds(0.5);
    co_await moveStack(firstCardsMovePosition, 1.1);
    co_await moveStack(firstParentStartPosition, 1);
    co_await host::seconds(0.01);
    const int count = int(cards().size());
    for (int i = 0; i < count; ++i) {
        GameCard* card = cards()[size_t(i)];
        card->set(card->faceUp, true);
        // With four cards the values are 0.45, 0.3, 0.15 and 0, so the first card gets the
        // longest.
        Send(card, (count - 1 - i) * 0.15, host::Ease::OutQuad);
    }
    m_isOpening = false;
}

void ShelemUIRemoveExtraCards::onFrame() {
    CardHand::onFrame();
    // Who taps on where the button has just appeared has not chosen yet
    set(doneButton, manager().IsOwnTurn() && count() == Places && !m_isOpening &&
                        std::ranges::none_of(cards(), &GameCard::IsFlying));
}

void ShelemUIRemoveExtraCards::AddCard(ShelemUICard* card) {
    // A full row takes no more; a card has to go back to the hand first.
    if (count() >= Places || m_isOpening) return;
    // Read before Add, so that the hand the card came from is the one arranged below.
    CardHand* hand = card->hand;
    Add(card);
    card->position = ShelemUICard::Position::InKingsSixExtraCards;
    Send(card, 0.3, host::Ease::Linear);
    hand->Arrange();
    manager().Await(card);
    manager().PlaySound(manager().playCardSound);
}

void ShelemUIRemoveExtraCards::RemoveCard(ShelemUICard* card) {
    if (m_isOpening) return;
    manager().Owner()->MoveCardToHand(card);
    Arrange(0.3, host::Ease::Linear);
}

void ShelemUIRemoveExtraCards::SendExtraToServer() {
    // doneButton is only renewed once a frame, so the turn is checked again at the tap.
    if (doneButton && manager().IsOwnTurn()) SendWhatLiesAside();
}

void ShelemUIRemoveExtraCards::SendWhatLiesAside() {
    QList<quint8> ids;
    for (const GameCard* card : cards())
        ids.append(quint8(card->number));
    // Empty places are filled with dealt cards that are not in the list yet, in the order they
    // were dealt. With two places empty, the first two such ids are added.
    for (const quint8 dealt : std::as_const(manager().network->extraCards))
        if (ids.size() < Places && !ids.contains(dealt)) ids.append(dealt);
    manager().network->PostToServer_RemoveExtraCards(manager().turn, ids);
}

bool ShelemUIRemoveExtraCards::RefreshCards(const std::vector<ShelemUICard*>& newCards) {
    if (!object()->activeSelf()) return false; // a bot is king
    // The intro may be stopped before it reaches its last line, so m_isOpening has to be cleared
    // here.
    stopAllRoutines();
    m_isOpening = false;
    // A copy, so that moving cards to the hand can't disturb the loop over them.
    const std::vector<GameCard*> before = cards();
    bool hasChanged = false;
    for (GameCard* card : before)
        if (std::ranges::find(newCards, card) == newCards.end()) {
            manager().Owner()->MoveCardToHand(static_cast<ShelemUICard*>(card));
            hasChanged = true;
        }
    for (ShelemUICard* card : newCards)
        if (!Holds(card)) {
            Add(card);
            card->position = ShelemUICard::Position::InKingsSixExtraCards;
            hasChanged = true;
        }
    // Only cards that came or went count as a change; the same cards in another order stay where
    // they are.
    if (!hasChanged) return false;
    // In the server's order
    Sort([&](const GameCard* a, const GameCard* b) {
        // By now the cards held are those in newCards, so each is found and their places there
        // give the order.
        return std::ranges::find(newCards, a) < std::ranges::find(newCards, b);
    });
    for (GameCard* card : cards())
        Send(card, 0.3, host::Ease::Linear);
    manager().Owner()->hand->Arrange();
    return true;
}

void ShelemUIRemoveExtraCards::Close() {
    set(doneButton, false);
    object()->setActive(false);
}

void ShelemUIRemoveExtraCards::ResetRound() {
    // Close alone would leave the cards of the last round in here.
    Clear();
    Close();
}
