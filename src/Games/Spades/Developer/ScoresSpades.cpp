/*
 * Keeps both teams' totals for the older score panel. Each of the three entry points hands its
 * amounts to book, which changes the totals and the gain texts; addtoTexts then refreshes the
 * shown totals and checks for a victory.
 */
#include "Games/Spades/Developer/ScoresSpades.h"

static constexpr int RoundPoints = 200;

void ScoresSpades::book(int king, bool iswin, int score, int others) {
    if (king != 1 && king != 2) return;
    (king == 1 ? team1Score : team2Score) += iswin ? score : -score;
    (king == 1 ? team2Score : team1Score) += others;
    PassScore(iswin, score, king == 1 ? PassScore_team1 : PassScore_team2);
    PassScore(1, others, king == 1 ? PassScore_team2 : PassScore_team1);
}

void ScoresSpades::kingwin(int king, int score, bool iswin, int kingscore) {
    // With a `kingscore` of 120 the other team gets 200 - 120 = 80, whether or not the king's team
    // won.
    book(king, iswin, score, RoundPoints - kingscore);
    addtoTexts();
}

void ScoresSpades::kingShelam(int king, int zarib, bool iswin) {
    book(king, iswin, zarib * RoundPoints, 0);
    addtoTexts();
}

void ScoresSpades::kingshelemPlus(int king) {
    book(king, true, RoundPoints, 0);
    // Has to follow book, which has just written +200 into the same gain.
    if (king == 1) PassScore(1, team1Score, PassScore_team1);
    if (king == 2) PassScore(1, team2Score, PassScore_team2);
    addtoTexts();
}

void ScoresSpades::PassScore(int mode, int value, Gain& t) {
    t = {QChar(mode == 1 ? u'+' : u'-') + QString::number(value), mode == 1};
}

void ScoresSpades::addtoTexts() {
    txt_team1 = QString::number(team1Score);
    txt_team2 = QString::number(team2Score);
    emit changed();
    Checkwin();
}

void ScoresSpades::Checkwin() {
    if (team1Score >= TargetScore) set(VectoryPanle, true);
}
