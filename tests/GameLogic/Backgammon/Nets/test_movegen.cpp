#include "GameLogic/Backgammon/Nets/MoveGen.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <set>

namespace {

using namespace VelkPlyNet;

Board board(std::initializer_list<std::pair<int, int>> mover,
            std::initializer_list<std::pair<int, int>> enemy) {
    Board result{};
    for (const auto& [index, count] : mover)
        result[1][index] = count;
    for (const auto& [index, count] : enemy)
        result[0][index] = count;
    return result;
}

const Board opening = board({{5, 5}, {7, 3}, {12, 5}, {23, 2}}, {{5, 5}, {7, 3}, {12, 5}, {23, 2}});

std::string steps(const LegalMove& move) {
    std::string text;
    for (int i = 0; i < move.Count; ++i)
        text += std::to_string(move.Step[2 * i]) + ">" + std::to_string(move.Step[2 * i + 1]) + " ";
    return text;
}

TEST(MoveGen, ListsTheMovesThatTheRulesLeave) {
    struct Case {
        const char* what;
        Board position;
        int die0, die1;
        std::vector<std::string> moves; //!< in the order of discovery
    };
    const Board blocked = board({{24, 1}}, {{0, 2}, {1, 2}, {2, 2}, {3, 2}, {4, 2}, {5, 2}});
    const std::vector<Case> cases{
        {"closed board", blocked, 6, 5, {}},
        {"two on the bar, one way in",
         board({{24, 2}, {5, 3}}, {{0, 2}, {1, 2}, {2, 2}, {3, 2}, {4, 2}}),
         6,
         1,
         {"24>18 "}},
        {"either die but not both: the larger", board({{12, 1}}, {{17, 2}}), 5, 1, {"12>7 "}},
        {"only the smaller is playable", board({{12, 1}}, {{16, 2}, {17, 2}}), 5, 1, {"12>11 "}},
        {"bearing off the farthest with a larger die",
         board({{3, 1}, {0, 1}}, {{0, 5}}),
         6,
         5,
         {"3>-3 0>-5 "}},
        {"a higher point must move first",
         board({{4, 1}, {3, 2}}, {{0, 5}}),
         6,
         4,
         {"4>-2 3>-1 ", "4>0 3>-3 "}},
        {"a checker outside keeps the others in",
         board({{7, 1}, {1, 1}}, {{23, 2}, {0, 2}}),
         6,
         5,
         {"7>1 1>-4 "}},
    };
    for (const Case& c : cases) {
        std::vector<std::string> found;
        for (const LegalMove& move : MoveGen::Generate(c.position, c.die0, c.die1))
            found.push_back(steps(move));
        EXPECT_EQ(found, c.moves) << c.what;
    }
}

TEST(MoveGen, HitsABlotOntoItsBar) {
    const auto moves = MoveGen::Generate(board({{10, 1}}, {{17, 1}, {0, 2}}), 4, 3);
    const auto hit =
        std::ranges::find_if(moves, [](const LegalMove& move) { return steps(move) == "10>6 6>3 "; });
    ASSERT_NE(hit, moves.end());
    EXPECT_EQ(hit->After, board({{3, 1}}, {{24, 1}, {0, 2}}));
    EXPECT_EQ(hit->Pips, 7);
}

// Every roll of the opening: each position once, all checkers accounted for, doubles in four steps
TEST(MoveGen, ListsEachPositionOfTheOpeningOnce) {
    for (int die0 = 1; die0 <= 6; ++die0) {
        for (int die1 = 1; die1 <= 6; ++die1) {
            std::set<Board> positions;
            const auto moves = MoveGen::Generate(opening, die0, die1);
            for (const LegalMove& move : moves) {
                positions.insert(move.After);
                for (const Side& side : move.After)
                    EXPECT_EQ(std::accumulate(side.begin(), side.end(), 0), 15);
                EXPECT_EQ(move.Count, die0 == die1 ? 4 : 2);
            }
            EXPECT_EQ(positions.size(), moves.size());
            std::set<Board> mirrored;
            for (const LegalMove& move : MoveGen::Generate(opening, die1, die0))
                mirrored.insert(move.After);
            EXPECT_EQ(positions, mirrored) << die0 << "-" << die1;
        }
    }
}

} // namespace
