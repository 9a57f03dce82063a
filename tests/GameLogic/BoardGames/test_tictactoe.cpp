/*
 * Tests a tic-tac-toe in which a player holds at most three marks and a fourth lifts the oldest.
 * GetCellClick() checks a click, places the mark of the side to move and looks for a line; a win
 * scores the round and either clears the board or ends the game. The bot plays X and only names a
 * cell, which the test must then click itself. After the single rules, whole games against random
 * moves compare the bot's choices with a direct search.
 */
#include "ScriptedRandom.h"

#include "Core/Records/Serializer.h"
#include "GameLogic/TicTacToe/TicTacToeAction.h"
#include "GameLogic/TicTacToe/TikTokToeLogicBot.h"

#include <gmock/gmock.h>

#include <algorithm>

using namespace gamelogic;
using testing::AnyOf;
using testing::ElementsAre;

namespace {

// The marks also serve as indices into Players.
constexpr quint8 O = TikTokToeLogic::O, X = TikTokToeLogic::X, none = TikTokToeLogic::none;

struct Game {
    explicit Game(quint8 rounds = 3, quint8 first = O, std::uint64_t seed = 1)
        : random(seed), logic(rounds, random) {
        // Replaces the draw of the first side; passing none leaves that to GetStartTurn().
        logic.Turn = TikTokToeLogic::mode(first);
    }
    // Places marks for both sides alternately, beginning with the one to move. A fatal assertion
    // only returns from its own function, so after a refused click the calling test still goes on,
    // with the failure recorded.
    void play(std::initializer_list<int> cells) {
        for (const int cell : cells)
            ASSERT_NE(logic.GetCellClick(quint8(cell)), none) << "cell " << cell;
    }
    quint8 botCell() { return logic.bot->Play(logic.Cells, held(X), held(O)); }
    const QList<int>& held(quint8 mark) const { return logic.Players[mark].PlayerCells; }

    ScriptedRandom random;
    TikTokToeLogic logic;
};

//! Cells where a mark of that player would complete a line now, its oldest mark lifted.
QList<int> winningCells(const Game& game, quint8 mark) {
    // The oldest mark will be gone when lines are counted, so it must not help to complete one.
    // With 0 1 5 held, cell 2 wins nothing. The cell of the oldest mark is still taken on the
    // board and so is not offered either.
    auto kept = game.held(mark);
    if (kept.size() == 3) kept.removeFirst();
    QList<int> result;
    // Going upwards makes the last entry the highest cell, which the comparison with the bot's
    // choice relies on.
    for (int cell = 0; cell < 9; ++cell) {
        if (game.logic.Cells[cell] != none) continue;
        const bool wins = std::ranges::any_of(TikTokToeLogic::winModles, [&](const auto& line) {
            return std::ranges::all_of(line, [&](int c) { return c == cell || kept.contains(c); });
        });
        if (wins) result.append(cell);
    }
    return result;
}

TEST(TicTacToeRules, RefusesWhatIsNotAMove) {
    ScriptedRandom random;
    // Built without Game, which would set the turn at once.
    TikTokToeLogic logic(1, random);
    EXPECT_EQ(logic.GetCellClick(0), none) << "nobody's turn was drawn yet";
    random.next = {X};
    EXPECT_EQ(logic.GetStartTurn(), X);
    EXPECT_EQ(logic.GetStartTurn(), X) << "drawn once";
    EXPECT_EQ(logic.GetCellClick(9), none);
    EXPECT_EQ(logic.GetCellClick(4), X);
    EXPECT_EQ(logic.GetCellClick(4), none);
    EXPECT_EQ(logic.Turn, O) << "a refused click keeps the turn";
}

TEST(TicTacToeRules, FourthMarkLiftsTheOldestBeforeLinesCount) {
    Game game;
    // O gets 0 1 5 and X gets 3 4 8, neither of them a line.
    game.play({0, 3, 1, 4, 5, 8});
    game.play({2}); // 0 1 2 would be a line, but 0 is lifted
    EXPECT_EQ(game.logic.FinishMatch, none);
    EXPECT_EQ(game.logic.Cells[0], none);
    EXPECT_THAT(game.held(O), ElementsAre(1, 5, 2));
}

TEST(TicTacToeRules, WinnerOfARoundOpensTheNextAndTheGameEndsAtItsScore) {
    Game game(2, X);
    game.play({6, 0, 7, 1, 8});
    EXPECT_EQ(game.logic.FinishMatch, X);
    EXPECT_EQ(game.logic.Win_Arrow, 2);
    EXPECT_EQ(game.logic.Turn, X);
    EXPECT_EQ(game.logic.Cells.count(none), 9);
    EXPECT_EQ(game.logic.FinishGame, none);

    game.play({0});
    EXPECT_EQ(game.logic.FinishMatch, none);
    EXPECT_EQ(game.logic.Win_Arrow, TikTokToeLogic::NoLine);
    EXPECT_EQ(game.logic.PassRoundArrow, 2) << "still names the line of the last round";

    game.play({1, 4, 2, 8});
    EXPECT_EQ(game.logic.FinishGame, X);
    EXPECT_EQ(game.logic.Players[X].Score, 2);
    EXPECT_EQ(game.logic.Win_Arrow, 6);
    EXPECT_EQ(game.logic.Cells[8], X) << "the last board stays";
    EXPECT_EQ(game.logic.GetCellClick(5), none);
}

TEST(TicTacToeRules, GameToNoRoundsIsWonByWhoWinsOne) {
    Game game(0, X);
    // The target is compared only when a round is won, so a target of 0 does not end the game
    // before its first move.
    game.play({0, 3, 1, 4, 2});
    EXPECT_EQ(game.logic.FinishGame, X);
}

TEST(TicTacToeBot, TakesTheLastOfEquallyGoodCells) {
    Game game;
    game.play({0, 4, 1}); // X must prevent 2, and nothing else matters
    EXPECT_EQ(game.botCell(), 2);
    // X holds one mark, O cannot complete a line at once whatever X does
    Game quiet;
    // O holds 1 and 3, which share no line, so there is nothing to prevent and the highest free
    // cell is taken.
    quiet.play({1, 0, 3});
    EXPECT_EQ(quiet.botCell(), 8);
}

TEST(TicTacToeBot, OpensWithTwoRandomMarksOrAnswersWithOne) {
    Game opens(3, X);
    opens.random.next = {5};
    opens.play({opens.botCell()});
    EXPECT_EQ(opens.logic.Cells[5], X);
    opens.play({0});
    opens.random.next = {0}; // the first free cell
    EXPECT_EQ(opens.botCell(), 1);

    Game answers;
    answers.play({0});
    // The number counts free cells, not cells of the board: with 0 taken, 3 means cell 4.
    answers.random.next = {3};
    EXPECT_EQ(answers.botCell(), 4);
}

// Whole games of the bot against random moves
TEST(TicTacToeBot, CompletesItsLineElsePreventsTheOthers) {
    int wins = 0;
    for (int seed = 0; seed < 2000; ++seed) {
        Game game(3, none, seed);
        // A generator of its own keeps the rival's moves apart from the bot's draws.
        SeededRandom rival(seed + 5000);
        game.logic.GetStartTurn();
        int moves = 0;
        while (game.logic.FinishGame == none) {
            // Marks are lifted again, so the board never fills up and a game could go on without
            // end; the bound turns that into a failure.
            ASSERT_LT(++moves, 2000) << "game " << seed << " does not end";
            quint8 cell;
            if (game.logic.Turn == X) {
                const int marks = int(game.held(X).size());
                const auto mayWin = winningCells(game, X);
                cell = game.botCell();
                ASSERT_EQ(game.logic.Cells[cell], none);
                if (marks >= game.logic.bot->RandomPlayTime && !mayWin.isEmpty()) {
                    ASSERT_EQ(cell, mayWin.last()) << "game " << seed;
                } else if (marks >= game.logic.bot->RandomPlayTime) {
                    // Tries the choice on a copy of the position and counts O's winning replies. X
                    // has no winning cell in this branch, so the click cannot end the round and
                    // clear the copied board.
                    const auto threats = [&](quint8 choice) { // after that choice
                        Game after;
                        after.logic.Cells = game.logic.Cells;
                        after.logic.Players = game.logic.Players;
                        after.logic.Turn = TikTokToeLogic::X;
                        after.logic.GetCellClick(choice);
                        return winningCells(after, O).size();
                    };
                    bool canPrevent = false;
                    for (quint8 other = 0; other < 9; ++other)
                        canPrevent |= game.logic.Cells[other] == none && threats(other) == 0;
                    // If some free cell leaves O without a winning reply, the bot must choose such
                    // a cell; if none does, any choice is accepted.
                    ASSERT_EQ(threats(cell) == 0, canPrevent) << "game " << seed;
                }
            } else {
                // At most six marks lie on the board, so at least three cells are free and the
                // loop finds one.
                do
                    cell = quint8(rival.range(0, 9));
                while (game.logic.Cells[cell] != none);
            }
            game.play({cell});
            for (const quint8 mark : {O, X}) {
                // The board and the lists of held cells must agree after each move, also when a
                // round has just been cleared.
                ASSERT_LE(game.held(mark).size(), 3);
                ASSERT_EQ(game.logic.Cells.count(mark), game.held(mark).size());
            }
        }
        ASSERT_EQ(game.logic.Players[game.logic.FinishGame].Score, 3);
        // No round ends in a draw, so the rounds counted equal the points given.
        ASSERT_EQ(game.logic.Players[O].Score + game.logic.Players[X].Score, game.logic.MatchRound);
        wins += game.logic.FinishGame == X;
    }
    EXPECT_GT(wins, 1500) << "the bot plays better than chance";
}

TEST(TicTacToeMessage, TravelsUnderItsNames) {
    TicTacToeAction action;
    action.RoomId = 7;
    action.ChairNumber = 1;
    action.CellIndex = 4;
    EXPECT_EQ(Serializer::Serialize(action).toStdString(),
              R"({"Id":0,"RoomId":7,"UserId":0,"ChairNumber":1,"CellIndex":4,"FinishMatch":0,"FinishGame":0,)"
              R"("Player1Score":0,"Player2Score":0,"Cells":[],"Turn":0,"WinArrow":0})");
    // Player1Cells and Player2Cells are accepted in a message, although the text written above
    // does not contain them.
    const auto read = Serializer::Deserialize<TicTacToeAction>(
        QByteArray(R"({"Cells":[2,0,1],"Player1Cells":[1],"Player2Cells":[2]})"));
    EXPECT_THAT(read.Cells, ElementsAre(2, 0, 1));
    EXPECT_THAT(read.Player2Cells, ElementsAre(2));
}

} // namespace
