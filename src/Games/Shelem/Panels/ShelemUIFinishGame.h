#pragma once

#include "GameLogic/Shelem/ShelemLogic.h"
#include "Games/Kit/TableWidget.h"

//! The end of the game: the two winners and the two losers, and the way back to the lobby.
class ShelemUIFinishGame : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isWon MEMBER m_isWon NOTIFY changed)
    //! Chairs, the winners' first.
    Q_PROPERTY(QList<int> chairs MEMBER m_chairs NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void ShowFhinishGame(gamelogic::ShelemLogic::State winState);
    Q_INVOKABLE void BackToVelk();

private:
    bool m_isWon = false;
    QList<int> m_chairs;
};
