#include "Lobby/Shared/LobbyFixture.h"

using ServerRestartTest = LobbyTest;

TEST_F(ServerRestartTest, AGameThatIsGoneLeadsToTheLobby) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    ASSERT_TRUE(user().click("game0"));
    ASSERT_NO_FATAL_FAILURE(playOnline());
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }, 30));
    user().wait(2);
    startPlatformAgain();
    ASSERT_TRUE(sees("این بازی دیگر روی سرور نیست", 60));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(host::Scenes::instance()->count(), 1);
}
