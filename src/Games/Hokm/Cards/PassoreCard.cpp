/*
 * Takes a Hokm card from a tap to its place on the table. A first tap lifts it and a second plays
 * it; online that only posts it, and the flight follows once isBroadCast is set and the card is
 * clicked again. Offline it flies at once and reaches the rules through PutCardOnTable after a
 * wait. Move runs twice for each card: once to start the flight, once on landing.
 */
#include "Games/Hokm/Cards/PassoreCard.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using hokm::manager;

void PassoreCard::OnClick() {
    if (!Myplayer || Myplayer->isused || !isactive) return;
    const bool isSecondTap = manager().table->cardplace && manager().table->SelectedCard() == this;
    // Offline the other seats have no second tap: their first click plays.
    if (isSecondTap || (!manager().isOnline() && Myplayer->index != 0))
        Play();
    else if (isBroadCast)
        Move();
    else
        ReadytoMove(true);
}

void PassoreCard::Play() {
    if (manager().isOnline()) {
        manager().network->PostCardToServer(*this);
        return;
    }
    Move();
    // The flight takes half a second, so with a full second the card has landed before the rules
    // go on.
    manager().startRoutine(Wait(1));
}

host::Routine PassoreCard::Wait(double time) {
    co_await host::seconds(time);
    manager().PutCardOnTable(*this);
}

void PassoreCard::ReadytoMove(bool active) {
    HokmeTable& table = *manager().table;
    table.set(table.cardplace, active);
    if (!active) return;
    manager().PlaySound(manager().PutUpCard);
    Myplayer->hand->Lift(this);
}

void PassoreCard::Move(bool SitAndWork) {
    if (SitAndWork) {
        VelkLog::Log(QStringLiteral(" MoveCompleted And Sit Card%1").arg(object()->objectName()));
        // Landing may be reported for a card that is already listed, and it must be in the list
        // only once.
        if (std::ranges::find(manager().UselessCard, this) == manager().UselessCard.end())
            manager().UselessCard.push_back(this);
        manager().gamestatusdebugger.FixGameStatus();
        return;
    }
    if (!Myplayer) return;
    VelkLog::Log(QStringLiteral("!Card %1 Move To Table").arg(object()->objectName()));
    CardHand& hand = *Myplayer->hand;
    // A card that the user is dragging flies from where it is; otherwise a lifted card goes back
    // into the hand first.
    if (hand.dragged() != this) hand.TakeBack();
    HokmeTable& table = *manager().table;
    table.trick->Play(this, Myplayer->place, Utility::RandomNumber(-15, 15), 0.5, host::Ease::OutCubic,
                      [this] { Move(true); });
    cardmedia();
    Myplayer->ResetCardsActivity();
    table.set(table.cardplace, false);
}

// A cut needs a trump on a trick led in another suit, with nothing stronger on it. A score of 105
// over a plain lead of 12 sounds as a cut; with a trump of 110 already there it does not. Equal
// scores pass, so the card does not fail against itself if it is among those played.
void PassoreCard::cardmedia() {
    constexpr int FirstTrump = 100;
    const auto& played = manager().table->trick->cards();
    const auto isLower = [this](GameCard* each) { return static_cast<PassoreCard*>(each)->Score <= Score; };
    const bool cuts = Score >= FirstTrump && !played.empty() &&
                      static_cast<PassoreCard*>(played.front())->mode != mode &&
                      std::ranges::all_of(played, isLower);
    manager().PlaySound(cuts ? manager().Hokm_Boridan : manager().PutCardOnTheTable);
}
