#include "UnoFixture.h"

TEST_F(UnoTest, AGameForFourIsPlayedByDragsAndTaps) {
    open(4);
    step(0.5);
    shoot("uno-loading");
    ASSERT_TRUE(stepUntil([] { return table().startturn->object()->isActive(); }));
    ASSERT_TRUE(stepUntil([] { return table().gamePanel; }));
    step(0.3);
    shoot("uno-deal");
    ASSERT_TRUE(stepUntil([] { return table().isYourTurn() && !table().isBusy(); }));
    step(0.4);
    shoot("uno-turn");
    ASSERT_TRUE(stepUntil(
        [this] {
            if (user.find("leaveButton")) return true;
            playUnoTurn(user);
            EXPECT_TRUE(isDeckWhole());
            return false;
        },
        1500));
    step(0.6);
    shoot("uno-ranking");
    user.click("leaveButton");
    step(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
}
