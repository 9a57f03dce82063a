/*
 * Plays backgammon rounds to their end and checks the points, the doubling cube and the state in
 * which the next round opens. Positions are set by hand as pairs of line and count, so that one
 * winning move ends a round. That move also sets up the following round, so the tests read a model
 * that has already moved on.
 */
#include "BackgammonTable.h"

#include <gtest/gtest.h>

namespace {

TEST(BackgammonRound, PointsOfAWonRound) {
    struct Case {
        const char* name;
        Side loser; //!< black's checkers, white bears off its last one
        // Accepted doublings before the round: two of them put the cube at 4, so a black mars of 3
        // gives 12 points.
        int doubles;
        int points;
    };
    const std::vector<Case> cases{
        {"single", {{0, 14}}, 0, 1},
        {"mars", {{0, 15}}, 0, 2},
        {"mars with a checker on the bar", {{24, 1}, {0, 14}}, 0, 2},
        {"black mars", {{18, 1}, {0, 14}}, 0, 3},
        {"a checker on the winner's home does not count once one is off", {{18, 1}, {0, 13}}, 0, 1},
        {"black mars with the cube at 4", {{18, 1}, {0, 14}}, 2, 12},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        BackgammonTable table(100);
        for (int i = 0; i < c.doubles; ++i) {
            // The right to double alternates, so the seats must offer in turn: 0, then 1.
            ASSERT_TRUE(table.model.Douve->DouveRequest(i % 2));
            table.model.Douve->DouveResponse(true);
        }
        const auto start = table.model.GetAllLinesData();
        table.set({{23, 1}}, c.loser);
        ASSERT_TRUE(table.roll(6, 5));
        // One step from 23 would do; the 6 is allowed because no white checker stands farther
        // back.
        ASSERT_TRUE(table.move(23, 6));

        EXPECT_EQ(table.model.players[white]->Score, c.points);
        EXPECT_EQ(table.model.players[black]->Score, 0);
        EXPECT_EQ(table.model.GetAllLinesData(), start);
        EXPECT_EQ(table.model.Round, 1);
        EXPECT_EQ(table.model.turn, white) << "the winner opens the next round";
        EXPECT_EQ(table.model.Douve->Coefficient, 1);
        EXPECT_TRUE(table.model.NeedToReset);
        EXPECT_TRUE(table.dice().Active_Dices.empty());
        EXPECT_FALSE(table.dice().ClickUndo().Active);
        EXPECT_TRUE(table.roll(3, 1));
    }
}

TEST(BackgammonRound, TheMatchEndsAtItsTarget) {
    BackgammonTable table(3);
    table.model.ResetGame(black, 2);
    EXPECT_EQ(table.model.FinishGame, -1);
    EXPECT_EQ(table.model.turn, black);
    // 2 + 1 points reach the target of 3, and from then on SetTurn() leaves the turn with the
    // winner.
    table.model.ResetGame(black, 1);
    EXPECT_EQ(table.model.FinishGame, black);
    EXPECT_EQ(table.model.SetTurn(), black);
    EXPECT_EQ(table.model.Round, 2);
}

TEST(BackgammonRound, Doubling) {
    BackgammonTable table(10);
    auto& cube = *table.model.Douve;
    EXPECT_FALSE(cube.DouveRequest(2));
    ASSERT_TRUE(cube.DouveRequest(white));
    EXPECT_EQ(table.model.turn, black);
    EXPECT_FALSE(cube.DouveRequest(black)) << "an offer is pending";
    EXPECT_TRUE(cube.DouveResponse(true));
    EXPECT_EQ(cube.Coefficient, 2);
    EXPECT_EQ(table.model.turn, white);
    EXPECT_FALSE(cube.DouveRequest(white)) << "the right has passed to black";

    table.model.SetTurn();
    ASSERT_TRUE(cube.DouveRequest(black));
    // Refusing gives the offering side the cube's value from before the offer, 2 and not 4, and
    // ends the round.
    EXPECT_FALSE(cube.DouveResponse(false));
    EXPECT_EQ(table.model.players[black]->Score, 2);
    EXPECT_EQ(table.model.turn, black);
    EXPECT_TRUE(table.model.players[white]->DouveTurn);
    EXPECT_FALSE(cube.DouveResponse(false)) << "nothing pending";
    EXPECT_EQ(table.model.Round, 1);
}

} // namespace
