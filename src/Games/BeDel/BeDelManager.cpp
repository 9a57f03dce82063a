/*
 * Runs the BeDel table from round to round on top of the rules model. OpenRound lays out the hands
 * and either opens the passing of cards or has the opening card played. Each played card brings
 * its result to UpdateData, which gives the turn to the next seat or takes the trick. AfterTrick
 * then goes on with the round, opens a new one or ends the game.
 */
#include "Games/BeDel/BeDelManager.h"

#include "Games/BeDel/BedelPlayer.h"
#include "Games/BeDel/BedelRotationPlayersCard.h"
#include "Games/BeDel/BedelTable.h"
#include "Logging/VelkLog.h"

using gamelogic::BedelLogic;
using gamelogic::LogicBedelTable;

static constexpr double DealTime = 0.8; // until the cards lie in the hand and can be seen

host::Ref<BeDelManager> BeDelManager::_head;

void BeDelManager::onCreated() {
    // Only one table may be the head, which the cards, seats and bots reach through _head.
    if (BeDelManager* older = _head; older && older != this) older->remove();
    _head = this;
    if (!take(table, rotationcard)) return giveUp();
    if (!setUp<BedelCard>() || isOnline()) return;
    server = std::make_unique<BedelLogic>(MaxScore, random);
    // Each bot needs its seat before ResetBots, which asks the seat whether it is the user's own.
    for (TrickSeat* seat : seats)
        bots[size_t(seat->index)].player = static_cast<BedelPlayer*>(seat);
    ResetBots(true);
}

BedelPlayer& BeDelManager::Player(int seat) const { return static_cast<BedelPlayer&>(*seats[size_t(seat)]); }

void BeDelManager::ResetBots(bool activity) {
    for (BedelBot& bot : bots)
        bot.Power = activity && !bot.player->isOwn();
}

// Rounds

void BeDelManager::OpenRound() {
    if (!server) return;
    SetPlayersCard();
    if (server->IsPassing())
        rotationcard->Open();
    else
        StartwithGhishNiz();
}

void BeDelManager::SetPlayersCard() {
    for (TrickSeat* seat : seats)
        seat->Take(CardsOf(server->Getlistindex(server->Players[size_t(seat->index)].Cards)));
}

// The wait lets the deal finish. The turn is begun with the opening card as the only legal one, so
// the click passes the same check as any other card, whether a bot or the user holds it.
void BeDelManager::StartwithGhishNiz() {
    startRoutine([this]() -> host::Routine {
        co_await host::seconds(DealTime);
        BedelPlayer& starter = Player(server->Turn);
        starter.BeginTurn({BedelLogic::OpeningCard});
        static_cast<BedelCard*>(deck[BedelLogic::OpeningCard])->OnClick();
    });
}

// Turns and tricks

void BeDelManager::MovePlayerNext() {
    StopOthers(server->Turn);
    Player(server->Turn).move();
}

// The result is Refused, GoesOn or the seat that won the trick. Scores and the next turn wait
// until the trick has been taken off the table, as they run in its callback.
void BeDelManager::UpdateData(int result) {
    if (result == LogicBedelTable::Refused)
        VelkLog::Error(QStringLiteral("Error ! : %1 UpdateData").arg(result));
    else if (result == LogicBedelTable::GoesOn)
        MovePlayerNext();
    else
        TakeTrick(result, [this, result] {
            VelkLog::Log(QStringLiteral("Winner : %1 UpdateData").arg(result));
            AfterTrick();
        });
}

void BeDelManager::AfterTrick() {
    table->UpdateScore();
    if (server->FinishGame) {
        // A bot that is still waiting to play looks at its power again and then does nothing.
        ResetBots(false);
        return table->ShowVictory();
    }
    // Cards left in this list mean that the round is still going on, and the trick's winner, now
    // on turn in the model, leads.
    if (!server->UselessCards.empty()) return MovePlayerNext();
    RestartCards(); // the rules model has dealt anew
    OpenRound();
}
