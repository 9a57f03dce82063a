#pragma once

#include "GameLogic/Mafia/MafiaTypes.h"
#include "Games/Kit/TableWidget.h"

#include <QList>

//! Tells the user whether the others hear him, while they could.
class MafiaUIOwnerNotification : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool shown MEMBER board NOTIFY changed)
    Q_PROPERTY(QString text MEMBER notificationText NOTIFY changed)

public:
    using GameState = gamelogic::MafiaLogicTypes::GameState;
    using TableWidget::TableWidget;

    void RefreshState();

    QList<GameState> AllowsStateForNotification{GameState::DayTalking, GameState::Vindication,
                                                GameState::Execution, GameState::Night};

private:
    bool board = false;
    QString notificationText;
};
