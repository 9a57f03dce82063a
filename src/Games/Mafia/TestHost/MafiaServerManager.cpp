#include "Games/Mafia/TestHost/MafiaServerManager.h"

#include "Core/Records/GameResult.h"
#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/Mafia/Mafia_Network.h"

using namespace gamelogic;
using enum ObjectForSend::TodoEnum;
using GameState = MafiaLogic::GameState;

//! In milliseconds; shorter than on the real server.
static constexpr int RevealTime = 12000, TurnTime = 5000, NightTime = 30000, InquiryTime = 10000,
                     GrantedTime = 10000, RefusedTime = 5000;

MafiaServerManager::MafiaServerManager(Mafia_Network* client) : Client(client) {
    client->peer = [this](const ObjectForSend& request) { PacketReceiver(request); };
}

void MafiaServerManager::PacketReceiver(const ObjectForSend& request) {
    if (request.code() == Mafia_Client_GettingRoles) return SendPlayersRole();
    if (request.code() == Mafia_Client_ReadyToStart) {
        // Once more: nothing begins anew
        if (m_opening) return SendPacketToClient(m_opening->action, m_turn, m_opening->todo);
        return DecidedWhatToDo();
    }
    if (request.objectData.isEmpty()) return;
    const auto action = Serializer::TryDeserialize<MafiaAction>(request.objectData[0]);
    if (!action) return;
    if (request.code() == Mafia_Client_EndTalkTurnedPlayer) {
        if (!m_opening || !hasMafiaTurns(LogicInterface) || action->Turn != LogicInterface.GetCurrentTurn())
            return;
        TimerCoroutine.stop();
        return EndPlayerTurn();
    }
    if (const auto answer = answerMafiaRequest(LogicInterface, request.code(), *action))
        SendPacketToClient(answer->action, countdown(0), answer->todo);
}

void MafiaServerManager::SendPacketToClient(MafiaAction action, const TurnObject& turn, TodoEnum code) {
    const auto room = Table::room();
    action.RoomId = room ? room->Id : 0;
    ObjectForSend message(code);
    message.sendDateTime = DateTime::utcNow();
    message.state = {int(ObjectForSend::StateEnum::Mafia_InGame)};
    message.addPayload(Serializer::Serialize(action), QStringLiteral("MafiaAction"));
    message.addPayload(Serializer::Serialize(turn), QStringLiteral("TurnObject"));
    if (code == Mafia_Server_FinishGame) {
        QList<GameResult> results;
        for (const quint8 team : LogicInterface.GetPlayersTeam())
            results.append({.ChairNumber = quint8(results.size()),
                            .GameState = team == LogicInterface.GetWinnerTeam() ? GameResult::State::Win
                                                                                : GameResult::State::Lose});
        message.addPayload(Serializer::Serialize(results), QStringLiteral("List"));
    }
    Client->PacketReceiver(message);
}

TurnObject MafiaServerManager::countdown(int milliseconds) const {
    return {.StartTurnDateTime = Utility::GetUtcNow(), .LengthTurnMiliSeconds = milliseconds};
}

host::Routine MafiaServerManager::Timer(double waitTime, void (MafiaServerManager::*onComplete)()) {
    co_await host::seconds(waitTime);
    (this->*onComplete)();
}

void MafiaServerManager::wait(int milliseconds, void (MafiaServerManager::*onComplete)()) {
    TimerCoroutine = startRoutine(Timer(milliseconds / 1000., onComplete));
}

void MafiaServerManager::SendPlayersRole() {
    MafiaAction roles;
    roles.Turn = quint8(LogicInterface.GetCurrentTurn());
    roles.playersRole = LogicInterface.GetPlayersRole();
    roles.playersTeam = LogicInterface.GetPlayersTeam();
    SendPacketToClient(roles, countdown(RevealTime), Mafia_Server_SendRoles);
}

void MafiaServerManager::DecidedWhatToDo() {
    if (LogicInterface.GetWinnerTeam() >= 0) return;
    m_opening = openMafiaPhase(LogicInterface);
    const GameState phase = LogicInterface._logic.gameState;
    const int length = phase == GameState::Night     ? NightTime
                       : phase == GameState::Inquiry ? InquiryTime
                                                     : TurnTime;
    m_turn = countdown(length);
    wait(length, phase == GameState::Night     ? &MafiaServerManager::EndNight
                 : phase == GameState::Inquiry ? &MafiaServerManager::ShowInquiryResult
                                               : &MafiaServerManager::EndPlayerTurn);
    SendPacketToClient(m_opening->action, m_turn, m_opening->todo);
}

void MafiaServerManager::EndPlayerTurn() {
    if (!LogicInterface.EndPlayerTurn(quint8(LogicInterface.GetCurrentTurn()))) return;
    FinishGame();
    DecidedWhatToDo();
}

void MafiaServerManager::EndNight() {
    if (!LogicInterface.EndNight()) return;
    FinishGame();
    DecidedWhatToDo();
}

void MafiaServerManager::ShowInquiryResult() {
    MafiaAction outcome(LogicInterface);
    outcome.inquiryResult = LogicInterface.GetInquiryResult();
    const int length = outcome.inquiryResult->IsCurrect ? GrantedTime : RefusedTime;
    wait(length, &MafiaServerManager::EndInquiring);
    SendPacketToClient(outcome, countdown(length), Mafia_Server_InquiryResult);
}

void MafiaServerManager::EndInquiring() {
    LogicInterface.EndInquiry();
    DecidedWhatToDo();
}

void MafiaServerManager::FinishGame() {
    if (LogicInterface.GetWinnerTeam() < 0) return;
    const MafiaMessage end = openMafiaPhase(LogicInterface);
    SendPacketToClient(end.action, countdown(0), end.todo);
}
