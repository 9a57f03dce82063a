#include "Games/Backgammon/Rules/backgamon_blockrule.h"

#include <gtest/gtest.h>

#include <map>

using Rule = backgamon_blockrule;

struct Stack {
    int own, cnt;
};

static Rule::Board board(const std::map<int, Stack>& stacks, std::array<int, 2> bar = {0, 0}) {
    Rule::Board b;
    b.own.fill(-1);
    for (const auto& [line, stack] : stacks) {
        b.own[line] = stack.own;
        b.cnt[line] = stack.cnt;
    }
    b.bar = bar;
    return b;
}

TEST(BlockRule, MovesThatWasteADieAreDisabled) {
    struct Case {
        const char* what;
        Rule::Board board;
        int player, die;
        std::vector<int> remaining;
        std::vector<int> disabledFrom;
    };
    const Case cases[] = {
        // 0 can go on with a 2 after the 1; 10 cannot, and stops 0
        {"one way plays both",
         board({{0, {0, 1}}, {10, {0, 1}}, {2, {1, 2}}, {12, {1, 2}}, {13, {1, 2}}}),
         0,
         1,
         {1, 2},
         {10}},
        {"no way plays both",
         board({{0, {0, 1}}, {10, {0, 1}}, {2, {1, 2}}, {3, {1, 2}}, {12, {1, 2}}, {13, {1, 2}}}),
         0,
         1,
         {1, 2},
         {}},
        {"a single move is never disabled", board({{0, {0, 1}}, {2, {1, 2}}, {3, {1, 2}}}), 0, 1, {1, 2}, {}},
        {"an entry is the only move", board({{23, {1, 2}}, {5, {0, 2}}}, {0, 1}), 1, 4, {4, 6}, {}},
        {"a die that was not rolled", board({{0, {0, 1}}, {10, {0, 1}}}), 0, 5, {1, 2}, {}},
        {"a double looks four moves ahead",
         board({{0, {0, 1}}, {1, {0, 1}}, {4, {1, 2}}, {5, {1, 2}}, {14, {0, 1}}, {17, {1, 2}}}),
         0,
         1,
         {1, 1, 1, 1},
         {}},
    };
    for (const Case& c : cases) {
        std::vector<int> from;
        for (const Rule::DisabledMove& move : Rule::DisabledMovesOn(c.board, c.player, c.die, c.remaining))
            from.push_back(move.From);
        EXPECT_EQ(from, c.disabledFrom) << c.what;
    }
}

TEST(BlockRule, BearingOff) {
    // A larger die takes the farthest checker only; a killer may not join its own colour
    const Rule::Board home = board({{19, {0, 2}}, {22, {0, 1}}, {23, {0, 1}}});
    EXPECT_EQ(Rule::GenMoves(home, 0, 6), (std::vector<Rule::Move>{{19, 25}}));
    EXPECT_EQ(Rule::GenMoves(home, 0, 2), (std::vector<Rule::Move>{{19, 21}, {22, 24}}));
    Rule::Board locked = home;
    locked.locked[22] = true;
    EXPECT_EQ(Rule::GenMoves(locked, 0, 1), (std::vector<Rule::Move>{{19, 20}, {23, 24}}));
    EXPECT_EQ(Rule::GenMoves(board({{3, {1, 1}}, {6, {1, 1}}}), 1, 4), (std::vector<Rule::Move>{{6, 2}}));
}
