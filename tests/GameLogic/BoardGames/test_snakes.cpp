/*
 * Tests a race over cells 0 to 99 with jumps, by scripted rolls and whole seeded games. A roll
 * returns its number and the cell it led to before any jump, while the player's own cell already
 * shows the end of the jump. Players_Cell_Index, by contrast, still gives the mover's cell from
 * before the roll. The turn passes after a roll, except after a six under the bonus rule.
 */
#include "ScriptedRandom.h"

#include "Core/Records/Serializer.h"
#include "GameLogic/SnakesAndLadders/SnakeAndLaddersAction.h"
#include "GameLogic/SnakesAndLadders/SnakeAndLaddersLogic.h"

#include <gmock/gmock.h>

using namespace gamelogic;
using testing::ElementsAre;

namespace {

struct Game {
    explicit Game(int seats = 2, bool bonus = false, std::uint64_t seed = 1)
        : random(seed), logic(seats, random, bonus) {
        logic.turn = 0;
    }
    QList<int> roll(int value) {
        random.next = {value};
        return logic.TakeDice_And_MovePlayer();
    }
    // Places the player directly, without a roll and without passing the turn.
    void put(int seat, int cell) { logic.players[seat]->Mycell = &logic.cells[cell]; }
    int cellOf(int seat) const { return logic.players[seat]->cellIndex(); }

    // Must stand before logic, which takes it in its constructor.
    ScriptedRandom random;
    SnakeAndLaddersLogic logic;
};

TEST(SnakesRules, EveryJumpIsReportedAtItsFootAndLeadsOn) {
    const std::pair<int, int> jumps[] = {{3, 13},  {8, 30},  {19, 36}, {20, 41}, {27, 83}, {35, 56},
                                         {50, 72}, {70, 91}, {79, 98}, {46, 25}, {48, 10}, {57, 40},
                                         {60, 18}, {85, 23}, {92, 72}, {94, 74}, {97, 77}};
    for (const auto& [from, to] : jumps) {
        Game game;
        // A new player counts from -1, so a 4 reaches the jump on 3 without any placing. For the
        // others the player is put four cells before the foot.
        if (from > 3) game.put(0, from - 4);
        EXPECT_THAT(game.roll(4), ElementsAre(4, from));
        EXPECT_EQ(game.cellOf(0), to);
        EXPECT_EQ(game.logic.turn, 1);
    }
    const Game game;
    // As many as are listed above, so no cell has a jump that the table leaves out.
    EXPECT_EQ(std::ranges::count_if(game.logic.cells, [](const auto& cell) { return cell.nextcell; }), 17);
}

TEST(SnakesRules, LastCellIsReachedExactlyAndRanksTheSeats) {
    Game game(4);
    game.put(0, 95);
    game.put(1, 10);
    game.put(3, 10);
    // 95 + 5 = 100 lies past the last cell, 99, so the reported cell is the old one.
    EXPECT_THAT(game.roll(5), ElementsAre(5, 95)) << "too far: it stays";
    EXPECT_THAT(game.logic.Players_Cell_Index, ElementsAre(95, 10, -1, 10));
    EXPECT_EQ(game.logic.turn, 1);
    game.logic.turn = 0;
    EXPECT_THAT(game.roll(4), ElementsAre(4, 99));
    EXPECT_TRUE(game.logic.finishGame);
    QList<int> ranking;
    for (const auto* player : game.logic.players)
        ranking.append(player->index);
    EXPECT_THAT(ranking, ElementsAre(0, 1, 3, 2)) << "equals keep their order, who never entered comes last";
}

TEST(SnakesRules, SixEarnsARollOnlyWithTheBonusRule) {
    Game plain, bonus(2, true);
    plain.roll(6);
    EXPECT_EQ(plain.logic.turn, 1);
    bonus.put(0, 95);
    bonus.roll(6);
    EXPECT_EQ(bonus.logic.turn, 0) << "also when it could not be used";
    bonus.roll(1);
    EXPECT_EQ(bonus.logic.turn, 1);
}

TEST(SnakesRules, SeededGamesEndWithTheirInvariants) {
    for (int seats = 1; seats <= 6; ++seats)
        for (int seed = 0; seed < 2000; ++seed) {
            SeededRandom random(seed);
            SnakeAndLaddersLogic logic(seats, random);
            int rolls = 0;
            while (!logic.finishGame) {
                ASSERT_LT(++rolls, 20000) << seats << " seats, game " << seed;
                // Read before the roll, which passes the turn on.
                const int mover = logic.GetFirstTurn();
                const auto move = logic.TakeDice_And_MovePlayer();
                // Read after the roll, yet it is the cell from before it. It is -1 for a player
                // who has not entered, so a first roll of 4 must report cell 3.
                const int before = logic.Players_Cell_Index[mover];
                ASSERT_EQ(move[1], before + move[0] > 99 ? before : before + move[0]);
                if (!logic.finishGame) {
                    ASSERT_EQ(logic.turn, (mover + 1) % seats);
                }
            }
            // The list is ranked when the game ends, so the winner comes first.
            ASSERT_EQ(logic.players.front()->cellIndex(), 99);
            ASSERT_EQ(int(logic.players.size()), seats);
        }
}

TEST(SnakesMessage, RollRequestCarriesOnlyItsMembers) {
    SnakeAndLaddersAction action;
    action.RoomId = 7;
    action.ChairNumber = 1;
    action.Turn = 1;
    EXPECT_EQ(Serializer::Serialize(action).toStdString(),
              R"({"Id":0,"RoomId":7,"UserId":0,"ChairNumber":1,"Turn":1,"Dice":0,"FinishGame":false})");
}

} // namespace
