#pragma once

#include "GameLogic/Uno/UnoAction.h"
#include "Games/Kit/GameNetwork.h"
#include "Games/Uno/uno_Reconnect.h"

//! Sends the user's requests to the server and brings its answers onto the table. It also keeps what the
//! server said last.
class uno_network : public GameNetwork {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoNetwork)

public:
    using Action = gamelogic::UnoAction;
    using GameNetwork::GameNetwork;

    // Those who watch only send the last
    void SendReadyToServer();
    void SendMoveCard(int cardindex, int selectedtablecolor = -1);
    void TakeCordOnTheTableRequest();
    void GetGameStateFromServer();
    void askForState() override { GetGameStateFromServer(); }

    int CardIndex = -1; //!< played last
    int Turn = 0;
    int TableCard = -1;
    int TableTakeCardValue = 0;
    int FinishGame = -1;                   //!< the seat without cards
    std::optional<int> SelectedTableColor; //!< chosen with the last card
    QList<int> PlayersSortingByWin;
    QList<QList<int>> PlayersCard;     //!< hands, by seat
    int SelectedCardIndex = -1;        //!< the user's wild card that waits for its colour
    int& TimerLengthTime = TimeToPlay; //!< as it is called here
    uno_Reconnect reconnect;

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override;

private:
    Action request() const;
    void post(TodoEnum code, const Action& action) const;

    void start(const Action& action);
    void play(const Action& action);
    void draw(const Action& action);
    void endGame(const Action& action, const ObjectForSend& message);
    void updateGame(const Action& action);
    //! The user sees these cards already: who comes to watch is told of the game twice.
    bool isOnTable(const Action& action) const;

    int needSeat(const std::optional<int>& value, const char* name) const;
    host::Routine StartGame();
    void Check_TurnPanel();
    void joinLate();

    bool m_asksForState = false;
};
