#pragma once

#include "GameLogic/SnakesAndLadders/SnakeAndLaddersAction.h"
#include "Games/Kit/GameNetwork.h"

//! Asks the server for rolls and shows what it tells.
class SnakeAndLaddersNetwork : public GameNetwork {
    Q_OBJECT
    QML_ELEMENT

public:
    using Action = gamelogic::SnakeAndLaddersAction;
    using GameNetwork::GameNetwork;

    // Those who watch send neither of the first two
    void SendReadyToServer();
    void SendDiceRequest();
    void askForState() override;

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override { return m_show.isRunning(); }

private:
    void SetRealPositionsplayers(const Action& action, int Turn);
    host::Routine ShowMove(Action action, int next);
    host::Routine ShowEnd(Action action, QList<int> ranking);

    host::RoutineHandle m_show;
    bool m_knowsBoard = false;
};
