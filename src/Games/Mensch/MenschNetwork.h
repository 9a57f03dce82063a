#pragma once

#include "GameLogic/Mensch/MenschAction.h"
#include "Games/Kit/GameNetwork.h"

//! Asks the server for rolls and moves, and shows what it tells.
class MenschNetwork : public GameNetwork {
    Q_OBJECT
    QML_ELEMENT

public:
    using Action = gamelogic::MenschAction;
    using GameNetwork::GameNetwork;

    // Those who watch send none of these
    void SendReady();
    void SendDiceRequest();
    void SenkNutMoveRequest(int NutIndex);

    void askForState() override;

    int& TimerLengthTime = TimeToPlay; //!< as it is called here

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override { return m_show.isRunning(); }

private:
    using States = QList<gamelogic::MenschLogicNut_DataForSend>;

    Action request() const;
    //! Takes the states of all nuts. A message without them leaves the last ones.
    void takeStates(const Action& action);
    host::Routine ShowState(Action action);
    host::Routine GetDiceValue(int value, int Turn);
    host::Routine GetNutMove(int nut, int value, int Turn);
    host::Routine ShowEnd(int nut, QList<int> ranking);

    States NutsData; //!< empty before the first
    host::RoutineHandle m_show;
};
