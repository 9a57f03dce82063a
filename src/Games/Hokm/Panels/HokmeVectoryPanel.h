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
    //! By chair, to be shown in place of the players' own; mostly empty.
    Q_PROPERTY(QStringList names MEMBER PlayerName NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! By the user's own result.
    void FillWinPanel(GameResult::State result);
    //! By the results of all chairs. A watcher has none of its own.
    void FillWinPanel(const QList<GameResult>& results);
    //! By the rounds that the table shows, and with these names on the chairs.
    void SortingPlayersWithChairNumber(const QStringList& Names);
    Q_INVOKABLE void BackToVelk();

private:
    void show(int winningTeam);
    //! The sound of the result.
    void SetResultIcon();

    bool m_isWon = false;
    QVariantList m_chairs;
    QStringList PlayerName;
};
