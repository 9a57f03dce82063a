/*
 * Tests a board game of up to four seats with four nuts each, through single rules, the bot's
 * choices and thousands of seeded games. A position is counted along the seat's own path: -1 is
 * outside, 0 the start, 37 to 40 the goal. TakeDice() rolls for the seat to move and marks the
 * nuts that can use the roll; Move() on a marked nut plays it and settles the turn. A roll that no
 * nut can use passes the turn at once, unless it is a six.
 */
#include "ScriptedRandom.h"

#include "Core/Records/Serializer.h"
#include "GameLogic/Mensch/MenschLogicBot.h"

#include <gmock/gmock.h>

#include <set>

using namespace gamelogic;
using testing::ElementsAre;

namespace {

struct Game {
    explicit Game(int seats = 4, std::uint64_t seed = 1) : random(seed), logic(seats, random) {
        // Set by hand instead of drawn, so seat 0 begins.
        logic.Turn = 0;
    }

    //! Puts a nut on a position of its seat's path.
    MenschLogicNut& put(int seat, int nut, int position) {
        // Nuts are listed by seat, four each: nut 1 of seat 1 is number 5.
        auto& moved = *logic.Nuts[4 * seat + nut];
        // The old cell must let go of the nut, or two cells would name it.
        if (moved.inBoard) moved.My_Cell->MyNut = nullptr;
        moved.inBoard = true;
        moved.Myplayer->Nuts_Path[position]->SitNut(moved);
        moved.Win = moved.My_Cell->win;
        return moved;
    }
    int roll(int value) {
        random.next = {value};
        return logic.TakeDice(logic.Turn);
    }
    std::vector<int> movable() const {
        std::vector<int> result;
        for (const auto* nut : logic.Nuts)
            if (nut->CanMove) result.push_back(nut->List_Index);
        return result;
    }

    // Declared before logic because members are built in this order and logic is constructed with
    // it.
    ScriptedRandom random;
    MenschLogic logic;
};

TEST(MenschRules, PathsHave41CellsAndSkipTheStartsOfOthers) {
    const Game game(2);
    for (const auto* player : game.logic.players) {
        std::vector<int> expected;
        // Seat 1 starts at 10 and runs round to 9. The 40 cells less three foreign starts, plus
        // four goal cells, make 41. Its goal cells are numbered from its start again, 10 to 13, so
        // an index can occur twice on one path.
        const int start = 10 * player->index;
        for (int i = 0; i < 40; ++i)
            if (i % 10 != 0 || i == 0) expected.push_back((start + i) % 40);
        for (int i = 0; i < 4; ++i)
            expected.push_back(player->index == 0 ? 40 + i : start + i);
        std::vector<int> numbers;
        for (const auto* cell : player->Nuts_Path)
            numbers.push_back(cell->index);
        EXPECT_EQ(numbers, expected);
        EXPECT_EQ(numbers.size(), 41);
        EXPECT_EQ(player->DefultCell->index, start - 1);
    }
}

TEST(MenschRules, ASixEntersWhileTheStartIsFree) {
    Game game;
    EXPECT_EQ(game.roll(5), 5);
    EXPECT_EQ(game.logic.Turn, 1) << "nobody could move";
    EXPECT_EQ(game.logic.TakeDice(0), 0) << "not its turn";
    game.logic.Turn = 0;
    EXPECT_EQ(game.roll(6), 6);
    EXPECT_THAT(game.movable(), ElementsAre(0, 1, 2, 3));
    EXPECT_EQ(game.logic.TakeDice(3), 6) << "a pending roll stands, whoever asks";
    game.logic.Nuts[2]->Move();
    EXPECT_EQ(game.logic.Nuts[2]->Position(), 0);
    EXPECT_EQ(game.logic.Turn, 0) << "a six keeps the turn";
    game.roll(6);
    EXPECT_THAT(game.movable(), ElementsAre(2)) << "the start is taken";
    game.logic.Nuts[0]->Move();
    EXPECT_FALSE(game.logic.Nuts[0]->inBoard) << "only marked nuts move";
}

TEST(MenschRules, LandingDecides) {
    Game game;
    auto& runner = game.put(0, 0, 5);
    game.put(0, 1, 8);
    game.put(1, 0, 33); // cell 6, passed over
    // By position 34 seat 1 has skipped three starts: 10 + 34 + 3 = 47, which is cell 7 on a ring
    // of 40.
    const auto& victim = game.put(1, 1, 34);
    ASSERT_EQ(victim.My_Cell, runner.Myplayer->Nuts_Path[7]);
    game.roll(3);
    EXPECT_THAT(game.movable(), ElementsAre(1)) << "nut 0 would land on its own side";
    // Drops the pending roll; otherwise the next roll() would get the 3 again.
    game.logic.NextPlayerTurn();
    game.logic.Turn = 0;
    game.roll(2);
    runner.Move();
    EXPECT_EQ(runner.Position(), 7);
    EXPECT_EQ(victim.Position(), -1) << "captured";
    EXPECT_FALSE(victim.inBoard);
    EXPECT_EQ(game.logic.Nuts[4]->Position(), 33);
    EXPECT_EQ(game.logic.Turn, 1);
}

TEST(MenschRules, GoalIsReachedExactlyAndEndsTheGame) {
    Game game(3);
    // All but nut 3 stand in the goal already. A 5 would take that one from 36 to 41, past the
    // last position, 40.
    auto& last = game.put(0, 0, 38);
    game.put(0, 1, 39);
    game.put(0, 2, 37);
    game.put(0, 3, 36);
    game.put(2, 0, 40);
    game.logic.players[2]->Nut_Win_Number = 1; // as after its own last move
    game.roll(5);
    EXPECT_THAT(game.movable(), ElementsAre()) << "beyond the last cell";
    game.logic.Turn = 0;
    // Nut 0 can go from 38 to 40, while the others would pass the end or land on their own side.
    // This frees 38, which nut 3 then reaches with the same number to end the game.
    game.roll(2);
    EXPECT_THAT(game.movable(), ElementsAre(0));
    last.Move();
    EXPECT_FALSE(game.logic.FinishGame);
    game.logic.Turn = 0;
    game.roll(2);
    game.logic.Nuts[3]->Move();
    EXPECT_TRUE(game.logic.FinishGame);
    EXPECT_EQ(game.logic.Winner_Chairnumber, 0);
    std::vector<int> ranking;
    for (const auto* player : game.logic.players)
        ranking.push_back(player->index);
    // Behind the winner the seats are ordered by nuts in the goal: seat 2 has one, seat 1 none.
    EXPECT_THAT(ranking, ElementsAre(0, 2, 1));
    EXPECT_EQ(game.roll(6), 0) << "no more rolls";
}

TEST(MenschRules, WaitingForASixMakesItLikelier) {
    Game game(1);
    // With a single seat the turn comes back after each failed roll, and each wait raises the
    // upper end by two. Values above 6 are read as 6, so an end of 10 gives a six for 6 to 10. The
    // end passed to range() is exclusive, hence the - 1.
    for (const int range : {6, 8, 10}) {
        game.roll(1);
        EXPECT_EQ(game.random.lastHigh - 1, range);
    }
    EXPECT_EQ(game.roll(12), 6) << "what lies above counts as a six";
    game.logic.Nuts[0]->Move();
    game.roll(1);
    EXPECT_EQ(game.random.lastHigh - 1, 6);
}

TEST(MenschBot, PrefersInThisOrder) {
    using Nuts = std::vector<std::pair<int, int>>; // nut among all, position on its path
    // Where a threatened nut stands matters: at 25 and 30 it is preferred to the goal, but at 14
    // it comes after a victim in its first half. In the second case the rivals stand on 23 and 29
    // of seat 0's path, just behind those two nuts.
    struct Case {
        const char* what;
        int roll;
        Nuts nuts;
        int expected;
    };
    // Seat 1's position 27 + n is seat 0's cell n, for n from 1 to 9; its position n is seat 0's 9 + n
    const Case cases[] = {
        {"a far victim before all", 2, {{0, 30}, {1, 1}, {5, 30}, {2, 36}}, 1},
        {"the threatened nut that is furthest", 2, {{0, 25}, {1, 30}, {2, 36}, {4, 14}, {5, 20}}, 1},
        {"the goal before a victim in its first half", 2, {{0, 9}, {1, 36}, {4, 2}}, 1},
        {"a victim in its first half before a threatened nut", 2, {{0, 9}, {1, 14}, {4, 2}, {5, 4}}, 0},
        {"a threatened nut before entering", 6, {{0, 12}, {4, 2}, {1, 15}}, 1},
        {"entering before advancing", 6, {{0, 5}}, 1},
        {"the front-most", 3, {{0, 5}, {2, 12}}, 2},
    };
    for (const auto& test : cases) {
        Game game;
        for (const auto& [nut, position] : test.nuts)
            game.put(nut / 4, nut % 4, position);
        game.random.next = {test.roll};
        auto& bot = *game.logic.PlayerBots[0];
        EXPECT_EQ(bot.ClickDice(), test.roll) << test.what;
        EXPECT_EQ(bot.MoveBestNut(), test.expected) << test.what;
        EXPECT_EQ(bot.MoveBestNut(), -1) << test.what << ": the roll is used";
    }
}

TEST(MenschBot, SixWithoutAMoveIsNothingToPlayButKeepsTheTurn) {
    Game game(2);
    // Even the rearmost nut would go from 35 to 41, one past the end.
    for (int nut = 0; nut < 4; ++nut)
        game.put(0, nut, 35 + nut);
    auto& bot = *game.logic.PlayerBots[0];
    game.random.next = {6};
    EXPECT_EQ(bot.ClickDice(), 6);
    EXPECT_EQ(bot.MoveBestNut(), -1);
    EXPECT_EQ(game.logic.Turn, 0);
}

TEST(MenschRules, SeededGamesEndWithTheirInvariants) {
    for (int seats = 1; seats <= 4; ++seats)
        for (int seed = 0; seed < 2000; ++seed) {
            SeededRandom random(seed);
            MenschLogic logic(seats, random);
            logic.GetTurn();
            int rolls = 0;
            while (!logic.FinishGame) {
                ASSERT_LT(++rolls, 20000) << seats << " seats, game " << seed;
                const int seat = logic.Turn;
                const int roll = logic.PlayerBots[seat]->ClickDice();
                ASSERT_TRUE(roll >= 1 && roll <= 6);
                // Seat 0 moves at random and the others by preference, so both ways of choosing
                // are run.
                const int moved = seat == 0 ? logic.PlayerBots[seat]->MoveRandomNut()
                                            : logic.PlayerBots[seat]->MoveBestNut();
                // This holds for a roll without a move too: unless it was a six, ClickDice() has
                // then passed the turn already, and the call to move must change nothing.
                ASSERT_EQ(logic.Turn, roll == 6 ? seat : (seat + 1) % seats);
                ASSERT_EQ(logic.Dice, 0);
                // -1 needs its own test, since -1 / 4 is 0 in C++ and would fit seat 0 alone.
                ASSERT_TRUE(moved == -1 || moved / 4 == seat);
                std::set<const MenschLogicCell*> taken;
                for (const auto* nut : logic.Nuts) {
                    ASSERT_EQ(nut->inBoard, nut->Position() >= 0);
                    ASSERT_EQ(nut->Win, nut->Position() >= MenschLogic::FirstGoal);
                    if (!nut->inBoard) continue;
                    ASSERT_TRUE(taken.insert(nut->My_Cell).second) << "two nuts on a cell";
                    ASSERT_EQ(nut->My_Cell->MyNut, nut);
                }
            }
            ASSERT_EQ(logic.players.front()->index, logic.Winner_Chairnumber);
        }
}

TEST(MenschMessage, TravelsUnderItsNames) {
    MenschAction request;
    request.RoomId = 7;
    request.ChairNumber = 2;
    EXPECT_EQ(Serializer::Serialize(request).toStdString(),
              R"({"Id":0,"RoomId":7,"UserId":0,"ChairNumber":2,"NutIndex":-1,"Turn":0})");
    // Nut 5 belongs to seat 1. While outside it reports its default cell, 10 - 1 = 9, and -1 for
    // its place on the path.
    const Game game;
    EXPECT_EQ(Serializer::Serialize(game.logic.GetNutsData({game.logic.Nuts[5]})).toStdString(),
              R"([{"Nutindex":1,"Defult_Cell_Index":9,"My_Cell_Index":9,"My_Cell_PlayerList_Index":-1,)"
              R"("List_Index":5,"inBoard":false,"CanMove":false,"Win":false}])");
}

} // namespace
