/*
 * Checks the rules of play on positions set by hand or taken from the opening: which lines may
 * move by a die, how a turn runs, and what hits, undo and the look-ahead for blocked dice leave
 * behind. White moves up the lines, enters from -1 and bears off at 24; black moves down, enters
 * from 24 and bears off at -1. A turn is a roll, a move for each die that can be used, and
 * ClickDone(). If nothing can move at all, the roll itself passes the turn.
 */
#include "BackgammonTable.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST(BackgammonRules, StartPosition) {
    BackgammonTable table;
    const auto board = table.model.GetAllLinesData()[0];
    EXPECT_EQ(board[23], QList({0, 1}));
    EXPECT_EQ(board[0], QList({28, 29}));
    EXPECT_EQ(table.model.nuts[28]->Name, "Nut_wite_28");
    for (const auto* player : table.model.players) {
        EXPECT_EQ(player->nuts.size(), 15u);
        EXPECT_EQ(player->state, NutState::InBoard);
        EXPECT_EQ(player->playerState, PlayerState::NotTurn);
    }
}

TEST(BackgammonRules, FirstMoverIsDrawnOnce) {
    SeededRandom random(1);
    std::array<int, 2> drawn{};
    for (int i = 0; i < 100; ++i) {
        BackgamonLogic model(1, random);
        // No seat is to move until GetTurn() draws one, and -1 must not pass for a seat here.
        EXPECT_FALSE(model.dice_manager->ClickDice(-1));
        const int turn = model.GetTurn();
        ASSERT_EQ(model.GetTurn(), turn);
        ++drawn[turn];
    }
    // All models draw from one generator, so this looks at a single sequence of 100 draws; each
    // seat must get more than a quarter of them.
    EXPECT_GT(drawn[0], 25);
    EXPECT_GT(drawn[1], 25);
    BackgamonLogic undrawn(1, random);
    EXPECT_EQ(undrawn.SetTurn(), 0);
}

// A table of positions: which lines may move by a die
struct LineCase {
    const char* name;
    Side whites, blacks;
    int turn, die;
    // Lines whose top checker counts as having hit in the home lines this turn. It may move on,
    // but neither bear off nor join its own side.
    std::vector<int> killers;
    // In ascending order, with the bar as -1 or 24; empty when nothing can move.
    std::vector<int> expected;
};

TEST(BackgammonRules, LinesThatMayMove) {
    // The target is line plus die for white and line minus die for black, and two enemy checkers
    // close it: 5 + 3 = 8 is blocked by two, open with one. Bearing off needs the whole side in
    // its last six lines. A die larger than needed works only from the farthest line that no
    // killer holds: with a 3, the checkers on 23 must stay while 18 is occupied, though 18 itself
    // can go to 21.
    const std::vector<LineCase> cases{
        {"a made point blocks", {{5, 1}, {18, 14}}, {{8, 2}, {0, 13}}, white, 3, {}, {18}},
        {"a blot is hit", {{5, 1}, {18, 14}}, {{8, 1}, {0, 14}}, white, 3, {}, {5, 18}},
        {"no bearing off with a checker outside", {{5, 1}, {22, 14}}, {{0, 15}}, white, 2, {}, {5}},
        {"white enters, nothing else moves", {{-1, 1}, {5, 14}}, {{0, 15}}, white, 4, {}, {-1}},
        {"white's entry is closed", {{-1, 1}, {5, 14}}, {{3, 2}, {0, 13}}, white, 4, {}, {}},
        {"black enters on 18", {{0, 15}}, {{24, 1}, {5, 14}}, black, 6, {}, {24}},
        {"a die too large takes the farthest", {{22, 1}, {23, 2}}, {{0, 15}}, white, 6, {}, {22}},
        {"or the next when that is a killer", {{22, 1}, {23, 2}}, {{0, 15}}, white, 6, {22}, {23}},
        {"all killers: none", {{22, 1}, {23, 1}}, {{0, 15}}, white, 6, {22, 23}, {}},
        {"a farther checker keeps the near one", {{18, 2}, {23, 2}}, {{0, 15}}, white, 3, {}, {18}},
        {"black bears off exactly", {{23, 15}}, {{2, 1}, {4, 1}}, black, 3, {}, {2, 4}},
        {"black bears off from the farthest", {{23, 15}}, {{2, 1}, {1, 1}}, black, 5, {}, {2}},
        {"an exact killer stays", {{20, 1}, {19, 1}}, {{0, 15}}, white, 4, {20}, {19}},
        {"a killer joins no own checker", {{9, 1}, {20, 1}, {22, 13}}, {{0, 15}}, white, 2, {20}, {9}},
        {"a killer goes to an empty line", {{9, 1}, {20, 14}}, {{0, 15}}, white, 2, {20}, {9, 20}},
        {"a killer hits again", {{9, 1}, {20, 14}}, {{22, 1}, {0, 14}}, white, 2, {20}, {9, 20}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        BackgammonTable table;
        table.set(c.whites, c.blacks, c.turn);
        for (const int line : c.killers)
            table.makeKiller(line);
        EXPECT_EQ(table.lines(c.die), c.expected);
    }
}

// The lines that each die can leave in the opening, for white; black's are the mirror image
TEST(BackgammonRules, OpeningPlays) {
    // Black's points stand in the way on 5, 12 and 23; the 6 from 18 would leave the board
    const std::array<std::vector<int>, 6> byDie{{
        {0, 16, 18},
        {0, 11, 16, 18},
        {0, 11, 16, 18},
        {0, 11, 16, 18},
        {11, 16},
        {0, 11, 16},
    }};
    for (int turn : {white, black})
        for (int first = 1; first <= 6; ++first)
            for (int second = 1; second <= 6; ++second) {
                SCOPED_TRACE(testing::Message() << "seat " << turn << ": " << first << "-" << second);
                BackgammonTable table;
                table.model.turn = turn;
                ASSERT_TRUE(table.roll(first, second));
                const auto& dice = table.dice().Active_Dices;
                EXPECT_EQ(dice.size(), first == second ? 4u : 2u);
                // The larger die is selected first, wherever it stands in the roll: 3-5 selects
                // dice[1], 5-3 dice[0]. A double selects the last of its four dice.
                EXPECT_EQ(table.dice().SelectedDice, first == second  ? dice[3]
                                                     : first > second ? dice[0]
                                                                      : dice[1]);
                for (const int value : {first, second}) {
                    auto expected = byDie[value - 1];
                    if (turn == black) {
                        for (int& line : expected)
                            line = 23 - line;
                        // Mirroring turns the order round, 0 16 18 into 23 7 5, so the list is
                        // reversed to ascend again.
                        std::ranges::reverse(expected);
                    }
                    EXPECT_EQ(table.lines(value), expected) << "die " << value;
                }
            }
}

TEST(BackgammonRules, ATurn) {
    BackgammonTable table;
    EXPECT_FALSE(table.dice().ClickDice(black));
    // ClickDice() takes its values from this hook, so die 0 is the 3 and die 1 the 5 in the calls
    // below.
    table.dice().RequestedDice = [] { return std::pair(3, 5); };
    ASSERT_TRUE(table.dice().ClickDice(white));
    EXPECT_EQ(table.model.GetActiveDicesData(), QList<QList<int>>({{0, 1}, {3, 5}}));
    EXPECT_FALSE(table.dice().ClickDice(white)) << "dice are in play";
    EXPECT_FALSE(table.dice().ClickDone(white));

    // MoveNut() takes the index of a die, not its value, and then the line. A bad line is refused
    // without a log entry, while an index outside the roll leaves one.
    EXPECT_FALSE(table.dice().MoveNut(0, 3)) << "an empty line";
    EXPECT_FALSE(table.dice().MoveNut(0, 24)) << "black's bar";
    EXPECT_FALSE(table.dice().MoveNut(0, 99));
    EXPECT_TRUE(table.model.LogicLogs.isEmpty());
    EXPECT_FALSE(table.dice().MoveNut(2, 0)) << "a die that was not rolled";
    EXPECT_EQ(table.model.LogicLogs,
              QStringList("SelectedDice is Null DiceManager/MoveNut/[Input dice_index : 2 ]"));

    // The 3 goes from 16 to 19 and the 5 from 11 to 16. With both dice used the turn waits for
    // ClickDone().
    ASSERT_TRUE(table.dice().MoveNut(0, 16));
    ASSERT_TRUE(table.dice().MoveNut(1, 11));
    EXPECT_EQ(table.state(white), PlayerState::CanClickDone);
    EXPECT_FALSE(table.dice().ClickDone(black));
    ASSERT_TRUE(table.dice().ClickDone(white));
    EXPECT_EQ(table.model.turn, black);
    EXPECT_EQ(table.state(black), PlayerState::CanTakeDice);
    // A finished turn cannot be taken back: the undo record is empty again.
    EXPECT_EQ(table.dice().ClickUndo(), BackgamonLogic_Undo_Data());
}

TEST(BackgammonRules, ARollWithoutAMovePassesTheTurn) {
    BackgammonTable table;
    // Entering with 4 or 5 means landing on 3 or 4, and black holds both with two checkers.
    // Nothing else may move while a checker is on the bar, so the roll ends the turn without
    // ClickDone().
    table.set({{-1, 1}, {18, 14}}, {{3, 2}, {4, 2}, {0, 11}});
    ASSERT_TRUE(table.roll(4, 5));
    EXPECT_EQ(table.model.turn, black);
    EXPECT_EQ(table.state(black), PlayerState::CanTakeDice);
    EXPECT_TRUE(table.model.ResetBotTimer);
    EXPECT_THAT(table.dice().Active_Dices, IsEmpty());
    // The dice have left Active_Dices, but the seat's own list still shows why they were not
    // played.
    EXPECT_EQ(table.dice().Player_0_Dice[0]->Mode, DiceMode::CantMove);
}

TEST(BackgammonRules, ADieThatCannotFollowEndsTheTurn) {
    BackgammonTable table;
    // 0 + 2 hits the single checker there, and 2 + 5 = 7 is closed just as 0 + 5 is.
    table.set({{0, 1}}, {{2, 1}, {5, 2}, {7, 2}, {23, 10}});
    // 5 is blocked at once, and after the 2 as well
    ASSERT_TRUE(table.roll(5, 2));
    EXPECT_EQ(table.dice().Player_0_Dice[0]->Mode, DiceMode::CantMove);
    // The larger die would normally be selected; it is passed over because it cannot move.
    EXPECT_EQ(table.dice().SelectedDice->dice, 2);
    ASSERT_TRUE(table.move(0, 2));
    EXPECT_EQ(table.state(white), PlayerState::CanClickDone);
    ASSERT_TRUE(table.dice().ClickDone(white));
    EXPECT_EQ(table.dice().Player_0_Dice[0]->Mode, DiceMode::EndTurn);
}

TEST(BackgammonRules, HitsAndKillers) {
    BackgammonTable table;
    // 8 + 2 hits outside white's last six lines, 17 + 3 = 20 inside them. Only the second hit
    // marks a killer, and ClickDone() takes the mark away again.
    table.set({{8, 1}, {17, 1}, {0, 13}}, {{10, 1}, {20, 1}, {1, 13}});
    ASSERT_TRUE(table.roll(2, 3));
    ASSERT_TRUE(table.move(8, 2));
    EXPECT_FALSE(table.model.board_lines[10]->Top()->Killer);
    EXPECT_EQ(table.model.players[black]->state, NutState::Dead);
    ASSERT_TRUE(table.move(17, 3));
    EXPECT_TRUE(table.model.board_lines[20]->Top()->Killer);
    EXPECT_EQ(table.model.dead_lines[black]->nuts.size(), 2u);
    ASSERT_TRUE(table.dice().ClickDone(white));
    EXPECT_FALSE(table.model.board_lines[20]->Top()->Killer);
}

// Hitting while bearing off must not leave a die that only the killer could play: the turn would never end
TEST(BackgammonRules, AKillerThatCannotMoveOnLetsTheTurnEnd) {
    BackgammonTable table;
    // 18 + 2 = 20 hits and makes a killer. The 6 could then only bear it off, which a killer may
    // not do.
    table.set({{18, 1}}, {{20, 1}, {0, 14}});
    ASSERT_TRUE(table.roll(2, 6));
    ASSERT_TRUE(table.move(18, 2));
    EXPECT_EQ(table.dice().Active_Dices.front()->Mode, DiceMode::CantMove);
    EXPECT_EQ(table.state(white), PlayerState::CanClickDone);
    EXPECT_TRUE(table.dice().ClickDone(white));
}

TEST(BackgammonRules, Undo) {
    struct Case {
        const char* name;
        Side whites, blacks;
        int turn, line, die;
        bool hits;
        // The lines the move left and reached, as undo reports them. A checker borne off is given
        // 24 or -1 even when the die would carry it farther, as in 1 - 4 = -3.
        int passLine, frontLine;
    };
    const std::vector<Case> cases{
        {"a quiet move", {{3, 15}}, {{23, 15}}, white, 3, 4, false, 3, 7},
        {"a hit on the home lines", {{15, 15}}, {{19, 1}, {0, 14}}, white, 15, 4, true, 15, 19},
        {"white's entry", {{-1, 1}, {10, 14}}, {{3, 1}, {0, 14}}, white, -1, 4, true, -1, 3},
        {"black's entry", {{0, 15}}, {{24, 1}, {10, 14}}, black, 24, 4, false, 24, 20},
        {"white bears off", {{20, 15}}, {{0, 15}}, white, 20, 4, false, 20, 24},
        {"black bears off past the edge", {{23, 15}}, {{1, 15}}, black, 1, 4, false, 1, -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        BackgammonTable table;
        table.set(c.whites, c.blacks, c.turn);
        const auto before = table.model.GetAllLinesData();
        ASSERT_TRUE(table.roll(4, 1));
        const int nut = table.model.board_lines[std::clamp(c.line, 0, 23)]->index == c.line
                            ? table.model.board_lines[c.line]->Top()->Index
                            : table.model.dead_lines[c.turn]->Top()->Index;
        ASSERT_TRUE(table.move(c.line, c.die));
        // The captured checker lies on top of the other side's bar; -1 stands for no hit.
        const int hit = c.hits ? table.model.dead_lines[1 - c.turn]->Top()->Index : -1;
        // Dice indices run on through both seats, white's from 0 and black's from 4. The 4 is
        // rolled first, so it has the first index of its seat.
        const int die = c.turn == white ? 0 : 4;
        EXPECT_EQ(table.dice().ClickUndo(),
                  (BackgamonLogic_Undo_Data{false, true, nut, hit, c.passLine, c.frontLine, die}));
        EXPECT_EQ(table.model.GetAllLinesData(), before);
        EXPECT_EQ(table.state(c.turn), PlayerState::CanPlayNut);
        // The one move is already back, so a second undo finds nothing. The die is free again,
        // which lets the same move be repeated.
        EXPECT_FALSE(table.dice().ClickUndo().Active);
        EXPECT_TRUE(table.move(c.line, c.die));
    }
}

TEST(BackgammonRules, BlockerGradesDice) {
    using Problem = BackgamonLogic_Dice::DiceProblem;
    BackgammonTable table;
    // Only a 6 can start; from 0 the 5 can follow, from 11 it cannot
    table.set({{0, 1}, {11, 1}}, {{5, 2}, {16, 2}, {22, 2}});
    ASSERT_TRUE(table.roll(5, 6));
    const auto before = table.model.GetAllLinesData();
    auto& blocker = *table.dice().test_dice;
    const auto* five = table.dice().Active_Dices[0];
    const auto* six = table.dice().Active_Dices[1];
    blocker.run_checkdice_inNextmove();
    EXPECT_EQ(table.model.GetAllLinesData(), before);
    // The 6 from 11 leads to 17, where the 5 would need 22, held by black, and the checker on 0 is
    // stopped on 5. After the 6 from 0, the 5 can go from 6 to 11. One bad start out of two is a
    // little problem.
    EXPECT_THAT(six->blockedline, ElementsAre(table.model.board_lines[11]));
    EXPECT_EQ(six->problem_mode, Problem::little_Problem);
    EXPECT_EQ(five->problem_mode, Problem::No_Problem);
    EXPECT_TRUE(table.model.board_lines[11]->Active) << "the rules still allow it";
    blocker.run_checkdice_inNextmove();
    EXPECT_EQ(six->problem_mode, Problem::Full_Problem) << "records add up";

    ASSERT_TRUE(table.move(0, 6));
    blocker.run_checkdice_inNextmove();
    EXPECT_EQ(six->blockedline.size(), 2u) << "nothing to check with a single die";
}

} // namespace
