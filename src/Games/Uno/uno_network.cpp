/*
 * Turns the user's moves into requests and the server's messages into changes on the table.
 * HandelData lets five message codes through, settles what is still being shown, stores the new
 * hands and the clock, and passes the action to the handler for its code. The handlers store the
 * turn and the card fields, which the manager and the reconnect helper read later, and then deal,
 * move cards, pass the turn or open the ranking.
 */
#include "Games/Uno/uno_network.h"

#include "Games/Kit/Table.h"
#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/Panels/uno_startturn.h"
#include "Games/Uno/Panels/uno_victory.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_player.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using Modes = gamelogic::LogicUnoModes;

using uno::manager;

// Requests

uno_network::Action uno_network::request() const {
    // Id is 0 if nobody is present on the chair at the lower end.
    const auto seated = manager().presentOn(manager().seatAt(0));
    return {.Id = seated ? seated->Id : 0,
            .RoomId = manager().room()->Id,
            .UserId = manager().ownPresent()->UserId};
}

void uno_network::post(TodoEnum code, const Action& action) const {
    send(code, StateEnum::Uno_InGameButDontNeedReciveData, action);
}

void uno_network::SendReadyToServer() {
    if (!manager().isViewer())
        sendReady(TodoEnum::Uno_ReadyFromClient, StateEnum::Uno_InGameButDontNeedReciveData);
}

void uno_network::SendMoveCard(int cardindex, int selectedtablecolor) {
    if (manager().isViewer()) return;
    // Turn is the seat named last by the server or the opening arrow. A move out of turn is logged
    // but not sent.
    if (Turn != manager().ownChair()) {
        VelkLog::Log(QStringLiteral("you Cant play couse your turn is %1 but turn is %2")
                         .arg(manager().ownChair())
                         .arg(Turn));
        return;
    }
    Action action = request();
    action.CardIndex = cardindex;
    // -1 stands for no chosen colour and leaves the field as request made it; 0 is a choice like
    // the others.
    if (selectedtablecolor != -1) action.SelectedTableColor = selectedtablecolor;
    post(TodoEnum::Uno_ClientPlayCard, action);
}

void uno_network::TakeCordOnTheTableRequest() {
    if (manager().isViewer() || Turn != manager().ownChair()) return;
    Action action = request();
    action.ChairNumber = quint8(manager().ownChair());
    post(TodoEnum::Uno_ActionTakeCardFromClient, action);
}

void uno_network::GetGameStateFromServer() { post(TodoEnum::Uno_ClientGetUpdateGame, request()); }

// News

//! The next message would move the wrong seat while the last one is still being shown.
bool uno_network::isBusy() const { return manager().isBusy(); }

void uno_network::HandelData(const ObjectForSend& message) {
    const TodoEnum code = message.code();
    // Other codes leave before anything is read, so they neither cut a movement short nor replace
    // the hands.
    if (code != TodoEnum::Uno_StartGameFromServer && code != TodoEnum::Uno_ServerPlayCard &&
        code != TodoEnum::Uno_ActionConfirmFromServer && code != TodoEnum::Uno_EndGameFromServer &&
        code != TodoEnum::Uno_ServerUpdateGameState)
        return;
    Action action;
    TurnObject turn;
    if (!read(message, action, turn)) return;
    // Settling comes before the new values are stored: a pending deal still has to read the hands
    // and the turn of its own message.
    manager().Settle();
    PlayersCard = action.PlayersCard;
    takeClock(turn);

    switch (code) {
    case TodoEnum::Uno_StartGameFromServer:
        return start(action);
    case TodoEnum::Uno_ServerPlayCard:
        return play(action);
    case TodoEnum::Uno_ActionConfirmFromServer:
        return draw(action);
    case TodoEnum::Uno_EndGameFromServer:
        return endGame(action, message);
    // After the check at the top only Uno_ServerUpdateGameState gets here.
    default:
        return updateGame(action);
    }
}

int uno_network::needSeat(const std::optional<int>& value, const char* name) const {
    // With four seats the range is 0 to 3.
    return needBetween(value, 0, manager().seatCount() - 1, name);
}

// Online the opening arrow does not close itself when it stops, so play, draw, endGame and
// updateGame hide it through this.
void uno_network::Check_TurnPanel() { manager().startturn->object()->setActive(false); }

void uno_network::start(const Action& action) {
    TableCard = needBetween(action.TableCard, 0, Modes::DeckSize - 1, "TableCard");
    // A missing or unknown seat leaves Turn as it was.
    if (manager().isSeat(action.Turn.value_or(-1))) Turn = *action.Turn;
    // The deal is the follow-up, not part of the routine, because GiveCards presents a movement of
    // its own.
    manager().Present(StartGame(), [] {
        manager().ShowGame();
        manager().startturn->object()->setActive(false);
        manager().GiveCards(7);
    });
}

host::Routine uno_network::StartGame() { co_await host::seconds(1); }

void uno_network::play(const Action& action) {
    Check_TurnPanel();
    SelectedTableColor = action.SelectedTableColor;
    TableTakeCardValue = need(action.TableTakeCardValue, "TableTakeCardValue");
    // UpdatePlayer spares the card with this number, so it must be stored before the card starts
    // to move.
    CardIndex = need(action.CardIndex, "CardIndex");
    Turn = needSeat(action.Turn, "Turn");
    // Only the sign is kept: -3 becomes -1, while 0 and 5 become 1.
    manager().table->TurnZarib = need(action.TableZarib, "TableZarib") < 0 ? -1 : 1;
    // Before a deal there are no hands to move cards from, so the whole state is asked for
    // instead.
    if (!manager().UpdateClientData) return joinLate();
    // A number that is no card gives nothing to show, and the turn passes directly.
    if (uno_card* card = manager().CardAt(CardIndex))
        card->MoveCardToTable(true);
    else
        manager().SetTurn();
}

void uno_network::draw(const Action& action) {
    Check_TurnPanel();
    TableTakeCardValue = need(action.TableTakeCardValue, "TableTakeCardValue");
    Turn = needSeat(action.Turn, "Turn");
    if (!manager().UpdateClientData) return joinLate();
    manager().table->SenCard_FromStorageToPlayer(action.PlayerTakeCardsOnTable);
}

//! A player who has missed the deal, after a restart. Those who watch ask by themselves.
void uno_network::joinLate() {
    // The exchange lets only the first call through, so several plays in a row lead to one
    // request.
    if (!std::exchange(m_asksForState, true) && !manager().isViewer()) GetGameStateFromServer();
}

void uno_network::endGame(const Action& action, const ObjectForSend& message) {
    Check_TurnPanel();
    // A last card means that the game was played to its end; without one it counts as abandoned.
    takeResults(message, action.CardIndex ? Ending::Played : Ending::Abandoned);
    // Whatever else is missing: the players learn who has won
    for (const int seat : action.PlayersSortingByWin)
        if (manager().isSeat(seat) && !PlayersSortingByWin.contains(seat)) PlayersSortingByWin.append(seat);
    // Without a valid FinishGame the first of the ranking counts, or seat 0 if the ranking is
    // empty. The result is not -1, so SetTurn no longer passes the turn.
    FinishGame = Turn =
        manager().isSeat(action.FinishGame.value_or(-1)) ? *action.FinishGame : PlayersSortingByWin.value(0);
    // With -1 CardAt gives null, and an abandoned game goes straight to the ranking.
    CardIndex = action.CardIndex.value_or(-1);
    if (uno_card* card = manager().CardAt(CardIndex))
        card->MoveCardToTable(true);
    else
        manager().victory->ShowVictoryPanel();
}

void uno_network::updateGame(const Action& action) {
    Turn = needSeat(action.Turn, "Turn");
    TableCard = needBetween(action.TableCard, 0, Modes::DeckSize - 1, "TableCard");
    SelectedTableColor = action.SelectedTableColor;
    // Here the value is the length of the list, so two entries give 2; play and draw read it from
    // a field.
    TableTakeCardValue = int(action.PlayerTakeCardsOnTable.size());
    manager().table->SetWay(action.TableZarib.value_or(1));
    Check_TurnPanel();
    manager().ShowGame();
    // A table that differs is dealt anew from the stored hands and TableCard, and that deal calls
    // SetTurn itself.
    if (!isOnTable(action)) return manager().GiveCards(7);
    manager().table->tableTakeCardValue = TableTakeCardValue;
    manager().table->ShowColor(SelectedTableColor.value_or(-1));
    manager().SetTurn();
}

bool uno_network::isOnTable(const Action& action) const {
    const uno_card* top = manager().table->Top();
    // The top card is tested for null before its number is read; an empty pile counts as
    // different.
    return manager().UpdateClientData && top && top->number == action.TableCard &&
           std::ranges::all_of(manager().players, [&](const uno_player* player) {
               const QList<int> hand = player->GetCardsIndex();
               // Order does not matter: 4, 9 matches 9, 4 but not 4, 9, 9. A seat missing from the
               // message must hold no cards.
               return std::ranges::is_permutation(hand, action.PlayersCard.value(player->index));
           });
}
