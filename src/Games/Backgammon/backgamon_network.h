#pragma once

#include "GameLogic/Backgammon/BackGamonAction.h"
#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Kit/GameNetwork.h"

class backgamon_line;
class backgamon_nut;

//! Sends the user's requests to the server and brings its answers onto the table. It also keeps what the
//! server said last.
class backgamon_network : public GameNetwork {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonNetwork)

public:
    using Action = gamelogic::BackGamonAction;
    using GameNetwork::GameNetwork;

    // Those who watch send nothing
    void SendReadyToServer();
    void SendDiceRequest();
    void SendNutMoveRequest(int LineIndex, int NutIndex, int Dice);
    void SendDoneRequest();
    void SendUndoRequest();
    void SendDouve();
    void AcceptDouve();
    void RejectDouve();

    void askForState() override;
    //! The dice of the side on turn take these values, by their place, and can be played; 0 passes one over.
    void UpdateDices(const QList<int>& values);

    int Turn = 0;
    int DiceValue_0 = 1, DiceValue_1 = 1;
    Backgamon::NutState Player_0_state = Backgamon::InBoard, Player_1_state = Backgamon::InBoard;
    int Player_0_Score = 0, Player_1_Score = 0;
    std::vector<backgamon_nut*> lastNuts; //!< moved this turn

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override;

private:
    static Action request();
    static Action turnRequest();
    void post(TodoEnum code, const Action& action) const;

    void start(const TurnObject& turn);
    void roll(const Action& action);
    void move(const Action& action);
    void done(const Action& action, const TurnObject& turn);
    void undo(const Action& action);
    void endGame(const Action& action, const ObjectForSend& message);
    void nextRound(const Action& action, const TurnObject& turn);
    //! The server's next news tell of the new round already: its board and first turn come before them.
    void endPause();
    void doubleOffered(const Action& action, const TurnObject& turn);
    void doubleAccepted(const Action& action, const TurnObject& turn);

    void takeStates(const Action& action);
    void takeScores(const Action& action);
    void Check_TurnPanel(const Action& news);
    //! The dice have been rolled: no more rolling or doubling.
    void endChoices();
    //! Brings the lines that differ in line with the server's lists.
    void reconcile(const Action& action);
    //! The first news of a game that has been going on for a while.
    void joinLate(const Action& action);
    //! Score and cube, which only the answer to `askForState` tells.
    void takeMatch(const Action& action);
    void Update_Dices(const Action& action);
    void showBotMove(const Action& action);

    bool m_joined = false;
    host::RoutineHandle m_reset; //!< until the next round is set up
};
