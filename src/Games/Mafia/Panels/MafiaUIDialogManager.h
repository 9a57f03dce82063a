#pragma once

#include "GameLogic/Mafia/MafiaTypes.h"
#include "Games/Kit/TableWidget.h"

#include <optional>

//! The board that tells who speaks, or is voted on, and who comes next.
class MafiaUIDialogManager : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString now MEMBER FirstBoardText NOTIFY changed)
    Q_PROPERTY(QString next MEMBER SecondBoardText NOTIFY changed)

public:
    using GameState = gamelogic::MafiaLogicTypes::GameState;
    using TableWidget::TableWidget;

    void Fillboardlogs(std::optional<int> current, std::optional<int> next, GameState state);
    void CleanBoard();

private:
    QString FirstBoardText, SecondBoardText;
    int dayNumber = -1; //!< the last day whose first speaker was announced
};
