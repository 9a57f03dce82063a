/*
 * Runs one seat through its turns and keeps its hand. move() opens a turn: it starts the clock
 * online and the glow, marks the playable cards, turns those marks into veils and, offline, wakes
 * the bot of any seat but the lower one. ResetCardsActivity() undoes this when the turn is over.
 * The flag isactive on each card carries the result from checkMove() to blockUselesCards(), so
 * these two run in that order. Take() and CheckCardsOnHand() change which cards the hand holds.
 */
#include "Games/Hokm/HokmePlayer.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/Cards/PassoreCard.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Hokm/Hokme_Bot.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Host/Motion/Tween.h"

#include <algorithm>

using CardMode = PassoreCard::CardMode;

using hokm::manager;

std::vector<PassoreCard*> HokmePlayer::Cards() const {
    std::vector<PassoreCard*> cards;
    for (GameCard* card : hand->cards())
        cards.push_back(static_cast<PassoreCard*>(card));
    return cards;
}

// Someone who watches also has a seat at place 0, but it isn't theirs, so its cards are treated
// like those of the others.
bool HokmePlayer::isOwn() const { return place == 0 && !manager().isViewer(); }

// Turns

void HokmePlayer::move() {
    // Until the trump is known no turn opens: no clock, no glow, no playable card.
    if (!manager().IsHokmKnown()) return;
    if (manager().isOnline()) StartTimer(manager().network->StartTime, manager().network->TimeToPlay);
    GlowActivity(true);
    isused = false;
    checkMove();
    blockUselesCards();
    if (isOwn()) hand->Part(true);
    if (!manager().isOnline() && place != 0) manager().bots[size_t(place)].Playe();
}

void HokmePlayer::ResetCardsActivity() {
    m_clock.stop();
    GlowActivity(false);
    isused = true;
    for (PassoreCard* card : Cards()) {
        card->isactive = false;
        if (isOwn()) card->set(card->veiled, true);
    }
    hand->Lift(nullptr);
    hand->Part(false);
}

// Offline the flags are copied from the rules model. Online they are worked out here: with a led
// suit and at least one card of it in the hand, only that suit may be played; otherwise every card
// may. If Pik is led and the hand has two Pik among six cards, two stay active.
void HokmePlayer::checkMove() {
    const auto cards = Cards();
    if (!manager().isOnline()) {
        for (PassoreCard* card : cards)
            card->isactive = manager().server->Cards[size_t(card->number)].IsActive;
        return;
    }
    // The suit may still be that of the trick before
    const CardMode led = manager().table->trick->count() > 0 ? manager().table->TableMode : CardMode::none;
    const bool mustFollow =
        led != CardMode::none && std::ranges::find(cards, led, &PassoreCard::mode) != cards.end();
    for (PassoreCard* card : cards)
        card->isactive = !mustFollow || card->mode == led;
}

void HokmePlayer::blockUselesCards() {
    for (PassoreCard* card : Cards())
        if (isOwn())
            card->set(card->veiled, !card->isactive);
        else if (manager().isOnline())
            card->isactive = false; // nobody touches the cards of others
}

void HokmePlayer::UnBlocked() {
    for (PassoreCard* card : Cards())
        card->set(card->veiled, false);
}

void HokmePlayer::StartTimer(DateTime begin, int milliseconds) {
    m_clock.start(begin, milliseconds);
    emit changed();
}

void HokmePlayer::onFixedStep() {
    if (m_clock.tick()) emit changed();
}

// Cards

void HokmePlayer::SortingCardOnHandsPoints(bool PlayCardsSounds, double seconds) {
    if (place != 0) return;
    // Without a trump the order is that of Pik
    const int trump = std::max(0, int(manager().HokmeMode));
    hand->Sort([trump](const GameCard* a, const GameCard* b) {
        // Pairs compare the suit's place first, so Score decides only between cards of one suit.
        const auto rank = [trump](const GameCard* card) {
            const auto* own = static_cast<const PassoreCard*>(card);
            return std::pair(suitPlace(int(own->mode), trump), own->Score);
        };
        return rank(a) < rank(b);
    });
    hand->Arrange(seconds, host::Ease::Flash);
    // Once for all of them: they move at the same time
    if (PlayCardsSounds && hand->count() > 0) manager().PlaySound(manager().PutCardOnTheTable);
}

void HokmePlayer::Take(const QList<int>& cards) {
    for (const int index : cards) {
        PassoreCard* card = manager().PassoreCards[size_t(index)];
        card->Myplayer = this;
        if (!hand->Holds(card)) hand->Add(card);
    }
}

// Cards() returns a copy, so taking cards out of the hand doesn't disturb the loop. Strangers
// leave first, then Take() adds what is missing.
void HokmePlayer::CheckCardsOnHand(const QList<int>& cards_listindex) {
    for (PassoreCard* card : Cards())
        if (!cards_listindex.contains(card->number)) hand->Remove(card);
    Take(cards_listindex);
    for (PassoreCard* card : Cards())
        card->SetCardOnHand = true;
}

// What the seat shows

void HokmePlayer::GlowActivity(bool enabled) {
    set(Glow, enabled);
    // Glow switches at once, while the light follows over 0.83 seconds through the property of
    // that name.
    host::tween::property(this, "light", enabled ? 1. : 0., 0.83);
}

void HokmePlayer::SetHokmeIcon(int number, bool activity) {
    if (number < 0 || number > 5) return;
    manager().PlaySound(manager().Hokm_Show_Hokm);
    set(HokmeIcon, activity ? number : -1);
}
