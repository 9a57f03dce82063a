#include "Platform/Attacks.h"

#include <gtest/gtest.h>

using AttacksTest = testing::TestWithParam<std::string>;

TEST_P(AttacksTest, OthersAreServedAndTheStateStaysSmall) {
    const attacks::Outcome outcome = attacks::run(GetParam());
    EXPECT_GT(outcome.served, 0);
    EXPECT_EQ(outcome.failed, 0);
    EXPECT_GT(outcome.stateBytes, 0);
    EXPECT_LT(outcome.stateBytes, 20 << 20);
}

INSTANTIATE_TEST_SUITE_P(, AttacksTest, testing::ValuesIn(attacks::names()),
                         [](const auto& attack) { return attack.param; });
