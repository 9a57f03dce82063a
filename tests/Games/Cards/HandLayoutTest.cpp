#include "Games/Kit/Cards/HandLayout.h"

#include <gtest/gtest.h>

namespace {

bool mayPart(int playable, int held) {
    return playable < held && (held >= 9 || (playable >= 3 && held >= 6));
}

//! The hand's cards from left to right: + may be played, - may not.
std::vector<bool> hand(const char* cards) {
    std::vector<bool> playable;
    for (; *cards; ++cards)
        playable.push_back(*cards == '+');
    return playable;
}

TEST(HandLayout, RowsAreSqueezedAndPlayableCardsSetApart) {
    struct {
        const char* cards;
        double pitch;           //!< between neighbours without a gap
        std::vector<int> taken; //!< of the cards
        bool partsAfterLast = true;
    } const cases[] = {
        {"+++++", 176, {0, 1, 2, 3, 4}},
        {"-------------", 5 * 176 / 12., {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
        {"-++-----", 5 * 176 / 7., {0, 1, 2, 3, 4, 5, 6, 7}},   // two are too few in a short hand
        {"-+++----", 5 * 176 / 10., {0, 1, 3, 5, 7, 8, 9, 10}}, // three are not
        {"++++++++++", 5 * 176 / 9., {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}},
        {"--------+", 5 * 176 / 9., {0, 1, 2, 3, 4, 5, 6, 7, 8}},
        {"--------+", 5 * 176 / 8., {0, 1, 2, 3, 4, 5, 6, 7, 8}, false},
    };
    for (const auto& expected : cases) {
        const HandLayout layout{.mayPart = mayPart, .partsAfterLast = expected.partsAfterLast};
        const auto places = layout.places(hand(expected.cards), true);
        ASSERT_EQ(places.size(), expected.taken.size());
        for (size_t i = 0; i < places.size(); ++i)
            EXPECT_NEAR(places[i] - places[0], expected.taken[i] * expected.pitch, 0.01) << expected.cards;
    }
    const HandLayout layout;
    EXPECT_EQ(layout.places(hand("---"), false), (std::vector<double>{-176, 0, 176}));
    EXPECT_TRUE(layout.places({}, true).empty());
}

TEST(HandLayout, TheTrumpIsTheLastSuit) {
    const auto order = [](int trump) {
        std::vector<int> suits(4);
        for (int suit = 0; suit < 4; ++suit)
            suits[suitPlace(suit, trump)] = suit;
        return suits;
    };
    EXPECT_EQ(order(0), (std::vector{1, 2, 3, 0}));
    EXPECT_EQ(order(2), (std::vector{3, 0, 1, 2}));
    EXPECT_EQ(order(3), (std::vector{0, 1, 2, 3}));
}

} // namespace
