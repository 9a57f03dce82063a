/*
 * Keeps the cards of one seat, finds out which can be played in its turn and, offline, plays for
 * the bots. StartTurn begins a turn by filling accessCards, then parts the user's row or starts
 * the bot's routine; at the end it empties them again. Cards come in through Own and leave through
 * RemoveCard, which keep the list, the owner and the row in step. A seat without a hand lets its
 * cards fly to one point and hides them there.
 */
#include "Games/Uno/uno_player.h"

#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>

using uno::manager;

bool uno_player::isOwn() const { return place == 0 && !manager().isViewer(); }

void uno_player::onCreated() {
    if (!hand) return;
    hand->own = isOwn();
    hand->layout.partsAfterLast = false;
    hand->layout.mayPart = [](int playable, int held) {
        // The row parts only if it is long and not all of it is playable: of 8 cards, 3 playable
        // ones are enough and 2 are not; of 9, 2 are enough.
        return playable < held && (held >= 9 || (held == 8 && playable >= 3));
    };
    hand->mayDrag = [this](GameCard* card) {
        // The cast relies on the hand holding only uno_card objects, as Own and TakeBack fill it.
        // While a movement is shown no card can be dragged.
        return static_cast<uno_card*>(card)->active && isOwn() && !manager().isBusy();
    };
    connect(hand, &CardHand::dropped, this,
            [](GameCard* card) { static_cast<uno_card*>(card)->MoveCard(true); });
    // Who taps a card, as at other tables, learns how it is played here
    connect(hand, &CardHand::takenBack, this, [] {
        PopupManager* popups = PopupManager::Instance();
        // While a toast is still up, further taps add no other.
        if (popups && !popups->HasActiveToast())
            popups->ShowInfoToast(QStringLiteral("برای بازی، برگ را روی میز رها کن"));
    });
}

// Turns

void uno_player::StartTurn(bool mode) {
    if (mode) {
        // The bot's routine picks from accessCards, so they are filled before it starts.
        SetCardsActivity(true);
        set(Glow, true);
        if (isOwn())
            hand->Part(true);
        else if (!manager().isOnline())
            startRoutine(PickRandomCard());
        return;
    }
    if (isOwn()) { // a card may still be held, or wait for its colour
        manager().table->CloseColorPanel();
        hand->TakeBack();
    }
    set(Glow, false);
    SetCardsActivity(false);
    if (hand) hand->Part(false);
    if (cards.size() == 1) {
        manager().PlaySound(manager().SoundUno);
        SetEffect(QStringLiteral("uno"), host::Ease::OutBack);
    }
}

void uno_player::SetCardsActivity(bool active) {
    accessCards.clear();
    const uno_table& table = *manager().table;
    for (uno_card* card : cards) {
        const bool isPlayable = active && Modes::Follows(card->color(), card->value(), table.tableColor,
                                                         table.tableValue, table.tableTakeCardValue);
        card->CardActive(isPlayable);
        if (isPlayable) accessCards.push_back(card);
    }
    // With nothing to play, the table's take card animation goes on for the user; a bot draws by
    // itself in PickRandomCard.
    if (active && accessCards.empty() && isOwn()) manager().table->TakeCardAmimationActivity(true);
}

// StartTurn starts this only offline, and it needs the rules model, which exists only there.
host::Routine uno_player::PickRandomCard() {
    // Asked again after the waits, since the turn may have passed or the game ended meanwhile.
    const auto mayAct = [this] { return manager().Turn == index && manager().FinishGame() == -1; };
    if (!mayAct()) co_return;
    co_await host::seconds(0.7);
    if (!mayAct()) co_return;
    if (accessCards.empty()) {
        manager().table->PlayerTakeCard(index);
        co_return;
    }
    // accessCards keeps the order of cards, so this is the playable card that the seat has held
    // longest, not a random one.
    uno_card* card = accessCards.front();
    card->MoveCard(true);
    // Only a wild card leaves a colour to choose; for other cards the bot is done.
    if (!card->isWild()) co_return;
    co_await host::seconds(0.7);
    // After a slow frame the card may still be on its way
    const auto isAskedOrOver = [mayAct] { return manager().server->table->ChangeColorPanel || !mayAct(); };
    co_await host::until(isAskedOrOver);
    if (!mayAct()) co_return;
    const int color = manager().server->table->ChangeTableColor(BotPickColor());
    // On -1 neither the shown colour nor the turn changes.
    if (color == -1) co_return;
    manager().table->ShowColor(color);
    manager().SetTurn();
}

uno_player::Modes::CardColor uno_player::BotPickColor() const {
    // The coloured card held longest decides, not the commonest colour. Only a hand without
    // coloured cards leaves it to chance.
    const auto coloured = std::ranges::find_if(
        cards, [](const uno_card* card) { return card->color() != Modes::CardColor::All; });
    return coloured != cards.end() ? (*coloured)->color()
                                   : Modes::CardColor(manager().random.range(0, int(Modes::CardColor::All)));
}

void uno_player::SetEffect(const QString& image, host::Ease ease) {
    // The earlier run has to stop first, or two runs would write the size at the same time.
    m_effectRun.kill();
    set(m_effect, image);
    const auto resize = [this](double from, double to, host::Ease curve) {
        host::Tween part =
            host::tween::value(this, from, to, 0.5, [this](double size) { set(m_effectSize, size); });
        part.ease(std::move(curve));
        return part;
    };
    host::Sequence show = host::tween::sequence(this);
    // It grows for 0.5 seconds, stays for 1 and shrinks for 0.5, so a picture lasts 2 seconds.
    show.append(resize(0, 1, std::move(ease))).pause(1).append(resize(1, 0, host::Ease::OutQuad));
    m_effectRun = show.start();
}

// Cards

CardPose uno_player::heldPose(const uno_card& card) const {
    return {.middle = card.FromItem(object(), CardsPlace), .size = 0.3};
}

void uno_player::hide(uno_card& card, double seconds) {
    card.FlyTo(heldPose(card), seconds, host::Ease::InOutCubic, [this, &card] {
        // The card may have changed hands during the flight; then it must stay visible.
        if (card.myPlayer == this) card.object()->setActive(false);
    });
}

void uno_player::Own(uno_card& card) {
    card.myPlayer = this;
    cards.push_back(&card);
    // A new card counts as unplayable until SetCardsActivity has compared it with the table.
    card.active = false;
    if (hand) hand->Add(&card);
    emit changed();
}

void uno_player::RemoveCard(uno_card* card) {
    // A card that is not this seat's changes nothing, and no signal goes out.
    if (!std::erase(cards, card)) return;
    // A card that has gone must not remain among those the bot picks from.
    std::erase(accessCards, card);
    card->myPlayer = nullptr;
    // Only a card that still lies in a row has to leave one.
    if (card->hand) LetGo(*card);
    emit changed();
}

void uno_player::LetGo(uno_card& card) {
    if (hand) {
        hand->Remove(&card);
        hand->Arrange();
    } else if (!card.object()->activeSelf()) {
        // A hidden card is put at the seat's point, so that its way to the table starts there; a
        // visible one stays where it is.
        card.PlaceAt(heldPose(card));
    }
}

void uno_player::TakeBack(uno_card& card) {
    if (!hand) return hide(card, 0.3);
    hand->Add(&card);
    // The cards become playable again only if the turn is still this seat's. This comes before
    // ShowHand, which applies each card's state.
    SetCardsActivity(manager().Turn == index);
    ShowHand();
}

// The list is taken by value because the routine goes on after the caller has returned, when a
// reference might no longer be valid.
host::Routine uno_player::Receive(std::vector<uno_card*> drawn) {
    if (hand) hand->Arrange();
    co_await host::seconds(0.1);
    for (uno_card* card : drawn) {
        manager().PlaySound(manager().SoundCard_0);
        card->object()->setActive(true);
        if (hand)
            hand->Send(card, 0.5, host::Ease::InOutBack);
        else
            hide(*card, 1);
        co_await host::seconds(0.05);
    }
    // Four cards wait 3 * 0.05 + 1 = 1.15 seconds here, and an empty list does not wait. At a seat
    // without a hand the routine ends while the last cards still fly.
    if (hand && !drawn.empty()) co_await host::seconds((double(drawn.size()) - 1) * 0.05 + 1);
}

void uno_player::ShowHand() {
    if (!hand) return;
    for (uno_card* card : cards) {
        card->CardActive(card->active);
        card->object()->setActive(true);
    }
    SortingCardOnHandsPoints();
}

// This needs a hand; ShowHand checks for one before it calls.
void uno_player::SortingCardOnHandsPoints() {
    hand->Sort([](const GameCard* a, const GameCard* b) {
        const auto rank = [](const GameCard* card) {
            // Two cards can share colour and value, so the number settles their order and the row
            // comes out the same each time.
            return std::tuple(Modes::ColorOf(card->number), Modes::ValueOf(card->number), card->number);
        };
        return rank(a) < rank(b);
    });
    hand->Arrange(0.3, host::Ease::Flash);
}

// The numbers come in order of arrival, not as the row shows them, so callers compare them
// regardless of order.
QList<int> uno_player::GetCardsIndex() const {
    QList<int> indexes;
    for (const uno_card* card : cards)
        indexes.append(card->number);
    return indexes;
}
