#pragma once

#include "Core/Records/GameIds.h"
#include "GameLogic/Mafia/MafiaRequests.h"
#include "Games/InGame/GamesTimer.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Panels/MafiaUIPlayerInputPanelManager.h"
#include "Games/Mafia/Panels/MafiaUITargetResultPanel.h"
#include "Games/Mafia/Seats/MafiaUIGetPlayerEffect.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Games/Shared/TableFixture.h"

#include <gmock/gmock.h>

using namespace gamelogic;
using GameState = MafiaUIGameManager::GameState;
using GameTeams = MafiaUIGameManager::GameTeams;
using PlayerRole = MafiaUIGameManager::PlayerRole;
using PlayerGameState = Mafia_PlayerTypes::PlayerGameState;
using testing::ElementsAre;
using testing::IsEmpty;

//! The Mafia table. `sit` joins it to the referee and nine bots, or people who sleep; `sitAlone` leaves the
//! server's part to the test, where seats have the usual roles in their order.
class MafiaTableTest : public TableTest {
protected:
    using enum ObjectForSend::TodoEnum;
    enum Seat {
        Citizen,
        OtherCitizen,
        Armored,
        Sniper,
        Reporter,
        Detective,
        Doctor,
        Mafia,
        Negotiator,
        Godfather
    };

    void sit(int chair, bool isAmongPeople = false) {
        enterOnline(GameIds::Mafia, "Mafia", {.seats = 10, .chair = chair, .isAmongPeople = isAmongPeople});
        server->advance({0, Utility::GetUtcNow()});       // requests come to a referee that knows the time
        manager().network->PostToServer_GetPlayersRole(); // the first one went before there was a server
    }
    void sitAlone(int chair) {
        enterOnline(GameIds::Mafia, "Mafia", {.seats = 10, .chair = chair});
        server.reset();
        network->peer = [this](const ObjectForSend& message) { sent.push_back(message); };
        tellRoles();
    }
    //! Past the loading and the first talk's announcement.
    void begin(int chair) {
        sitAlone(chair);
        pass(4);
        tellPhase();
        pass(4);
    }

    void tellRoles() {
        MafiaAction roles;
        roles.playersRole = logic.GetPlayersRole();
        roles.playersTeam = logic.GetPlayersTeam();
        tell(Mafia_Server_SendRoles, roles, 30);
    }
    //! The message that opens the phase in which the rules are.
    void tellPhase(double seconds = 20, double ago = 0) {
        MafiaMessage opening = openMafiaPhase(logic);
        tell(opening.todo, opening.action, seconds, ago);
    }
    void tell(ObjectForSend::TodoEnum code, MafiaAction action, double seconds = 0, double ago = 0) {
        if (action.RoomId == 0) action.RoomId = 1;
        ObjectForSend message(code);
        message.addPayload(Serializer::Serialize(action), "MafiaAction");
        const DateTime begin = Utility::GetUtcNow().addMilliseconds(-1000 * ago);
        message.addPayload(Serializer::Serialize(TurnObject{.StartTurnDateTime = begin,
                                                            .LengthTurnMiliSeconds = int(seconds * 1000)}),
                           "TurnObject");
        network->ProcessMessage(message);
    }
    //! Carries out what a seat asks for, and tells the table.
    void act(ObjectForSend::TodoEnum code, const MafiaAction& request) {
        const auto answer = answerMafiaRequest(logic, code, request);
        ASSERT_TRUE(answer);
        tell(answer->todo, answer->action);
    }
    void actAtNight(ObjectForSend::TodoEnum code, int actor, int target) {
        MafiaAction request;
        request.NightActor = request.Turn = quint8(actor);
        request.NightTarget = quint8(target);
        act(code, request);
    }
    //! Lets the rules go on to a phase of a day, without a word to the table.
    void skipTo(int day, GameState phase) {
        for (int i = 0; i < 1000 && (logic.GetDayNubmer() != day || logic._logic.gameState != phase); ++i) {
            if (logic._logic.gameState == GameState::Inquiry)
                logic.EndInquiry();
            else if (!logic.EndNight())
                logic.EndPlayerTurn(quint8(logic.GetCurrentTurn()));
        }
        ASSERT_EQ(logic._logic.gameState, phase);
    }

    void pass(double seconds) {
        stepUntil([] { return false; }, seconds);
        app.window().grabWindow(); // rows are laid out only when something is drawn
    }
    MafiaUIGameManager& manager() { return *MafiaUIGameManager::head; }
    Mafia_Network& messages() { return *manager().network; }
    MafiaUIPlayer& seat(int index) { return *manager().players[size_t(index)]; }
    int effectOn(int index) { return seat(index).mafiaUIGetPlayerEffect->property("effect").toInt(); }
    QString notice(const char* part = "title") {
        return manager().panelTargetResult->property("board").toInt() ==
                       int(MafiaUITargetResultPanel::Nothing)
                   ? QString()
                   : manager().panelTargetResult->property(part).toString();
    }
    //! As the user's panel shows it.
    QString ownRole() {
        const QQuickItem* name = user.find("ownRole/RoleName");
        return name ? name->property("text").toString() : QString();
    }
    MafiaAction lastRequest() const {
        return Serializer::Deserialize<MafiaAction>(sent.back().objectData[0]);
    }

    SeededRandom dice{1};
    MafiaLogicInterface logic{dice};
    std::vector<ObjectForSend> sent;
};
