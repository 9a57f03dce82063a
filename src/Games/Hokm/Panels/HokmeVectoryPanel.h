#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/User.h"
#include "Games/Kit/TableWidget.h"

//! The end of the game: both teams, the winners first, and the way back.
class HokmeVectoryPanel : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! The user's team has won; those who watch have neither won nor lost.
    Q_PROPERTY(bool isWon MEMBER m_isWon NOTIFY changed)
    //! Chairs of the winners, then of the losers.
    Q_PROPERTY(QVariantList chairs MEMBER m_chairs NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! By the user's own result.
    void FillWinPanel(GameResult::State result);
    //! By the results of all chairs. A watcher has none of its own.
    void FillWinPanel(const QList<GameResult>& results);
    Q_INVOKABLE void BackToVelk();

private:
    void show(int winningTeam);

    bool m_isWon = false;
    QVariantList m_chairs;
};
