/*
 * Drives the developer's pages like a user would, by keys, clicks and typed text, in a running app
 * that talks to a platform server inside the test. Most tests open a page through the helper open,
 * act on it and wait for a text on screen or in the log. The server can be told to fail, to answer
 * late or to move its clock, which makes rare situations repeatable. Others check that pages give
 * way to games, survive deleted data and leave nothing behind. The last test needs no app and
 * checks how referral errors are judged.
 */
#include "Core/App/Feature.h"
#include "DevTools/Aids/DeveloperLists.h"
#include "DevTools/ChatStorage/ChatStorageManager.h"
#include "DevTools/Menu/DeveloperMenu.h"
#include "DevTools/PopupBench/PopupTestManager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Host/Files/AppFolders.h"
#include "Host/Log/Log.h"
#include "Lobby/Menu/GameChoice.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Logging/VelkInGameConsole.h"
#include "Network/Api/WebApiClient/ReferralErrorParser.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Platform/Rooms/Player.h"
#include "Storage/FileManagerController.h"
#include "UI/Popups/PopupManager.h"

#include <QDir>
#include <QFile>
#include <QQmlComponent>
#include <QQmlEngine>

//! The developer's pages in the whole app, against a platform.
class DeveloperPagesTest : public LobbyTest {
protected:
    // The pages are opened over the main menu, so no test begins before it is shown.
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    }
    //! From wherever the user is.
    void open(const QString& page) {
        auto* menu = host::Scenes::instance()->find<DeveloperMenu>(true);
        // F2 opens and closes the menu alike, so it is pressed only when the menu is closed.
        if (!menu->isOpen()) user().key(Qt::Key_F2);
        ASSERT_TRUE(user().waitFor([&] { return menu->isOpen(); }));
        // An empty screen means that the list of pages is showing. From within a page, Escape
        // leads back to that list.
        if (!menu->screen().isEmpty()) user().key(Qt::Key_Escape);
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(user().waitFor(page)) << page.toStdString();
        user().wait(0.3);
        ASSERT_TRUE(user().click(page)) << page.toStdString();
        user().wait(0.4);
    }
    //! On the page of the economy's calls, by the place of its tab.
    void openTab(int tab) {
        QQuickItem* tabs = user().findText("Mining")->parentItem();
        // Climbs from the label to the first ancestor that has a currentIndex, which is the tab
        // bar itself.
        while (!tabs->property("currentIndex").isValid())
            tabs = tabs->parentItem();
        // The four tabs run from right to left. Tab 0 has its centre at 3.5 / 4 of the width and
        // tab 3 at 0.5 / 4.
        user().click(tabs->mapToScene({tabs->width() * (3.5 - tab) / 4, tabs->height() / 2}));
        user().wait(0.2);
    }
    bool logs(const QString& start) {
        // Searches the whole window again on each try, since the line appears only once the answer
        // has come.
        return user().waitFor([&] { return findStarting(window().contentItem(), start); });
    }

private:
    static bool findStarting(QQuickItem* item, const QString& start) {
        // Children of a hidden item are hidden as well, so the whole branch is skipped.
        if (!item->isVisible()) return false;
        // Matches anywhere in the text, so a line may have something in front. Items without a
        // text property yield an empty one and don't match.
        if (item->property("text").toString().contains(start)) return true;
        const auto children = item->childItems();
        return std::any_of(children.begin(), children.end(),
                           [&](QQuickItem* child) { return findStarting(child, start); });
    }
};

TEST_F(DeveloperPagesTest, ARewardIsFetchedAndClaimedByHand) {
    open("Rewards by hand");
    shot("rewards-by-hand");
    openTab(1);
    ASSERT_TRUE(user().click("Test GET DailyCalendar"));
    // The index counts from 0 and the day from 1.
    EXPECT_TRUE(logs("day[13] day=14, mainUnitId="));
    openTab(2);
    ASSERT_TRUE(user().click("Claim Today's Reward"));
    EXPECT_TRUE(logs("وضعیت تقویم جوایز روزانه"));
    shot("rewards-by-hand-persian");
    openTab(3);
    shot("invitations-by-hand");
    ASSERT_TRUE(tap("Test GET invites/me"));
    EXPECT_TRUE(logs("[Referral] ME ok: code=VELK"));
    // Failures are told too
    server().faults().add({.route = "/api/v2/coin-mining", .times = 1, .status = 500});
    openTab(0);
    ASSERT_TRUE(user().click("Test GET CoinMining"));
    // The injected 500 brings no details, so those fields are printed empty while the kind and the
    // status are still told.
    EXPECT_TRUE(logs("[CoinMining] GET failed: kind=Http, http=500, errorId=, title=, error="));
    shot("rewards-by-hand-log");

    // Moves only the server's time, by an hour, so the mine can fill without the test waiting for
    // it.
    server().run([](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(3600)); });
    open("Reward controllers");
    EXPECT_TRUE(logs("mine loaded"));
    // The button is enabled only after the page has heard from the server, so a click right away
    // could be lost.
    ASSERT_TRUE(user().waitFor([&] { return user().find("claim Mine")->isEnabled(); }));
    ASSERT_TRUE(user().click("claim Mine"));
    EXPECT_TRUE(logs("mine claimed"));
}

TEST_F(DeveloperPagesTest, ACallThatFailsAfterItsPageHasClosedIsLogged) {
    bool isLogged = false;
    // Listens to the log itself, because the page that would display the line is closed by then.
    // isLogged is declared first and so outlives the listener that refers to it.
    const auto listening = host::onLog([&](const host::LogEntry& entry) {
        if (entry.text.contains("[CoinMining] GET failed: kind=Http, http=418")) isLogged = true;
    });
    open("Rewards by hand");
    // The delay leaves time to close the page before the answer. 418 is a status nothing else here
    // returns, so the line can only belong to this call.
    server().faults().add({.route = "/api/v2/coin-mining", .delayMs = 500, .status = 418});
    ASSERT_TRUE(user().click("Test GET CoinMining"));
    host::Scenes::instance()->find<DeveloperMenu>(true)->back();
    EXPECT_TRUE(user().waitFor([&] { return isLogged; }));
}

TEST_F(DeveloperPagesTest, TheMenuGivesWayToAGameAndSetsItsDiceFromAbove) {
    open("Game choice");
    ASSERT_TRUE(sees("بازی سریع"));
    // Called directly on the panel with an explicit choice. The room page that follows must not
    // offer the online button.
    host::Scenes::instance()->find<PanelGameChoice>()->QuickMatchButtonClick(false, 0);
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    EXPECT_FALSE(user().find("BtnOnline"));
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);

    // The second takes the place of the first
    for (const char* game : {"Hokm", "Backgammon"}) {
        open("Tables");
        ASSERT_TRUE(tap(game));
        // A game is loaded as the second scene, at index 1. Backgammon must turn up at the same
        // index, in place of Hokm.
        ASSERT_TRUE(user().waitFor([&] { return host::Scenes::instance()->nameAt(1) == game; }, 30)) << game;
        // The menu has to close by itself, or it would cover the table.
        EXPECT_FALSE(user().findText("Tables"));
    }
    open("Backgammon");
    replace("firstDie", "3");
    replace("secondDie", "5");
    shot("dice-over-table");
    ASSERT_TRUE(tap("Roll these"));
    // The values typed on the developer's page have to arrive in the game that runs beneath it.
    EXPECT_EQ(backgamon_manager::head->dice_0, 3);
    EXPECT_EQ(backgamon_manager::head->dice_1, 5);
}

TEST_F(DeveloperPagesTest, EachCanBeRead) {
    QQmlEngine* engine = qmlEngine(host::Scenes::instance()->find<DeveloperMenu>(true));
    ASSERT_TRUE(engine);
    for (const Feature::DeveloperScreen& screen : Feature::developerScreens()) {
        // Compiles the page without creating it, so a broken file is noticed even if no other test
        // opens it.
        const QQmlComponent page(engine, screen.file);
        EXPECT_TRUE(page.isReady()) << page.errorString().toStdString();
    }
}

TEST_F(DeveloperPagesTest, TheNextRequestGoesToTheChosenServer) {
    // A second server on a port of its own, with its console output dropped. It answers 418 where
    // the first would succeed, so the log tells which of the two was asked.
    platform::Platform other({.console = [](const QString&) {}});
    other.faults().add({.route = "/api/v2/coin-mining", .status = 418});
    // Fills in the form field by field and submits it. The ASSERTs leave only this lambda.
    const auto add = [&](const QString& name, const QString& address, const QString& port) {
        ASSERT_TRUE(user().click("environmentName"));
        user().type(name);
        ASSERT_TRUE(user().click("webApiAddress"));
        user().type(address);
        ASSERT_TRUE(user().click("webApiPort"));
        user().type(port);
        ASSERT_TRUE(user().click("addEnvironment"));
        user().wait(0.2);
    };
    const auto ask = [&] {
        open("Rewards by hand");
        ASSERT_TRUE(user().click("Test GET CoinMining"));
    };
    open("Server");
    add("Other", "http://127.0.0.1", QString::number(other.port()));
    EXPECT_TRUE(sees(other.address()));
    shot("server");
    // A new environment goes to the end of the list.
    EXPECT_EQ(root().networkConfig->Environments.last().Name, "Other");
    ask();
    EXPECT_TRUE(logs("http=418"));

    // The session stays, but the token goes nowhere that others can read it
    open("Server");
    // The address belongs to a range reserved for documentation, so no real host is behind it.
    // Unlike the local server before, it is reached by plain http over a network, where the token
    // could be read.
    add("Public", "http://203.0.113.1", "80");
    ask();
    // The call is refused before anything is sent, and the user stays logged in.
    EXPECT_TRUE(logs("Secrets are not sent"));
    EXPECT_TRUE(root().userData->token);

    open("Stored data");
    ASSERT_TRUE(user().click("Start again, with the log"));
    ASSERT_TRUE(waitFor(PanelType::PanelFirstLoading10));
    // The choice is stored, so it still holds after the restart.
    EXPECT_EQ(root().networkConfig->ActiveEnvironment()->Name, "Public");
}

TEST_F(DeveloperPagesTest, TheAppGoesOnAfterAllItsDataIsDeleted) {
    const QTemporaryDir elsewhere;
    QFile precious(elsewhere.filePath("precious"));
    ASSERT_TRUE(precious.open(QIODevice::WriteOnly));
    const QString folder = host::persistentFolder();
    // A delete that followed this link would take the file outside the folder with it. Only the
    // link itself may go.
    ASSERT_TRUE(QFile::link(elsewhere.path(), folder + "/link"));
    ASSERT_TRUE(QFile::exists(folder + "/Token.velk"));

    open("Stored data");
    shot("stored-data");
    ASSERT_TRUE(user().click("Delete the stored login"));
    EXPECT_FALSE(QFile::exists(folder + "/Token.velk"));
    // Deleting the login must spare the user's other data.
    EXPECT_TRUE(QFile::exists(folder + "/UserData.velk"));
    ASSERT_TRUE(user().click("Delete all stored data"));
    user().wait(0.1);
    EXPECT_FALSE(QFile::exists(folder + "/UserData.velk"));
    EXPECT_TRUE(precious.exists());

    // Saving has to work at once after everything was deleted, without a restart.
    EXPECT_TRUE(root().fileManagerController->fileManager->SaveUserOnFile(root().userData->user));
    EXPECT_TRUE(QFile::exists(folder + "/UserData.velk"));
    // The log's folder was deleted too and has to fill again while the app runs.
    EXPECT_TRUE(user().waitFor([&] { return !QDir(folder + "/VelkLogs").isEmpty(); }));

    // Read before the restart, to compare with the user who is loaded afterwards.
    const int id = root().userData->user->Id;
    ASSERT_TRUE(user().click("Start again, with the log"));
    user().wait(0.5);
    ASSERT_TRUE(VelkManager::Instance());
    EXPECT_TRUE(host::Scenes::instance()->find<VelkInGameConsole>(true)->isOpen());
    // The server still knows the device, but asks again who is there
    EXPECT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207, 20));
    // The same device leads to the same user, although nothing was stored locally any more.
    EXPECT_EQ(root().userData->user->Id, id);
    shot("started-again");
}

TEST_F(DeveloperPagesTest, AGamesOwnPageLeadsToItsRooms) {
    // Players who act on the server directly, so that the room pages have something to list.
    std::vector<std::unique_ptr<Player>> people;
    server().run([&](platform::World& world) {
        for (const char* name : {"host", "one", "other"})
            people.push_back(std::make_unique<Player>(world, name));
        // One opens a room and the other two ask for a quick match, which gives the pages rooms of
        // more than one origin.
        people[0]->send(TodoEnum::CreateRoom, ::Room{.GameId = 7, .MaxPlayerNumber = 1 << 2, .ChestId = 1},
                        ::Present{.UserId = people[0]->id});
        people[1]->quickMatch();
        people[2]->quickMatch();
    });
    const std::pair<const char*, PanelType> pages[] = {{"اتاق‌ها", PanelType::PanelRoom100},
                                                       {"در حال بازی", PanelType::PanelRunningGame110},
                                                       {"راهنما", PanelType::PanelTutorial80}};
    for (const auto& [tab, page] : pages) {
        open("Game room");
        ASSERT_TRUE(tap(tab));
        user().wait(0.3);
        shot(QStringLiteral("game-room-%1").arg(int(page)));
        ASSERT_TRUE(user().click("openGamePage"));
        EXPECT_TRUE(waitFor(page)) << tab;
        user().wait(1);
        shot(QStringLiteral("game-room-%1-page").arg(int(page)));
        // Opening the game's page must also close the developer's, or the new page would be shown
        // but couldn't be reached.
        EXPECT_FALSE(user().find("openGamePage")) << "the page lies under the developer's";
    }
    // The players were made with the world inside run and are destroyed there too, not outside it
    // when the vector goes out of scope.
    server().run([&](platform::World&) { people.clear(); });
}

TEST_F(DeveloperPagesTest, PagesKeepTheGameThatTheyWereOpenedFor) {
    // Opened without one, under a page that chooses one
    for (const PanelType rooms : {PanelType::PanelPresentRoom103, PanelType::PanelRoom100}) {
        SCOPED_TRACE(qPrintable(PanelTypes::name(rooms)));
        UiManager::Instance()->ShowMainMenu();
        user().wait(0.3);
        // Shows the panel by its name alone, so no game has been chosen for it the way the menu
        // would.
        DeveloperLists::showPanel(PanelTypes::name(rooms));
        open("Game room");
        ASSERT_TRUE(tap("راهنما"));
        ASSERT_TRUE(user().click("openGamePage"));
        ASSERT_TRUE(waitFor(PanelType::PanelTutorial80));
        user().wait(0.3);
        // Leaves the tutorial, which must uncover the page that was open before.
        user().key(Qt::Key_Escape);
        user().wait(0.3);
        ASSERT_TRUE(isShown(rooms));
        const QString name = panel<PanelBase>(rooms)->property("gameName").toString();
        // If the panel holds a game's name, that very name must be on screen. A name changed
        // without notice would leave the old text standing and fail here.
        EXPECT_TRUE(name.isEmpty() || user().findText(name)) << "it is another by now, and nobody was told";
    }

    // Over a table that ends: in the menu no game is chosen
    UiManager::Instance()->ShowMainMenu();
    user().wait(1);
    ASSERT_TRUE(tap("دوز"));
    ASSERT_TRUE(user().waitFor("offline"));
    user().wait(0.5);
    // An ASSERT inside the helper would leave only the helper; this macro ends the test as well.
    ASSERT_NO_FATAL_FAILURE(playAgainstBots());
    // Opened while the table is still there, so the page has a game that disappears beneath it in
    // the next step.
    open("Game room");
    root().SceneManage->UnloadLastScene();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(0.3);
    // The page must still lead to the rooms, though the table it was opened over is gone.
    ASSERT_TRUE(user().click("openGamePage"));
    EXPECT_TRUE(waitFor(PanelType::PanelRoom100));
}

TEST_F(DeveloperPagesTest, PagesThatAreLeftMidwayLeaveNothingBehind) {
    // An answer that outlasts its page is still written down
    std::atomic_bool isLogged = false;
    const auto listening = host::onLog([&isLogged](const host::LogEntry& entry) {
        if (entry.text.contains("[Leaderboard] GET ok")) isLogged = true;
    });
    open("Leaderboard calls");
    // Without a status the answer is the usual one, only a second late, so the page is left before
    // it comes.
    server().faults().add({.route = "/api/v2/game/leaderboard", .delayMs = 1000});
    ASSERT_TRUE(tap("Test GET Leaderboard"));
    open("Popup bench");
    EXPECT_TRUE(user().waitFor([&] { return isLogged.load(); }, 60));

    ASSERT_TRUE(host::Scenes::instance()->find<PopupTestManager>()->run("TestLoadingWithTimeout"));
    // Closes the menu while the loading is still up. It may not stay behind and block the app.
    user().key(Qt::Key_F2);
    EXPECT_TRUE(isFree());

    // A panel that only hides itself
    user().key(Qt::Key_F2);
    open("Panels");
    DeveloperLists::showPanel("PanelEnterRunningGame111");
    user().key(Qt::Key_F2);
    ASSERT_TRUE(user().waitFor([&] { return !user().findText("Panels"); }));
    // Escape has to get past the hidden panel and bring back the main menu.
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(user().waitFor("menuButton"));
}

TEST_F(DeveloperPagesTest, AChatStoreThatFailsSaysSo) {
    open("Chat storage");
    auto* stores = host::Scenes::instance()->find<ChatStorageManager>();
    stores->SwitchStorage(chatsample::StorageType::Json);
    // A file is in the way of the store's folder
    const QString folder = host::persistentFolder() + "/chat_json";
    // The folder must go first, since a file can't take the name of an existing directory.
    ASSERT_TRUE(QDir(folder).removeRecursively());
    // Opening creates the file, and the temporary object closes it at once. With a file of that
    // name the store can't make its folder, so writing fails.
    ASSERT_TRUE(QFile(folder).open(QIODevice::WriteOnly));
    ASSERT_TRUE(tap("Send"));
    EXPECT_TRUE(logs("Send failed"));
    ASSERT_TRUE(user().click("selfTest"));
    // The self-test reports the failure instead of letting it escape.
    EXPECT_TRUE(logs("Failed: 1"));
}

TEST_F(DeveloperPagesTest, SamplesRunFromTheirPages) {
    open("Chat storage");
    ASSERT_TRUE(user().click("selfTest"));
    // The same number as in ChatStorageTest, as the page runs the same self-test.
    EXPECT_TRUE(sees("Passed: 54   Failed: 0"));
    ASSERT_TRUE(tap("SQLite"));
    // Waiting for the name of the active store proves that the switch took place and not only that
    // the button was hit.
    EXPECT_TRUE(sees("Active store: SQLite"));
    ASSERT_TRUE(tap("Json"));
    EXPECT_TRUE(sees("Active store: Json"));
    shot("chat-storage");
    open("Message hub");
    // The key stays down until the message has arrived and is released only then.
    user().holdKey(Qt::Key_Space, true);
    EXPECT_TRUE(logs("First client : message received."));
    user().holdKey(Qt::Key_Space, false);
    shot("message-hub");
}

TEST(ReferralErrorParser, TellsWhatBecomesOfTheCodeEntry) {
    // The code is passed separately from the body, so a case can make the two disagree.
    const auto failed = [](qint64 status, int code, const QString& body = {}) {
        return ApiOutcome::Fail(ApiErrorKind::Http, "?", status, body, code);
    };
    // Two cases share the status 409 but differ in their code, and only 2033 hides the entry for
    // good: the code decides and not the status. In the 401 case the body names 2030 as well, yet
    // the user is told about the expired session and not about a wrong code.
    struct {
        ApiOutcome result;
        const char* text;
        bool hides, keeps;
    } const cases[] = {
        {failed(400, 2030), "این کد معرفی معتبر نیست.", false, true},
        {failed(409, 2033), "مهلت وارد کردن کد معرفی تمام شده است.", true, false},
        {failed(409, 2036), "انجام این عملیات ممکن نشد.", false, false},
        {failed(401, 0, R"({"code":2030})"), "نشست شما منقضی شده. دوباره وارد شوید.", false, true},
        {failed(500, 0), "خطا در ارتباط با سرور", false, false},
    };
    for (const auto& [result, text, hides, keeps] : cases) {
        EXPECT_EQ(ReferralErrorParser::ToFa(result), text);
        EXPECT_EQ(ReferralErrorParser::ShouldHideCodeEntryPermanently(result), hides) << text;
        EXPECT_EQ(ReferralErrorParser::ShouldKeepInputForRetry(result), keeps) << text;
    }
}
