#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"

#include <gtest/gtest.h>

#include <map>

namespace {

using Engine = gamelogic::OutcomeNetEngine;
using Lines = std::array<int, 24>;

Lines lines(const std::map<int, int>& counts) {
    Lines result{};
    for (const auto& [line, count] : counts)
        result[line] = count;
    return result;
}

//! The inputs that are not 0, by position.
template <typename Inputs>
std::map<int, float> set(const Inputs& inputs) {
    std::map<int, float> result;
    for (std::size_t i = 0; i < inputs.size(); ++i)
        if (inputs[i] != 0) result[static_cast<int>(i)] = inputs[i];
    return result;
}

const Lines whiteOpening = lines({{18, 5}, {16, 3}, {11, 5}, {0, 2}});
const Lines blackOpening = lines({{23, 2}, {12, 5}, {7, 3}, {5, 5}});

// The same position with the colours exchanged must look the same to the networks
TEST(OutcomeNet, BothColoursSeeTheBoardFromTheirOwnHome) {
    const Lines white = lines({{20, 1}, {3, 4}});
    const Lines black = lines({{23, 2}, {5, 3}});
    const Lines whiteMirrored = lines({{0, 2}, {18, 3}});
    const Lines blackMirrored = lines({{3, 1}, {20, 4}});
    const Engine::Pips pips = Engine::ToPips(white, 2, black, 1, true);
    EXPECT_EQ(pips, Engine::ToPips(whiteMirrored, 1, blackMirrored, 2, false));
    Engine::Pips expected{};
    expected[4] = 1;
    expected[21] = 4;
    expected[1] = -2;
    expected[19] = -3;
    expected[25] = 2;
    expected[0] = -1;
    EXPECT_EQ(pips, expected);
    EXPECT_EQ(Engine::PlyNetToPips(Engine::PipsToPlyNet(pips)), pips);
    EXPECT_EQ(Engine::Off(pips), (std::array{8, 9}));
}

TEST(OutcomeNet, EncodesAContactPosition) {
    Engine::Pips pips{};
    pips[25] = 1;
    pips[1] = 2;
    pips[24] = 5;
    pips[0] = -3;
    pips[2] = -1;
    EXPECT_TRUE(Engine::IsContact(pips));
    const std::map<int, float> expected{
        {0, 7},   {1, 11},  // borne off, as they are
        {2, 1},             // one on x's bar
        {7, 1},             // two on x's ace point
        {100, 1}, {101, 2}, // five on x's 24-point
        {104, 1},           // three on o's bar: none beyond the third
        {110, 1},           // a blot of o on x's two-point
    };
    EXPECT_EQ(set(Engine::ContactInputs(pips, 7, 11)), expected);
}

TEST(OutcomeNet, EncodesARace) {
    Engine::Pips pips{};
    pips[1] = 4;
    pips[6] = 1;
    pips[20] = -2;
    pips[24] = -3;
    EXPECT_FALSE(Engine::IsContact(pips));
    const std::map<int, float> expected{{0, 10}, {1, 10}, {4, 1}, {5, 1}, {22, 1}, {167, 1}, {184, 1}};
    EXPECT_EQ(set(Engine::RaceInputs(pips, 10, 10)), expected);
}

TEST(OutcomeNet, KnowsWhatAFinishedGameIsWorth) {
    struct Case {
        int xOff, oOff, index, count;
        float equity;
    };
    // The last two fields put checkers of the loser on the board
    for (const Case& c : {Case{15, 3, 20, -12, 1}, Case{15, 0, 7, -15, 2}, Case{15, 0, 6, -15, 3},
                          Case{15, 0, 0, -15, 3}, Case{1, 15, 20, 14, -1}, Case{0, 15, 18, 15, -2},
                          Case{0, 15, 19, 15, -3}, Case{0, 15, 25, 15, -3}}) {
        Engine::Pips pips{};
        pips[c.index] = c.count;
        const auto value = Engine::Exact(pips, c.xOff, c.oOff);
        EXPECT_EQ(value.equity, c.equity) << c.index;
        EXPECT_EQ(value.win, c.equity > 0 ? 1 : 0);
    }
}

TEST(OutcomeNet, EasierBotsDrawAmongCloseMoves) {
    const std::vector<float> equities{0.5f, 0.1f, 0.15f, 0.2f, 0.1f};
    for (int i = 0; i < 1000; ++i) {
        const double draw = i / 1000.0;
        const int normal = Engine::PickWithinGap(equities, 0.1f, 50, draw);
        EXPECT_TRUE(normal == 1 || normal == 4) << draw;
        EXPECT_NE(Engine::PickWithinGap(equities, 0.1f, 0, draw), 0) << draw;
    }
    EXPECT_EQ(Engine::PickWithinGap(equities, 0.1f, 0, 0.999), 4);
    // Weights 1, e^(-5/6), e^(-5/3), 1: the second move begins at 1 / 2.62
    EXPECT_EQ(Engine::PickWithinGap(equities, 0.1f, 0, 0.37), 1);
    EXPECT_EQ(Engine::PickWithinGap(equities, 0.1f, 0, 0.39), 2);
}

TEST(OutcomeNet, PlaysTheLinesOfTheModel) {
    const auto entering = Engine::Choose(lines({}), 1, lines({{23, 2}}), 0, 3, 3, true);
    EXPECT_EQ(entering.Die, (std::vector{3, 3, 3, 3}));
    EXPECT_EQ(entering.FromLine, (std::vector{-1, 2, 5, 8}));
    EXPECT_EQ(entering.ToLine, (std::vector{2, 5, 8, 11}));

    const auto winning = Engine::Choose(lines({{0, 15}}), 0, lines({{2, 1}}), 0, 6, 6, false);
    ASSERT_TRUE(winning.HasMove);
    EXPECT_EQ(winning.Die, std::vector{6});
    EXPECT_EQ(winning.FromLine, std::vector{2});
    EXPECT_EQ(winning.ToLine, std::vector{-1});
    EXPECT_EQ(winning.Win, 1);
    EXPECT_EQ(winning.Equity, 3);

    const Lines closed = lines({{0, 2}, {1, 2}, {2, 2}, {3, 2}, {4, 2}, {5, 2}});
    for (const auto& play : {Engine::Choose(lines({{20, 3}}), 1, closed, 0, 6, 5, true),
                             Engine::Choose(whiteOpening, 0, blackOpening, 0, 0, 5, true),
                             Engine::Choose(whiteOpening, 0, blackOpening, 0, 1, 7, true)}) {
        EXPECT_FALSE(play.HasMove);
        EXPECT_TRUE(play.Die.empty());
    }
}

// What any good player plays, and the mirror image for black
TEST(OutcomeNet, TheShippedNetworksKnowTheOpening) {
    struct Case {
        int die1, die2;
        std::vector<int> from, to;
    };
    for (const Case& c :
         {Case{3, 1, {16, 18}, {19, 19}}, Case{4, 2, {16, 18}, {20, 20}}, Case{6, 1, {11, 16}, {17, 17}}}) {
        const auto white = Engine::Choose(whiteOpening, 0, blackOpening, 0, c.die1, c.die2, true);
        EXPECT_EQ(white.FromLine, c.from) << c.die1 << c.die2;
        EXPECT_EQ(white.ToLine, c.to) << c.die1 << c.die2;
        const auto black = Engine::Choose(whiteOpening, 0, blackOpening, 0, c.die1, c.die2, false);
        EXPECT_EQ(black.ToLine[0], 23 - c.to[0]);
        EXPECT_EQ(black.Equity, white.Equity);
    }
    EXPECT_TRUE(Engine::IsReady());
    EXPECT_THROW(Engine::UseWeights({}, "x"), std::invalid_argument);
    EXPECT_THROW(Engine::UseWeights("x", "x"), std::runtime_error);
    EXPECT_TRUE(Engine::IsReady());
}

} // namespace
