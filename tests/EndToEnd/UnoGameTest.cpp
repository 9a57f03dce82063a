#include "EndToEnd/UnoRival.h"
#include "Games/Uno/UnoMoves.h"
#include "Lobby/Shared/LobbyFixture.h"

//! UNO from the menu to the ranking and back, by taps and drags alone.
class UnoGameTest : public LobbyTest {
protected:
    void openMenu() {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
    }
    void choose(const char* mode) {
        ASSERT_TRUE(user().click("game6"));
        ASSERT_TRUE(user().waitFor(mode));
        user().wait(0.5);
        ASSERT_TRUE(user().click(mode));
    }
    template <class Meanwhile>
    void playToTheRanking(Meanwhile&& meanwhile) {
        ASSERT_TRUE(user().waitFor([] { return uno_manager::head != nullptr; }, 20));
        root().userData->user->SoundEffect = false;
        host::FrameClock& clock = host::FrameLoop::instance()->clock();
        clock.setTimeScale(20);
        for (int steps = 0; !user().find("leaveButton"); ++steps) {
            ASSERT_LT(steps, 20000);
            user().wait(0.01);
            playUnoTurn(user());
            meanwhile(steps);
        }
        clock.setTimeScale(1);
        user().wait(0.5);
    }
    void goBack() {
        ASSERT_TRUE(user().click("leaveButton"));
        EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
        EXPECT_EQ(host::Scenes::instance()->count(), 1);
    }
};

TEST_F(UnoGameTest, AgainstThreeBots) {
    openMenu();
    choose("offline");
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    user().wait(0.5);
    shot("e2e-uno-config");
    ASSERT_TRUE(user().click("confirm"));
    playToTheRanking([](int) {});
    EXPECT_EQ(uno_manager::head->seatCount(), 4);
    shot("e2e-uno-ranking");
    goBack();
}

TEST_F(UnoGameTest, ThreePeopleAndABotPlayAndSomebodyWatches) {
    openMenu();
    std::unique_ptr<UnoRival> first, second;
    std::unique_ptr<Player> watcher;
    server().run([&](platform::World& world) {
        first = std::make_unique<UnoRival>(world, "first");
        second = std::make_unique<UnoRival>(world, "second");
        watcher = std::make_unique<Player>(world, "watcher");
        watcher->game = 25;
        first->player.quickMatch();
        second->player.quickMatch();
    });
    choose("online");
    std::map<TodoEnum, int> seen;
    playToTheRanking([&](int steps) {
        server().run([&](platform::World& world) {
            world.server.clock.advance(TimeSpan::fromSeconds(0.1)); // time flies here too
            first->act();
            second->act();
            if (steps == 100) {
                watcher->send(TodoEnum::EnterViewerPresent, ::Present{.RoomId = first->player.roomId()});
                EXPECT_EQ(watcher->reply(TodoEnum::EnterViewerPresent), "200");
                first->drawsNext = second->drawsNext = true; // some deals need no more draws
            }
            watcher->acknowledge();
        });
    });
    shot("e2e-uno-online-ranking");
    server().run([&](platform::World& world) {
        for (const ObjectForSend& message : watcher->received)
            ++seen[message.code()];
        const auto room = world.hall.rooms.roomOf(first->player.id);
        ASSERT_TRUE(room);
        EXPECT_EQ(std::ranges::count_if(room->Presents,
                                        [](const auto& present) {
                                            return platform::seats::isSeated(*present) &&
                                                   platform::Rooms::isPerson(present->UserId);
                                        }),
                  3);
    });
    for (const TodoEnum code : {TodoEnum::Uno_ServerUpdateGameState, TodoEnum::Uno_ServerPlayCard,
                                TodoEnum::Uno_ActionConfirmFromServer, TodoEnum::Uno_EndGameFromServer})
        EXPECT_GT(seen[code], 0) << int(code);
    EXPECT_EQ(root().userData->gameResult.size(), 4);
    goBack();
    server().run([&](platform::World&) {
        first.reset();
        second.reset();
        watcher.reset();
    });
}
