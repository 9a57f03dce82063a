#pragma once

#include "Games/Kit/TableWidget.h"

//! The points that a team has just won, flying to its score.
class HokmeResetRoundPanel : public TableWidget {
    Q_OBJECT
    QML_ELEMENT

public:
    using TableWidget::TableWidget;
    //! Offline, after a round.
    void GetScores();

signals:
    void won(bool ownTeam, int points);

private:
    int team_1_Score = 0, team_2_Score = 0; //!< as last shown
};
