#include "EndToEnd/HokmRival.h"

#include "Games/Hokm/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

class HokmGameTest : public LobbyTest {
protected:
    void openGame(const char* how) {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        ASSERT_TRUE(user().click("game1"));
        ASSERT_TRUE(user().waitFor(how));
        user().wait(0.5);
        ASSERT_TRUE(user().click(how));
    }
    //! `others` act between the user's taps.
    bool playToTheEnd(const std::function<void()>& others = [] {}) {
        for (int i = 0; i < 6000; ++i) {
            if (user().find("leaveButton")) return true;
            others();
            user().wait(0.03);
            tapAtHokm(user());
        }
        return false;
    }
};

TEST_F(HokmGameTest, FromTheMenuThroughAWholeMatchAndBack) {
    openGame("offline");
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    user().wait(0.5);
    ASSERT_TRUE(user().click("confirm"));
    ASSERT_TRUE(user().waitFor([] { return HokmeManager::_head != nullptr; }));
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(20);
    ASSERT_TRUE(playToTheEnd());
    clock.setTimeScale(1);
    user().wait(1);
    shot("e2e-hokm-result");
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(host::Scenes::instance()->count(), 1);
}

TEST_F(HokmGameTest, TwoPeopleAndTwoBotsPlayForCoinsAndAreWatched) {
    openGame("online");
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    const int own = root().userData->user->Id;
    std::unique_ptr<HokmRival> rival;
    std::unique_ptr<Player> watcher;
    server().run([&](platform::World& world) {
        rival = std::make_unique<HokmRival>(world, "rival");
        watcher = std::make_unique<Player>(world, "watcher");
        rival->player.quickMatch();
        ASSERT_EQ(rival->player.room(), world.hall.rooms.roomOf(own));
        rival->player.room()->GameRound = 1;
    });
    ASSERT_TRUE(user().waitFor([] { return HokmeManager::_head != nullptr; }, 60));
    VelkManager::Instance()->userData->user->SoundEffect = false;
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(20);
    int steps = 0;
    const bool isOver = playToTheEnd([&] {
        server().run([&](platform::World&) {
            if (++steps % 3 == 0) rival->act();
            if (steps == 300) {
                watcher->send(TodoEnum::EnterViewerPresent, ::Present{.RoomId = rival->player.roomId()});
                EXPECT_EQ(watcher->reply(TodoEnum::EnterViewerPresent), "200");
            }
            watcher->acknowledge();
        });
    });
    clock.setTimeScale(1);
    ASSERT_TRUE(isOver);
    user().wait(1);
    shot("e2e-hokm-online-result");
    EXPECT_FALSE(root().userData->gameResult.isEmpty());
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    server().run([&](platform::World&) {
        EXPECT_TRUE(watcher->last(TodoEnum::Hokm_StartGameFromServer)) << "told how the game stood";
        EXPECT_TRUE(watcher->last(TodoEnum::Hokm_EndGameFromServer));
        rival.reset();
        watcher.reset();
    });
}
