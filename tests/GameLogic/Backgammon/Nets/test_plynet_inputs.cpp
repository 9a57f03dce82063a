#include "GameLogic/Backgammon/Nets/FeatureInputs.h"
#include "GameLogic/Backgammon/Nets/HitTables.h"

#include <gtest/gtest.h>

#include <map>

namespace {

using namespace VelkPlyNet;
using F = FeatureInputs;

Side side(const std::map<int, int>& counts) {
    Side result{};
    for (const auto& [index, count] : counts)
        result[index] = count;
    return result;
}

const Side opening = side({{5, 5}, {7, 3}, {12, 5}, {23, 2}});

std::vector<float> half(const Side& us, const Side& opp) {
    std::vector<float> input(F::MoreInputs);
    F::Half(us, opp, input, 0);
    return input;
}

TEST(PlyNetInputs, EncodesPointsAndBars) {
    struct Case {
        int count;
        std::vector<float> point, bar;
    };
    for (const Case& c : {Case{0, {0, 0, 0, 0}, {0, 0, 0, 0}}, Case{1, {1, 0, 0, 0}, {1, 0, 0, 0}},
                          Case{2, {0, 1, 0, 0}, {1, 1, 0, 0}}, Case{3, {0, 0, 1, 0}, {1, 1, 1, 0}},
                          Case{6, {0, 0, 1, 1.5f}, {1, 1, 1, 1.5f}}}) {
        std::vector<float> point(4), bar(4);
        F::EncodePoint(c.count, point, 0);
        F::EncodeBar(c.count, bar, 0);
        EXPECT_EQ(point, c.point) << c.count;
        EXPECT_EQ(bar, c.bar) << c.count;
    }
}

TEST(PlyNetInputs, CountsEscapes) {
    EXPECT_EQ(escapes().all[0], 36);
    EXPECT_EQ(escapes().beyondFirst[0], 0);
    EXPECT_EQ(escapes().all[1 << 5], 30); // 5-1, 4-2, 3-3 and 6-6 fail
    EXPECT_EQ(escapes().all[63], 0);      // a full prime
    EXPECT_EQ(F::Escapes(opening, 0, false), 36);
    EXPECT_EQ(F::Escapes(opening, 23, false), 24);
    EXPECT_EQ(F::Escapes(opening, 23, true), 18);
}

// Worked out by hand from the start position
TEST(PlyNetInputs, MeasuresTheOpening) {
    const std::vector<float> input = half(opening, opening);
    const std::map<int, double> expected{{F::BreakContact, 1},
                                         {F::BackChequer, 23.0 / 24},
                                         {F::BackAnchor, 23.0 / 24},
                                         {F::ForwardAnchor, 1.0 / 6},
                                         {F::PipLoss, 0},
                                         {F::P1, 0},
                                         {F::P2, 0},
                                         {F::BackEscapes, 24.0 / 36},
                                         {F::AContain, 14.0 / 36},
                                         {F::AContain2, 196.0 / 1296},
                                         {F::Contain, 14.0 / 36},
                                         {F::Contain2, 196.0 / 1296},
                                         {F::Mobility, 2234.0 / 3600},
                                         {F::Moment2, 42.0 / 400},
                                         {F::Enter, 0},
                                         {F::Enter2, 11.0 / 36},
                                         {F::Timing, 0.52},
                                         {F::BackBone, 1 - 4.0 / 66},
                                         {F::BackG, 0},
                                         {F::BackG1, 0.25},
                                         {F::FreePip, 0},
                                         {F::BackRescapes, 0.5}};
    for (const auto& [position, value] : expected)
        EXPECT_NEAR(input[position], value, 1e-6) << position;
}

TEST(PlyNetInputs, CountsTheRollsThatHit) {
    struct Case {
        const char* what;
        Side us, opp;
        double pipLoss, p1, p2;
    };
    const std::vector<Case> cases{
        {"six away: 17 rolls", side({{10, 2}}), side({{19, 1}, {0, 2}}), 5 * 17, 17, 0},
        // 1-1 and 2-2 pass a point that is counted as a second blot
        {"from the bar, four away: 15 rolls", side({{24, 1}}), side({{3, 1}}), 21 * 15, 15, 2},
        {"two on the bar hit with single dice only", side({{24, 2}}), side({{3, 1}}), 21 * 11, 11, 0},
        // Any 6, of which 6-6 counts as if it could enter, and 5-5 all the way from the bar
        {"on the bar, six away elsewhere", side({{24, 1}, {10, 1}}), side({{19, 1}, {5, 2}}), 5 * 12, 12, 0},
        {"no blot", side({{10, 2}}), side({{19, 2}}), 0, 0, 0},
    };
    for (const Case& c : cases) {
        const std::vector<float> input = half(c.us, c.opp);
        EXPECT_NEAR(input[F::PipLoss] * 432, c.pipLoss, 1e-3) << c.what;
        EXPECT_NEAR(input[F::P1] * 36, c.p1, 1e-4) << c.what;
        EXPECT_NEAR(input[F::P2] * 36, c.p2, 1e-4) << c.what;
    }
}

TEST(PlyNetInputs, MeasuresTheBar) {
    // Two to enter against the 1, 2 and 6 points
    const std::vector<float> input = half(side({{24, 2}}), side({{0, 2}, {1, 2}, {5, 3}}));
    // Singles 4 + 8 + 24, pairs (1,2) 6, (1,6) 14, (2,6) 16, and with an open point 3 x 2, 3 x 4, 3 x 12
    EXPECT_NEAR(input[F::Enter], (36 + 36 + 54) / 294.0, 1e-6);
    EXPECT_NEAR(input[F::Enter2], 27.0 / 36, 1e-6);
    EXPECT_NEAR(half(side({{24, 15}}), opening)[F::Timing], 3.6 - 0.3,
                1e-6); // 15 checkers fill the home board
}

TEST(PlyNetInputs, PlacesTheBlocksOfBothSides) {
    const Board board{side({{3, 15}}), side({{20, 5}, {24, 6}})}; // side 1 has borne off four
    std::vector<float> contact(F::ContactInputs), crashed(F::ContactInputs);
    F::WriteContact(board, contact);
    F::WriteCrashed(board, crashed);
    EXPECT_EQ(contact[200], 0);
    EXPECT_EQ(contact[225], 1);
    EXPECT_NEAR(contact[226], 1.0 / 3, 1e-6);
    EXPECT_NEAR(crashed[200], 0.8, 1e-6);
    EXPECT_EQ(crashed[225], 0);
    for (const auto& input : {contact, crashed}) {
        EXPECT_EQ(input[4 * 3 + 3], 6); // side 0 comes first
        EXPECT_EQ(input[100 + 4 * 20 + 3], 1);
        EXPECT_EQ(input[196 + 1], 1);
        EXPECT_EQ(input[200 + F::BackChequer], 1); // side 1's own measures come first
        EXPECT_NEAR(input[225 + F::BackChequer], 3.0 / 24, 1e-6);
    }
}

TEST(PlyNetInputs, EncodesARace) {
    std::vector<float> input(F::RaceInputs);
    F::WriteRace({side({{0, 12}}), side({{7, 2}, {13, 1}, {2, 12}})}, input);
    std::map<int, float> set;
    for (int i = 0; i < F::RaceInputs; ++i)
        if (input[i] != 0) set[i] = input[i];
    const std::map<int, float> expected{{2, 1},           {3, 4.5f},     {94, 1},       {107 + 10, 1},
                                        {107 + 11, 4.5f}, {107 + 29, 1}, {107 + 52, 1}, {213, 0.4f}};
    EXPECT_EQ(set, expected);
}

} // namespace
