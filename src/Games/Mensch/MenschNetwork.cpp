#include "Games/Mensch/MenschNetwork.h"

#include "Games/Kit/Ranking.h"
#include "Games/Kit/RollingDie.h"
#include "Games/Mensch/MenschManager.h"
#include "Games/Mensch/MenschTurnPanel.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using mensch::manager;

// Requests

void MenschNetwork::SendReady() {
    if (!manager().isViewer()) askForState();
}

void MenschNetwork::askForState() { sendReady(TodoEnum::Mencsh_ReadyFromClient, StateEnum::Mencsh_InGame); }

MenschNetwork::Action MenschNetwork::request() const {
    return {.RoomId = manager().room()->Id, .ChairNumber = manager().ownPresent()->ChairNumber};
}

void MenschNetwork::SendDiceRequest() {
    if (!manager().isViewer())
        send(TodoEnum::Mencsh_ActionTakeDiceFromClient, StateEnum::Mencsh_InGame, request());
}

void MenschNetwork::SenkNutMoveRequest(int NutIndex) {
    if (manager().isViewer()) return;
    Action action = request();
    action.NutIndex = NutIndex;
    send(TodoEnum::Mencsh_ActionFromClient, StateEnum::Mencsh_InGame, action);
}

// News

void MenschNetwork::HandelData(const ObjectForSend& message) {
    const TodoEnum code = message.code();
    if (code != TodoEnum::Mencsh_StartGameFromServer &&
        code != TodoEnum::Mencsh_ActionTakeDiceConfirmFromServer &&
        code != TodoEnum::Mencsh_EndGameFromServer && code != TodoEnum::Mencsh_PlayerDidnotPlay)
        return;
    Action action;
    TurnObject turnObject;
    if (!TryDeserializeGameAction(message, action, turnObject) || !IsOwnRoom(message, action.RoomId)) return;
    takeClock(turnObject); // without its delay: this clock begins at once
    manager().TurnPanel->Close();
    const int nut = action.NutIndex.value_or(-1);

    if (code == TodoEnum::Mencsh_EndGameFromServer) {
        const auto ranking =
            Ranking::order(takeResults(message, nut >= 0 ? Ending::Played : Ending::Abandoned), manager());
        const bool hasMove = manager().areSane(action.Nuts_Data);
        if (hasMove) NutsData = action.Nuts_Data;
        m_show = startRoutine(ShowEnd(hasMove ? nut : -1, ranking));
        return;
    }
    takeStates(action);
    switch (code) {
    case TodoEnum::Mencsh_ActionTakeDiceConfirmFromServer:
        m_show = startRoutine(GetDiceValue(needBetween(action.Dice, 1, 6, "Dice"), action.Turn));
        break;
    case TodoEnum::Mencsh_PlayerDidnotPlay:
        VelkLog::Log(QStringLiteral("(((((((((   1 7 3 0   )))))))))))"));
        manager().PlaySound(manager().TimerEnd);
        manager().PlaceNuts(NutsData);
        m_show = startRoutine(manager().SetTurn(action.Turn));
        break;
    default:
        if (nut >= 0)
            m_show = startRoutine(GetNutMove(nut, action.Dice.value_or(0), action.Turn));
        else
            m_show = startRoutine(ShowState(action));
    }
}

void MenschNetwork::takeStates(const Action& action) {
    if (action.Nuts_Data.isNull()) {
        VelkLog::Log(
            QStringLiteral("[ [ [ List<MenschLogicNut_DataForSend> action.Nuts_Data  is Null ] ] ]"));
        if (NutsData.isEmpty()) throw BadMessage("no Nuts_Data");
        return;
    }
    if (!manager().areSane(action.Nuts_Data)) throw BadMessage("wrong Nuts_Data");
    NutsData = action.Nuts_Data;
}

//! A turn begins, or has begun before the user came: then a roll may wait to be played.
host::Routine MenschNetwork::ShowState(Action action) {
    manager().PlaceNuts(NutsData);
    co_await manager().SetTurn(action.Turn);
    const int value = action.Dice.value_or(0);
    if (value >= 1 && value <= 6) co_await GetDiceValue(value, action.Turn);
}

host::Routine MenschNetwork::GetDiceValue(int value, int Turn) {
    // With nothing to move, the turn has passed already: then it is the roll of who was on turn
    const auto movable = std::ranges::find(NutsData, true, &gamelogic::MenschLogicNut_DataForSend::CanMove);
    const int roller = movable == NutsData.end()
                           ? manager().Turn
                           : int(movable - NutsData.begin()) / gamelogic::MenschLogic::NutsOfAPlayer;
    manager().PlaceNuts(NutsData);
    co_await manager().ShowRoll(roller, value, NutsData);
    if (!manager().isChoosing()) co_await manager().SetTurn(Turn);
}

host::Routine MenschNetwork::GetNutMove(int nut, int value, int Turn) {
    const int seat = nut / gamelogic::MenschLogic::NutsOfAPlayer;
    // Who has missed the roll sees it now
    if (manager().Dice->DiceValue == 0 && value >= 1 && value <= 6)
        co_await manager().ShowRoll(seat, value, NutsData);
    co_await manager().ShowMove(nut, NutsData);
    co_await manager().SetTurn(Turn);
}

host::Routine MenschNetwork::ShowEnd(int nut, QList<int> ranking) {
    if (nut >= 0) co_await manager().ShowMove(nut, NutsData);
    manager().FinishGame(ranking);
}
