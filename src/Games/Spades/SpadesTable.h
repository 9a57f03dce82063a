#pragma once

#include "Games/Kit/TableWidget.h"

//! The scores of both sides, and the end of the game. The user's side has seats 0 and 2.
class SpadesTable : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int ownScore MEMBER team_1_score NOTIFY changed)
    Q_PROPERTY(int otherScore MEMBER team_2_score NOTIFY changed)
    Q_PROPERTY(bool over MEMBER m_isOver NOTIFY changed)
    //! The side that has won: 0 the user's, 1 the other, -1 when both ended level.
    Q_PROPERTY(int winner MEMBER m_winner NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void UpdateScore();
    void ShowVictory();

private:
    int team_1_score = 0, team_2_score = 0;
    int m_winner = -1;
    bool m_isOver = false;
};
