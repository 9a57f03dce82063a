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
    //! The same for any number of turns, of which the first two are shown; `removelog` goes on to the next.
    void Fillboardlogs(const QList<int>& seats, GameState state);
    void UpdateBoardText();
    void removelog();

private:
    static QString lineOf(int seat, GameState state);

    QStringList boardlogs;
    QString FirstBoardText, SecondBoardText;
    int dayNumber = -1; //!< the last day whose first speaker was announced
};
