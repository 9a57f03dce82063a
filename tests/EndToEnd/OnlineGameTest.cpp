/*
 * Lets the app play backgammon for coins against a rival inside the server while a third player
 * watches, then checks the messages, the wallet and the way back to the menu. Rival, watcher and
 * wallet are touched only inside server().run. Each round of the main loop therefore has two
 * halves: first the app makes one step, then the server's side gets its turn. The loop ends when
 * the result's leave button appears.
 */
#include "EndToEnd/BackgammonRival.h"

#include "Games/Backgammon/ScriptedPlayer.h"
#include "Lobby/Shared/LobbyFixture.h"

using OnlineGameTest = LobbyTest;

TEST_F(OnlineGameTest, TwoPeopleMeetPlayForCoinsAndAreWatched) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    std::unique_ptr<BackgammonRival> rival;
    std::unique_ptr<Player> watcher;
    const int own = root().userData->user->Id;
    qint64 coinsBefore = 0;
    server().run([&](platform::World& world) {
        world.server.settings.quickMatchWait = std::chrono::hours(1); // no bot takes the seat
        rival = std::make_unique<BackgammonRival>(world, "rival");
        watcher = std::make_unique<Player>(world, "watcher");
        coinsBefore = world.wallet.amount(own, platform::Unit::Coin);
        rival->player.quickMatch();
        // This has to follow quickMatch, which is what gives the rival a room.
        rival->player.room()->GameRound = 2; // one doubled game
    });

    ASSERT_TRUE(user().click("game0"));
    ASSERT_NO_FATAL_FAILURE(playOnline());
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    user().wait(1);
    shot("e2e-quick-match");
    ASSERT_TRUE(user().waitFor([] { return backgamon_manager::head != nullptr; }, 20));
    VelkManager::Instance()->userData->user->SoundEffect = false;

    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(30);
    ScriptedPlayer player(user(), 3);
    int steps = 0;
    bool hasUndone = false, hasDoubled = false;
    std::map<TodoEnum, int> seen;
    while (!user().find("leaveButton")) {
        // A game that gets stuck fails here: 12000 rounds of 0.015 seconds are about three
        // minutes.
        ASSERT_LT(++steps, 12000);
        user().wait(0.015);
        backgamon_manager& table = *backgamon_manager::head;
        // Once seen, the doubling stays noted, whatever the table shows later.
        hasDoubled |= table.panel_douve->Coefficient > 1;
        // The watcher enters in round 100, so an undo after round 120 is one that it can be told
        // about. A click that fails leaves hasUndone false, and a later round tries again.
        if (steps > 120 && !hasUndone && table.DiceManager->property("canUndo").toBool())
            hasUndone = user().click("undoButton");
        else if (!hasDoubled && user().find("cube") && !user().find("دوبل"))
            user().click("cube"); // before anything else of a turn
        else
            player.act();
        // The rival acts in every third round only, while the watcher acknowledges in each.
        server().run([&](platform::World&) {
            if (steps % 3 == 0) rival->act();
            if (steps == 100) {
                watcher->send(TodoEnum::EnterViewerPresent, ::Present{.RoomId = rival->player.roomId()});
                EXPECT_EQ(watcher->reply(TodoEnum::EnterViewerPresent), "200");
            }
            watcher->acknowledge();
        });
    }
    EXPECT_TRUE(hasDoubled);
    server().run([&](platform::World&) {
        for (const ObjectForSend& message : watcher->received)
            ++seen[message.code()];
    });
    // A code that never came counts as 0 and fails, since the map makes the missing entry on
    // reading.
    for (const TodoEnum code :
         {TodoEnum::Backgammon_ActionMoveConfirmFromServer, TodoEnum::Backgammon_UndoConfirmFromServer,
          TodoEnum::Backgammon_EndGameFromServer})
        EXPECT_GT(seen[code], 0) << int(code);
    clock.setTimeScale(1);
    user().wait(0.5);
    shot("e2e-online-result");

    const auto& results = root().userData->gameResult;
    const auto mine =
        std::ranges::find_if(results, [own](const auto& result) { return result.UserId == own; });
    ASSERT_NE(mine, results.end());
    const bool hasWon = mine->GameState == GameResult::State::Win;
    server().run([&](platform::World& world) {
        const qint64 coins = world.wallet.amount(own, platform::Unit::Coin);
        // Coins must have moved in the direction of the result. If 500 were still 500, the check
        // would fail for a win and for a loss.
        EXPECT_TRUE(hasWon ? coins > coinsBefore : coins < coinsBefore) << coinsBefore << " " << coins;
    });
    ASSERT_TRUE(user().click("leaveButton"));
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(2);
    shot("e2e-online-back");
    server().run([&](platform::World& world) {
        const auto room = world.hall.rooms.roomOf(own);
        // A room may still be there, as long as no game is going on in it.
        EXPECT_FALSE(room && platform::seats::isPlaying(*room));
        // Both were made on the server's side and go there too, rather than with the test's other
        // locals on the app's side.
        rival.reset();
        watcher.reset();
    });
}
