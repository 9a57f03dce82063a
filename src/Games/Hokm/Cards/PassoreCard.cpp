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

using hokm::table;

void PassoreCard::OnClick() {
    if (!Myplayer || Myplayer->isused || !isactive) return;
    const bool isSecondTap = table().table->cardplace && table().table->SelectedCard() == this;
    if (isSecondTap || (!table().isOnline() && Myplayer->index != 0))
        Play();
    else if (isBroadCast)
        Move();
    else
        ReadytoMove(true);
}

void PassoreCard::Play() {
    if (table().isOnline()) {
        table().network->PostCardToServer(*this);
        return;
    }
    Move();
    table().startRoutine(Wait(1));
}

host::Routine PassoreCard::Wait(double time) {
    co_await host::seconds(time);
    table().PutCardOnTable(*this);
}

void PassoreCard::ReadytoMove(bool active) {
    HokmeTable& table = *hokm::table().table;
    table.set(table.cardplace, active);
    if (!active) return;
    hokm::table().PlaySound(hokm::table().PutUpCard);
    Myplayer->hand->Lift(this);
}

void PassoreCard::Move(bool SitAndWork) {
    if (SitAndWork) {
        VelkLog::Log(QStringLiteral(" MoveCompleted And Sit Card%1").arg(object()->objectName()));
        if (std::ranges::find(table().UselessCard, this) == table().UselessCard.end())
            table().UselessCard.push_back(this);
        table().gamestatusdebugger.FixGameStatus();
        return;
    }
    if (!Myplayer) return;
    VelkLog::Log(QStringLiteral("!Card %1 Move To Table").arg(object()->objectName()));
    CardHand& hand = *Myplayer->hand;
    if (hand.dragged() != this) hand.TakeBack();
    HokmeTable& table = *hokm::table().table;
    table.trick->Play(this, Myplayer->place, Utility::RandomNumber(-15, 15), 0.5, host::Ease::OutCubic,
                      [this] { Move(true); });
    cardmedia();
    Myplayer->ResetCardsActivity();
    table.set(table.cardplace, false);
}

void PassoreCard::cardmedia() {
    constexpr int FirstTrump = 100;
    const auto& played = table().table->trick->cards();
    const auto isLower = [this](GameCard* each) { return static_cast<PassoreCard*>(each)->Score <= Score; };
    const bool cuts = Score >= FirstTrump && !played.empty() &&
                      static_cast<PassoreCard*>(played.front())->mode != mode &&
                      std::ranges::all_of(played, isLower);
    table().PlaySound(cuts ? table().Hokm_Boridan : table().PutCardOnTheTable);
}
