#include "Games/Backgammon/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

using OfflineGameTest = LobbyTest;

TEST_F(OfflineGameTest, FromTheMenuThroughAWholeMatchAndBack) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    shot("e2e-menu");
    ASSERT_TRUE(user().click("game0"));
    ASSERT_TRUE(user().waitFor("offline"));
    user().wait(0.5);
    shot("e2e-game");
    ASSERT_TRUE(user().click("offline"));
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    user().wait(0.5);
    shot("e2e-config");
    ASSERT_TRUE(user().click("confirm"));
    ASSERT_TRUE(user().waitFor([] { return backgamon_manager::head != nullptr; }));
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(30); // a match in a minute
    ASSERT_TRUE(playToTheEnd(user(), 0.05));
    clock.setTimeScale(1);
    user().wait(0.5);
    shot("e2e-result");
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(host::Scenes::instance()->count(), 1);
    shot("e2e-back");
}
