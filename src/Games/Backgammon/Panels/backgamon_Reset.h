#pragma once

#include "Games/Kit/TableWidget.h"

//! Shows the score between two rounds, then gives the next round's first move.
class backgamon_Reset : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonReset)
    Q_PROPERTY(int score0 MEMBER Player_0_Score NOTIFY changed)
    Q_PROPERTY(int score1 MEMBER Player_1_Score NOTIFY changed)

public:
    using TableWidget::TableWidget;
    //! `value` is the points just won; `winner` is not used.
    host::Routine ShowScores(int winner, int value);
    //! Gives that move at once.
    void End();

    int Player_0_Score = 0, Player_1_Score = 0;
    bool bot_0 = false, bot_1 = false; //!< the players' bot flags, which are off during the pause

private:
    int m_points = 0;
};
