#include "Games/BoardGames/Taps.h"
#include "Lobby/Inbox/InboxBannerAutoShower.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Shared/Sight.h"
#include "Lobby/Tutorials/TutorialManager.h"
#include "Storage/FileManagerController.h"
#include "UI/Popups/PopupManager.h"

namespace {

//! What a user meets after a start, with nothing marked as seen, on the platform as its program runs it.
class FirstMinuteTest : public LobbyTest {
protected:
    FirstMinuteTest() {
        welcomesPeople = showsTutorials = true;
        startPlatformAgain();
    }

    //! Starts the app, and looks at each of its frames.
    void startAndWatch() {
        InboxBannerAutoShower::ResetLaunchFlags();
        start();
        window().resize(412, 915);
        met.clear();
        host::FrameLoop::instance()->addPhaseWork(host::FrameLoop::Phase::Draw, &window(),
                                                  [this] { look(); });
    }
    void look() {
        QStringList now;
        if (TutorialManager::Instance()->IsTutorialActive()) now << story().CurrentTutorialID;
        if (PopupManager::Instance()->HasActiveBanner()) now << "banner";
        if (PopupManager::Instance()->HasActiveDialog()) now << "dialog";
        if (user().find("askFeeling") || user().find("moveToMarket")) now << "rating";
        if (user().find("returnToMatch")) now << "match";
        if (now != up && !now.isEmpty()) met << now.join(" and ");
        up = now;
    }

    static const TutorialState& story() { return TutorialManager::Instance()->currentState(); }
    bool tells(const QString& id) {
        return user().waitFor(
            [&] { return story().phase == TutorialState::Phase::Showing && story().CurrentTutorialID == id; },
            30);
    }
    bool isClear() {
        return user().waitFor([this] { return up.isEmpty(); }, 30);
    }
    bool reaches(const QString& control) {
        return user().waitFor([&] { return isWithinReach(user(), control); }, 30);
    }
    //! A user of nine days and seven games, for whom the platform has all of its banners.
    void growOld() {
        const int own = root().userData->user->Id;
        server().run([own](platform::World& world) {
            world.server.settings.bannersTakeTurns = false;
            User& user = world.accounts.get(own).user;
            user.RegisterDateTime = user.RegisterDateTime.addDays(-8);
        });
        root().userData->localData.rateUsGamePlayedCounter = 7;
        root().fileManagerController->fileManager->SaveLocalDataOnFile(root().userData->localData);
        TutorialManager::Instance()->ClearData();
    }
    void TearDown() override { stop(); }

    //! What has come, in its order. Things that were up together make one entry: "welcome and banner".
    QStringList met;
    QStringList up;
};

TEST_F(FirstMinuteTest, ANewcomerGetsToTheFirstMoveAndMeetsTheRestOnDayNine) {
    asksNewcomers = true;
    startAndWatch();
    ASSERT_TRUE(reaches("face1"));
    user().wait(0.8);
    ASSERT_TRUE(user().click("face1"));
    replace("firstName", "لیلا");
    shot("minute-1-name");
    ASSERT_TRUE(user().click("firstDone"));
    ASSERT_TRUE(reaches("laterCode"));
    user().wait(0.5);
    shot("minute-2-code");
    EXPECT_EQ(met, QStringList());
    ASSERT_TRUE(user().click("laterCode"));

    // The storyteller only points. The yellow button is the obvious place for a tap, and leads nowhere now
    ASSERT_TRUE(tells("LotteryBanner"));
    ASSERT_TRUE(user().waitFor([] { return !story().IsTyping(); }, 30));
    EXPECT_TRUE(isWithinReach(user(), "tutorialNext"));
    shot("minute-3-storyteller");
    ASSERT_TRUE(user().click("lotteryDetails"));
    ASSERT_TRUE(isClear());
    user().wait(3); // for banners, if there were any
    EXPECT_FALSE(user().find("LotteryPanel"));
    EXPECT_TRUE(isWithinReach(user(), "game0"));
    shot("minute-4-menu");

    ASSERT_TRUE(tap("دوز"));
    ASSERT_TRUE(reaches("offline"));
    user().wait(0.6);
    shot("minute-5-game");
    ASSERT_TRUE(user().click("offline"));
    ASSERT_TRUE(reaches("confirm"));
    user().wait(1.5); // there is no chest to tell of
    shot("minute-6-rules");
    ASSERT_TRUE(user().click("confirm"));
    const auto table = [] { return TikTokToeManager::head.get(); };
    ASSERT_TRUE(user().waitFor(
        [&] { return table() && table()->IsOwnTurn() && isWithinReach(user(), "cell4"); }, 60));
    ASSERT_TRUE(user().waitFor([&] {
        tapOnBoard(user());
        return !table()->IsOwnTurn();
    }));
    user().wait(0.4);
    shot("minute-7-move");
    EXPECT_EQ(met, QStringList{"LotteryBanner"});

    growOld();
    asksNewcomers = false;
    startAndWatch();
    ASSERT_TRUE(sees("بازی به دلت نشسته؟", 30));
    user().wait(2.5); // the others would be here by now
    shot("day9-1-rating");
    user().key(Qt::Key_Escape);
    for (const QString id : {"welcome", "LotteryBanner"}) {
        ASSERT_TRUE(tells(id)) << qPrintable(id);
        user().wait(1);
        shot("day9-2-" + id);
        user().key(Qt::Key_Escape);
    }
    qsizetype before = met.indexOf("LotteryBanner") + 1;
    for (const QString title : {"دورهمی با اونو", "جام بزرگ ماه", "پیشنهاد ویژه"}) {
        ASSERT_TRUE(user().waitFor([&] { return met.size() > before; }, 30));
        before = met.size();
        user().wait(0.5);
        EXPECT_TRUE(user().findText(title)) << qPrintable(title);
        shot(QString("day9-3-banner-%1").arg(met.size()));
        user().key(Qt::Key_Escape);
    }
    EXPECT_TRUE(reaches("game0"));
    EXPECT_EQ(met, QStringList({"rating", "welcome", "LotteryBanner", "banner", "banner", "banner"}));
}

TEST_F(FirstMinuteTest, NothingComesBeforeAMatchThatWaits) {
    showsTutorials = false;
    start();
    ASSERT_TRUE(reaches("game0"));
    user().wait(1);
    ASSERT_TRUE(user().click("game0"));
    ASSERT_TRUE(reaches("online"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("online"));
    const auto isAtTable = [] { return host::Scenes::instance()->count() == 2; };
    ASSERT_TRUE(user().waitFor(isAtTable, 60));

    growOld();
    showsTutorials = true;
    // The menu is there long before the server says that a match waits
    server().faults().add({.route = "/api/v2/rooms/me/current", .times = 1, .delayMs = 2000});
    startAndWatch();
    ASSERT_TRUE(reaches("returnToMatch"));
    user().wait(3);
    ASSERT_TRUE(user().click("returnToMatch"));
    ASSERT_TRUE(user().waitFor(isAtTable, 30));
    user().wait(2);
    EXPECT_EQ(met, QStringList{"match"});
}

} // namespace
