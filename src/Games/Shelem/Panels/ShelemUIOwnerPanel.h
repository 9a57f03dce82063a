#pragma once

#include "Games/Kit/TableWidget.h"

//! How the user's side and the other one stand: totals, and what each has of the points that it needs in this
//! round.
class ShelemUIOwnerPanel : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int ownerTotalScore MEMBER ownerTotalScore NOTIFY changed)
    Q_PROPERTY(int enemyTotalScore MEMBER enemyTotalScore NOTIFY changed)
    Q_PROPERTY(int ownerRoundScore MEMBER ownerRoundScore NOTIFY changed)
    Q_PROPERTY(int enemyRoundScore MEMBER enemyRoundScore NOTIFY changed)
    Q_PROPERTY(int maxOwnerToWinRound MEMBER maxOwnerToWinRound NOTIFY changed)
    Q_PROPERTY(int maxEnemyToWinRound MEMBER maxEnemyToWinRound NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void UpdateScores(int team0TotalScore, int team1TotalScore, int team0RoundScore, int team1RoundScore,
                      int ownerTeam, bool isOwnerTeamKing, int bid) {
        CalculteMaximumScoreToWin(isOwnerTeamKing, bid);
        const bool isFirst = ownerTeam == 0;
        ownerTotalScore = isFirst ? team0TotalScore : team1TotalScore;
        enemyTotalScore = isFirst ? team1TotalScore : team0TotalScore;
        ownerRoundScore = isFirst ? team0RoundScore : team1RoundScore;
        enemyRoundScore = isFirst ? team1RoundScore : team0RoundScore;
        emit changed();
    }

    //! What each side needs in the round.
    void CalculteMaximumScoreToWin(bool isOwnerTeamKing, int bid) {
        // Of 200 points; against a kept promise one step more than its rest is needed
        const int defence = 205 - bid;
        maxOwnerToWinRound = isOwnerTeamKing ? bid : defence;
        maxEnemyToWinRound = isOwnerTeamKing ? defence : bid;
        emit changed();
    }

    int ownerTotalScore = 0, enemyTotalScore = 0;
    int ownerRoundScore = 0, enemyRoundScore = 0;
    int maxOwnerToWinRound = 0, maxEnemyToWinRound = 0;
};
