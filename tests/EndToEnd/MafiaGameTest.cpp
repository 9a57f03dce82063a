/*
 * Plays one Mafia game from the main menu to its result, with the app on one side and a second
 * player inside the server on the other. The test itself runs on the app's side and touches
 * friendsApp and the world only inside server().run. playUntil keeps both sides going: it waits a
 * moment on the app, moves the server's clock on, and lets shootAtNight act once a night.
 * manager() is null until a table is open, so entering or returning to the match has to come
 * before anything that uses it.
 */
#include "Core/Records/GameIds.h"
#include "GameLogic/Mafia/MafiaAction.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Rooms/Player.h"
#include "UI/Popups/PopupManager.h"

using GameState = MafiaUIGameManager::GameState;

//! A person at the app and one somewhere else; bots take the other eight seats. The server's clock is moved
//! on, since a game takes half an hour.
class MafiaGameTest : public LobbyTest {
protected:
    // The friend goes on the server's side, where it was made, and before the base fixture is
    // destroyed.
    ~MafiaGameTest() override {
        server().run([this](platform::World&) { friendsApp.reset(); });
    }
    MafiaUIGameManager* manager() { return MafiaUIGameManager::head; }

    // Time passes in steps of at most one second, and the hall and the friend get their turn after
    // each: 2.5 seconds become steps of 1, 1 and 0.5.
    void letServerPass(double seconds) {
        server().run([&](platform::World& world) {
            for (; seconds > 0; --seconds) {
                world.server.clock.advance(
                    TimeSpan(qint64(std::min(1., seconds) * TimeSpan::TicksPerSecond)));
                world.hall.advance();
                if (friendsApp) friendsApp->acknowledge();
            }
        });
    }
    //! Both sides live until something holds; the server's time runs `pace` times as fast.
    bool playUntil(const std::function<bool()>& holds, double pace = 10) {
        QElapsedTimer clock;
        for (clock.start(); !holds(); user().wait(0.03)) {
            // This limit is real time, not the server's. The condition is looked at before the
            // first step, so one that already holds costs nothing.
            if (clock.elapsed() > 150'000) return false;
            letServerPass(0.03 * pace);
            // While the app loads or starts again there is no manager to ask.
            if (manager()) shootAtNight();
        }
        return true;
    }
    //! If the two who could shoot did nothing, the game could go on for ever.
    void shootAtNight() {
        const bool isNight = manager()->gameState == GameState::Night;
        // The exchange stands first so that it runs in every call. By day it clears the mark, and
        // at night only the first call gets past this line.
        if (std::exchange(m_wasNight, isNight) || !isNight || !manager()->ownerPlayer) return;
        const auto shot = quint8(gamelogic::NightEffect::Killed);
        const quint8 own = manager()->ownerPlayer->index;
        // The target moves on by one seat each night, from 1 up to 9 and then to 0. The friend
        // aims five seats further, so with ten seats the two never meet: 7 here gives 2 there.
        m_target = (m_target + 1) % 10;
        manager()->network->PostToServer_ChangeNegotiatorEffect(own, shot);
        manager()->network->PostToServer_SendNightAction(own, m_target);
        server().run([&](platform::World&) {
            // The server may be ahead of what the app shows. This return leaves only the part that
            // runs on the server.
            if (friendsApp->last(TodoEnum::Mafia_Server_FinishGame)) return; // it may be over already there
            gamelogic::MafiaAction act;
            act.RoomId = friendsApp->roomId();
            act.NegotiatorNightEffect = shot;
            act.NightTarget = (m_target + 5) % 10; // else a doctor would save whom the other shoots
            friendsApp->send(TodoEnum::Mafia_Client_ChangeNegotiatorNightEffect, act);
            friendsApp->send(TodoEnum::Mafia_Client_SendNightAct, act);
        });
    }
    void enterFromMenu() {
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        ASSERT_TRUE(tap("مافیا"));
        // A fatal failure inside playOnline would end only that function; the wrapper makes it end
        // this one too.
        ASSERT_NO_FATAL_FAILURE(playOnline());
        ASSERT_TRUE(user().waitFor([&] { return manager() != nullptr; }, 30));
        root().userData->user->SoundEffect = false;
    }

    void returnToMatch() {
        ASSERT_TRUE(user().waitFor("returnToMatch", 10));
        user().wait(0.5);
        ASSERT_TRUE(user().click("returnToMatch"));
        ASSERT_TRUE(user().waitFor([&] { return manager() != nullptr; }, 30));
    }

    // Empty until the test makes it, which is why letServerPass asks first.
    std::unique_ptr<Player> friendsApp;
    quint8 m_target = 0;
    // What the last call of shootAtNight saw, so that a night is noticed only when it begins.
    bool m_wasNight = false;
};

TEST_F(MafiaGameTest, FromTheMenuThroughARestartToTheResult) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    // The friend looks for a match before the app does. That both then sit in the same room is
    // checked further down.
    server().run([&](platform::World& world) {
        friendsApp = std::make_unique<Player>(world, "friend");
        friendsApp->game = GameIds::Mafia;
        friendsApp->quickMatch();
    });
    enterFromMenu();
    ASSERT_TRUE(user().waitFor("RolePanel", 20));
    // The friend has no screen that would do this, so the test asks for its role and says that it
    // is ready.
    server().run([&](platform::World& world) {
        EXPECT_EQ(friendsApp->room(), world.hall.rooms.roomOf(root().userData->user->Id));
        friendsApp->send(TodoEnum::Mafia_Client_GettingRoles);
        EXPECT_TRUE(friendsApp->last(TodoEnum::Mafia_Server_SendRoles));
        friendsApp->send(TodoEnum::Mafia_Client_ReadyToStart);
    });
    user().wait(5);
    shot("e2e-mafia-role");
    ASSERT_TRUE(playUntil([&] { return manager()->gameState == GameState::Night; }));

    // The app is closed and opened again; the seat is still there
    start();
    ASSERT_NO_FATAL_FAILURE(returnToMatch());
    // returnToMatch ends as soon as there is a manager. This waits on until the network knows the
    // phase and the first seat is drawn.
    ASSERT_TRUE(playUntil([&] { return manager()->network->HasPhase() && user().find("seat0"); }));
    EXPECT_FALSE(user().find("RolePanel"));
    EXPECT_TRUE(manager()->ownerPlayer);
    shot("e2e-mafia-back");

    // At this pace each round moves the server about nine seconds, so half an hour takes some 200
    // rounds and fits into the real time that playUntil allows.
    ASSERT_TRUE(playUntil([&] { return user().find("leaveButton") != nullptr; }, 300));
    user().wait(3);
    shot("e2e-mafia-result");
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(tap("خروج از بازی")) << "the game's menu lies above the result";
    EXPECT_TRUE(sees("آیا می خواهید از بازی خارج شوید؟")) << "there is nothing left to give up";
    ASSERT_TRUE(tap("ماندن"));
    // The leave button is clicked only after the dialog has gone.
    ASSERT_TRUE(user().waitFor([] { return !PopupManager::Instance()->HasActiveDialog(); }));
    // One result for each seat: the app, the friend and eight bots.
    EXPECT_EQ(root().userData->gameResult.size(), 10);
    server().run([&](platform::World&) { EXPECT_TRUE(friendsApp->last(TodoEnum::Mafia_Server_FinishGame)); });
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
}
