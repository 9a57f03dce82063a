#include "Games/Shelem/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

using ShelemGameTest = LobbyTest;

TEST_F(ShelemGameTest, FromTheMenuThroughAWholeGameAndBack) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    ASSERT_TRUE(user().click("game2"));
    ASSERT_TRUE(user().waitFor("offline"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("offline"));
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    user().wait(0.5);
    ASSERT_TRUE(user().click("confirm"));
    ASSERT_TRUE(user().waitFor([] { return ShelemUIManager::Instance != nullptr; }));
    // A game in a minute; the bots go by the real clock
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(30);
    ShelemUIManager::Instance->network->botThinkingTime = 0.01;
    ASSERT_TRUE(playShelemToTheEnd(user(), 0.02));
    clock.setTimeScale(1);
    user().wait(1);
    shot("e2e-shelem-result");
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(host::Scenes::instance()->count(), 1);
}
