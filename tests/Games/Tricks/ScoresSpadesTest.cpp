#include "Games/Spades/Developer/ScoresSpades.h"

#include <gtest/gtest.h>

TEST(ScoresSpades, BooksRoundAfterRound) {
    ScoresSpades scores;
    scores.TargetScore = 500;
    const struct {
        std::function<void()> round;
        const char* shown;
        bool isWon;
    } rounds[] = {
        {[&] { scores.kingwin(1, 120, true, 140); }, "120 +120 | 60 +60", false},
        {[&] { scores.kingwin(2, 130, false, 90); }, "230 +110 | -70 -130", false},
        {[&] { scores.kingwin(0, 100, true, 100); }, "230 +110 | -70 -130", false},
        {[&] { scores.kingShelam(2, 3, true); }, "230 +0 | 530 +600", false},
        {[&] { scores.kingShelam(2, 1, false); }, "230 +0 | 330 -200", false},
        {[&] { scores.kingshelemPlus(1); }, "430 +430 | 330 +0", false},
        {[&] { scores.kingwin(2, 100, true, 130); }, "500 +70 | 430 +100", true},
    };
    for (const auto& [round, shown, isWon] : rounds) {
        round();
        const QString line = QStringLiteral("%1 %2 | %3 %4")
                                 .arg(scores.txt_team1, scores.PassScore_team1.text, scores.txt_team2,
                                      scores.PassScore_team2.text);
        EXPECT_EQ(line.toStdString(), shown);
        EXPECT_EQ(scores.VectoryPanle, isWon) << shown;
    }
}
