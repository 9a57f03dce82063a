#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/TurnObject.h"
#include "GameLogic/Mafia/MafiaRequests.h"
#include "Games/Kit/ChosenRandom.h"
#include "Host/Scene/SceneComponent.h"

class Mafia_Network;

//! Plays the server's part for a table without one, to try it out: ten seats with their roles in order, and
//! phases that end by themselves. Answers come within the request's call.
class MafiaServerManager : public host::SceneComponent {
    Q_OBJECT

public:
    explicit MafiaServerManager(Mafia_Network* client);

    void PacketReceiver(const ObjectForSend& request);

private:
    using TodoEnum = ObjectForSend::TodoEnum;

    void SendPacketToClient(gamelogic::MafiaAction action, const TurnObject& turn, TodoEnum code);
    host::Routine Timer(double waitTime, void (MafiaServerManager::*onComplete)());
    void wait(int milliseconds, void (MafiaServerManager::*onComplete)());
    TurnObject countdown(int milliseconds) const;

    void SendPlayersRole();
    void DecidedWhatToDo();
    void EndPlayerTurn();
    void EndNight();
    void ShowInquiryResult();
    void EndInquiring();
    void FinishGame();

    Mafia_Network* Client;
    ChosenRandom m_random;
    gamelogic::MafiaLogicInterface LogicInterface{m_random};
    host::RoutineHandle TimerCoroutine;
    std::optional<gamelogic::MafiaMessage> m_opening;
    TurnObject m_turn;
};
