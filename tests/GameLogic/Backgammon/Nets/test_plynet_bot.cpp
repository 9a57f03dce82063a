#include "GameLogic/Backgammon/Nets/NetErrors.h"
#include "GameLogic/Backgammon/Nets/PlyNetBot.h"
#include "GameLogic/Backgammon/Nets/PlyNetDemo.h"
#include "GameLogic/Random.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <numeric>
#include <sstream>

namespace {

using namespace VelkPlyNet;
using Result = PlyNetEngine::Result;

Side side(const std::map<int, int>& counts) {
    Side result{};
    for (const auto& [index, count] : counts)
        result[index] = count;
    return result;
}

const Side opening = side({{5, 5}, {7, 3}, {12, 5}, {23, 2}});

PlyNetBot& bot() {
    static const auto loaded = PlyNetBot::Load(":/assets/packaged/plynet.weights");
    return *loaded;
}

TEST(PlyNetEngine, ClassifiesPositions) {
    const std::vector<std::tuple<Side, Side, PosClass>> cases{
        {opening, opening, PosClass::Contact},
        {side({}), opening, PosClass::Over},
        {side({{11, 2}, {5, 9}}), side({{11, 9}}), PosClass::Race},
        {side({{11, 9}}), side({{12, 9}}), PosClass::Contact},
        {side({{23, 6}}), opening, PosClass::Crashed},
        {opening, side({{23, 1}, {0, 8}, {4, 6}}), PosClass::Contact},
        {opening, side({{23, 1}, {0, 9}, {4, 5}}), PosClass::Crashed},
        {opening, side({{23, 1}, {0, 5}, {1, 5}, {4, 4}}), PosClass::Crashed},
        {opening, side({{23, 1}, {0, 1}, {1, 8}, {4, 5}}), PosClass::Contact},
        {opening, side({{23, 1}, {0, 1}, {1, 9}, {4, 3}}), PosClass::Crashed},
    };
    for (std::size_t i = 0; i < cases.size(); ++i) {
        const auto& [waiting, onRoll, kind] = cases[i];
        EXPECT_EQ(PlyNetEngine::Classify({waiting, onRoll}), kind) << i;
    }
}

TEST(PlyNetEngine, CorrectsWhatCannotBe) {
    const auto corrected = [](const Board& board, Result r) {
        PlyNetEngine::Sanity(board, r);
        return r;
    };
    const Result doubtful{0.6f, 0.9f, 0.2f, 0.8f, 0.00005f};
    // Contact: gammons only within wins and losses
    EXPECT_EQ(corrected({opening, opening}, doubtful), (Result{0.6f, 0.6f, 0.2f, 1 - 0.6f, 0}));
    // One checker to bear off against fifteen far away, and the reverse
    EXPECT_EQ(corrected({side({{11, 15}}), side({{0, 1}})}, doubtful), (Result{1, 1, 0, 0, 0}));
    EXPECT_EQ(corrected({side({{0, 1}}), side({{11, 15}})}, doubtful)[0], 0);
    // Who has borne off a checker loses no gammon
    EXPECT_EQ(corrected({side({{5, 14}}), opening}, doubtful)[1], 0);
}

TEST(PlyNetBot, PlaysLegallyThroughWholeGames) {
    gamelogic::SeededRandom random(11);
    for (int game = 0; game < 20; ++game) {
        BackgammonBoard board = BackgammonBoard::Opening();
        Player mover = game % 2 ? Player::White : Player::Black;
        int turns = 0;
        const auto left = [](const std::vector<int>& points, int bar) {
            return std::accumulate(points.begin(), points.end(), bar);
        };
        while (left(board.White, board.WhiteBar) > 0 && left(board.Black, board.BlackBar) > 0) {
            ASSERT_LT(++turns, 500);
            const MoveDecision decision =
                bot().Choose(board, random.range(1, 7), random.range(1, 7), mover, 0);
            Demo::Program::CheckLegal(board, mover, decision);
            const bool white = mover == Player::White;
            for (const CheckerClick& click : decision.Clicks) {
                auto& own = white ? board.White : board.Black;
                auto& other = white ? board.Black : board.White;
                --(click.From == 0 ? (white ? board.WhiteBar : board.BlackBar) : own[click.From]);
                if (click.To < 0) continue;
                (white ? board.BlackBar : board.WhiteBar) += other[click.To];
                other[click.To] = 0;
                ++own[click.To];
            }
            mover = white ? Player::Black : Player::White;
        }
    }
}

TEST(PlyNetBot, AnswersInWhitesNumbering) {
    using Clicks = std::vector<CheckerClick>;
    BackgammonBoard board;
    board.WhiteBar = 1;
    board.Black[1] = 2;
    MoveDecision decision = bot().Choose(board, 3, 3, Player::White, 2);
    EXPECT_EQ(decision.Clicks, (Clicks{{3, 0, 0, 22}, {3, 1, 22, 19}, {3, 2, 19, 16}, {3, 3, 16, 13}}));
    EXPECT_EQ(decision.Describe(), "تاس 3: خانه بار -> 22 | تاس 3: خانه 22 -> 19 | تاس 3: خانه 19 -> 16 | "
                                   "تاس 3: خانه 16 -> 13");
    board = {};
    board.White[2] = 1;
    board.Black[24] = 15;
    decision = bot().Choose(board, 5, 5, Player::White, 0);
    EXPECT_EQ(decision.Clicks, (Clicks{{5, 0, 2, -1}}));
    EXPECT_EQ(decision.Equity, 2);
    EXPECT_EQ(decision.WinProbability, 1);
    EXPECT_EQ(bot().Choose(board, 6, 1, Player::Black, 0).Clicks, (Clicks{{6, 0, 24, -1}, {1, 1, 24, -1}}));
    EXPECT_EQ(decision.Clicks.front().ToString(), "die 5 (slot 0): 2 -> off");
}

TEST(PlyNetBot, RefusesImpossibleQuestions) {
    const std::vector<std::pair<std::function<void(BackgammonBoard&)>, std::string>> cases{
        {[](auto& b) { b.White.pop_back(); },
         "White and Black must be length 25 (index 0 unused, points 1..24)."},
        {[](auto& b) { b.White[0] = 1; }, "Index 0 is unused. Put checkers on points 1..24."},
        {[](auto& b) { b.BlackBar = -1; }, "Bar counts cannot be negative."},
        {[](auto& b) { b.Black[2] = -1; }, "Checker counts cannot be negative."},
        {[](auto& b) { b.Black[13] = 1; }, "Point 13 has both colors."},
        {[](auto& b) { b.WhiteBar = 1; },
         "A player cannot have more than 15 checkers on the board and the bar."},
        {[](auto& b) { b.White[24] = b.WhiteBar = 2147483647; },
         "A player cannot have more than 15 checkers on the board and the bar."},
    };
    for (const auto& [spoil, message] : cases) {
        BackgammonBoard board = BackgammonBoard::Opening();
        spoil(board);
        try {
            bot().Choose(board, 1, 2, Player::White);
            ADD_FAILURE() << "accepted: " << message;
        } catch (const std::invalid_argument& error) {
            EXPECT_EQ(error.what(), message);
        }
    }
    EXPECT_THROW(bot().Choose(BackgammonBoard::Opening(), 0, 2, Player::White), std::out_of_range);
}

TEST(PlyNetBot, LooksForItsWeights) {
    PlyNetBot::WeightsPathOverride = "/nowhere/plynet.weights";
    try {
        PlyNetBot::Load();
        ADD_FAILURE() << "searched elsewhere";
    } catch (const gamelogic::FileNotFoundError& error) {
        EXPECT_STREQ(error.what(), "plynet.weights was not found.");
        EXPECT_EQ(error.fileName, "/nowhere/plynet.weights");
    }
    PlyNetBot::WeightsPathOverride.clear();
    const auto found = PlyNetBot::Load();
    found->setPlies(5);
    EXPECT_EQ(found->Plies(), 2);
    found->setPlies(-1);
    EXPECT_EQ(found->Plies(), 0);
}

TEST(PlyNetBot, TheDemonstrationPrintsLegalMoves) {
    std::ostringstream out;
    EXPECT_EQ(Demo::Program::Main(out), 0);
    EXPECT_NE(out.str().find("bar closed 6-5 has move: false (حرکت قانونی وجود ندارد.)"), std::string::npos);
    std::size_t legal = 0;
    for (auto at = out.str().find("are legal"); at != std::string::npos;
         at = out.str().find("are legal", at + 1))
        ++legal;
    EXPECT_EQ(legal, 4u);
}

} // namespace
