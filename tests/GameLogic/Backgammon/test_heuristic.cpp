#include "BackgammonTable.h"

#include "GameLogic/Backgammon/BackgamonLogicBot_GameSimulation.h"
#include "GameLogic/Backgammon/BackgamonLogicBot_MakeAllMoves.h"
#include "GameLogic/Backgammon/BackgamonLogicBot_PickMoves.h"
#include "GameLogic/Backgammon/BackgamonLogicBot_SetScoreToBotMove.h"
#include "GameLogic/Backgammon/BackgamonLogicplayer_bot.h"

#include <gmock/gmock.h>

namespace {

using Bot = BackgamonLogicBot;

//! A match whose white seat has a heuristic bot.
struct HeuristicTable : BackgammonTable {
    HeuristicTable() {
        model.SetPlayerBot(white, false, false, Bot::Difficulty::Hard);
        bot = model.players[white]->_AiBot.get();
        // As before each bot varies them
        bot->_setscoretobotmove->Weights = {{"_BlockLine", {12, 10, 7}},
                                            {"_KillEnemyNut", {15, 30, 7}},
                                            {"_SingleNutAtLine", {-8, -12, -8}},
                                            {"_SendNutsToWinLine", {5, 35, 50}},
                                            {"_AriveToWinLines", {25, 35, 50}}};
    }
    int score() {
        BackgamonLogicBot_BotMove move;
        bot->_setscoretobotmove->SetScore(move, model);
        trace = move.ScoreState;
        return move.Score;
    }
    Bot* bot;
    QString trace;
};

TEST(BackgammonHeuristic, TakesTheCandidateThatItsDifficultyAsksFor) {
    struct Case {
        int candidates;
        int easy, normal, hard; //!< positions in ascending order of the scores
    };
    for (const Case& c : {Case{1, 0, 0, 0}, Case{2, 0, 0, 1}, Case{5, 2, 3, 4}, Case{10, 4, 6, 9}}) {
        HeuristicTable table;
        std::vector<BackgamonLogicBot_BotMove> moves(c.candidates);
        for (int i = 0; i < c.candidates; ++i)
            moves[i].Score = c.candidates - i;
        const auto pick = [&](float difficulty) {
            return BackgamonLogicBot_PickMoves(*table.bot, difficulty).PickByDifficulty(moves)->Score - 1;
        };
        EXPECT_EQ(pick(0), c.easy);
        EXPECT_EQ(pick(50), c.normal);
        EXPECT_EQ(pick(100), c.hard);
    }
}

TEST(BackgammonHeuristic, PlaysAsManyDiceAsItCanAndEqualScoresKeepTheirOrder) {
    HeuristicTable table;
    auto& moves = table.bot->_botmakeallmoves->Moves;
    const auto add = [&](int score, int steps) {
        auto& move = moves.emplace_back();
        move.Score = score;
        move.index = static_cast<int>(moves.size()) - 1;
        for (int i = 0; i < steps; ++i)
            move.AddMove(0, i);
    };
    for (const auto& [score, steps] : {std::pair(99, 1), {7, 2}, {5, 2}, {7, 2}})
        add(score, steps);
    table.bot->_pickmoves->PickMove();
    EXPECT_EQ(table.bot->SelectedMove.index, 3);

    moves.clear();
    table.bot->_pickmoves->PickMove();
    EXPECT_EQ(table.bot->SelectedMove.index, 3) << "the last choice stays";
    EXPECT_EQ(table.bot->logs.last(), "\n >Errore! : Moves Are Null ;( !.");
}

TEST(BackgammonHeuristic, WeightsVaryByAFifth) {
    HeuristicTable table;
    int low = 99, high = 0;
    for (int i = 0; i < 500; ++i) {
        const int varied = table.bot->_pickmoves->ChangeBy20Percent(12);
        low = std::min(low, varied);
        high = std::max(high, varied);
    }
    EXPECT_EQ(low, 10);
    EXPECT_EQ(high, 14);
    EXPECT_EQ(table.bot->_pickmoves->ChangeBy20Percent(0), 0);
}

TEST(BackgammonHeuristic, Score) {
    struct Case {
        const char* name;
        Side whites, blacks;
        int score;
    };
    const std::vector<Case> cases{
        // Early. Points 12 x 4; home 25 x 7, black's two count; distance: the two on 0 weigh three times
        {"the start", {}, {}, 48 + 175 - (5 * 5 + 3 * 7 + 5 * 12 + 3 * 2 * 23)},
        // Late and passed. Off 2 x 50 x 13; home 50 x 2; distance 1 + 0, and a checker off counts 1 for it
        {"a race", {{22, 1}, {23, 1}}, {{0, 2}}, 1300 + 100 - 1 + 13},
        // Late. A run of six in front of black's rear checker; points 7 x 6; home 50 x 11; off 50 x 3
        {"a prime",
         {{17, 2}, {18, 2}, {19, 2}, {20, 2}, {21, 2}, {22, 2}},
         {{23, 1}},
         242 + 550 + 150 - 42 + 3},
        // Late. Black on the bar 7; a blot at home -24, under threat -8 - 20; home 50; off 50 x 14
        {"a blot under threat", {{20, 1}}, {{24, 1}}, 7 - 24 - 28 + 50 + 700 - 3 + 14},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        HeuristicTable table;
        if (!c.whites.empty()) table.set(c.whites, c.blacks);
        EXPECT_EQ(table.score(), c.score) << table.trace.toStdString();
    }
}

TEST(BackgammonHeuristic, ARollIsExploredAndLeftAsItWas) {
    HeuristicTable table;
    ASSERT_TRUE(table.roll(3, 1)); // the copy does not hear of a roll of given values
    table.bot->_gamesimulation->CloneTakeDice(white, 3, 1);
    const auto before = table.bot->SimulationCopy()->GetAllLinesData();
    table.bot->_botmakeallmoves->MakeMoves(table.dice().Active_Dices);
    EXPECT_EQ(table.bot->SimulationCopy()->GetAllLinesData(), before);
    EXPECT_EQ(table.bot->SimulationCopy()->dice_manager->Active_Dices.size(), 2u);
    std::array<int, 3> bySteps{};
    for (const auto& move : table.bot->_botmakeallmoves->Moves)
        ++bySteps[move.Moves.size()];
    EXPECT_EQ(bySteps[1], 4 + 3);
    EXPECT_GT(bySteps[2], 12);
}

TEST(BackgammonHeuristic, TheExplorationIsBounded) {
    HeuristicTable table;
    table.dice().RequestedDice = [] { return std::pair(1, 1); };
    table.model.turn = white;
    ASSERT_TRUE(table.dice().ClickDice(white));
    EXPECT_EQ(table.bot->SelectedMove.Moves.size(), 4);
    table.set({{0, 2}, {4, 2}, {7, 2}, {10, 2}, {13, 2}, {16, 2}, {19, 3}}, {{23, 15}});
    table.bot->_botmakeallmoves->MakeMoves(table.dice().Active_Dices);
    EXPECT_EQ(table.bot->_botmakeallmoves->Moves.size(), 501u);
}

// Refusing a double ends the round off the board: the bot's copy has to follow
TEST(BackgammonHeuristic, TheCopyFollowsTheMatch) {
    HeuristicTable table;
    const auto agree = [&] {
        return table.bot->SimulationCopy()->GetAllLinesData() == table.model.GetAllLinesData();
    };
    table.dice().RequestedDice = [] { return std::pair(6, 5); };
    ASSERT_TRUE(table.dice().ClickDice(white));
    ASSERT_TRUE(table.dice().MoveNut(0, 0));
    ASSERT_TRUE(table.dice().ClickUndo().Active);
    ASSERT_TRUE(table.dice().MoveNut(1, 11));
    ASSERT_TRUE(table.dice().MoveNut(0, 11));
    EXPECT_TRUE(agree());
    ASSERT_TRUE(table.dice().ClickDone(white));
    ASSERT_TRUE(table.model.Douve->DouveRequest(black));
    table.model.Douve->DouveResponse(false);
    EXPECT_TRUE(agree());
    ASSERT_TRUE(table.dice().ClickDice(black));
    EXPECT_EQ(table.bot->SimulationCopy()->GetActiveDicesData(), table.model.GetActiveDicesData());
}

TEST(BackgammonRearmost, TakesTheRearmostChecker) {
    BackgammonTable table;
    auto& whiteBot = *table.model.players[white]->bot;
    auto& blackBot = *table.model.players[black]->bot;
    EXPECT_EQ(blackBot.SetBotState(), 1906) << "not its turn";
    EXPECT_EQ(whiteBot.SetBotState(), 1902);
    ASSERT_TRUE(table.roll(6, 1));
    EXPECT_EQ(whiteBot.SetBotState(), 1904);
    EXPECT_EQ(whiteBot._Bot_ClickLine(), 0);
    ASSERT_TRUE(table.move(0, 6));
    ASSERT_TRUE(table.move(16, 1));
    EXPECT_EQ(whiteBot.SetBotState(), 1906);
    EXPECT_EQ(whiteBot.BotBehaviour.last(), "2_ClickDone [active dice was ended] 1906");
    ASSERT_TRUE(whiteBot._Bot_ClickDone());

    ASSERT_TRUE(table.roll(6, 1));
    EXPECT_EQ(blackBot._Bot_ClickLine(6), 23);
    EXPECT_EQ(blackBot._Bot_ClickLine(5), 12) << "23 is held by white's point on 18";
    table.set({{23, 15}}, {{24, 1}, {12, 14}}, black);
    EXPECT_EQ(blackBot._Bot_ClickLine(6), 24);
    table.model.FinishGame = black;
    EXPECT_EQ(whiteBot.SetBotState(), 1999);
}

} // namespace
