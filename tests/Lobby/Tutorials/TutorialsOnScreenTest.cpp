#include "Host/Frame/DeviceTime.h"
#include "Lobby/Lottery/LotteryListDisplay.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Rooms/QuickMatch/PanelQuickMatch.h"
#include "Lobby/Rooms/Results/GameResultPopup.h"
#include "Lobby/Shared/Sight.h"
#include "Lobby/Tutorials/TutorialFixture.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"

namespace {

//! Each tutorial on the screen that starts it, played by taps.
class TutorialsOnScreenTest : public TutorialFixture {
protected:
    //! Where an element lies, and how.
    using Place = std::tuple<QQuickItem*, qsizetype, QPointF, QSizeF, qreal>;
    static Place placeOf(QQuickItem* item) {
        return {item->parentItem(), item->parentItem()->childItems().indexOf(item), item->position(),
                item->size(), item->scale()};
    }

    //! Taps itself through all steps. Each has to light its elements up; they have to be back in the end.
    void play(const QString& id) {
        SCOPED_TRACE(id.toStdString());
        std::vector<std::pair<QPointer<QQuickItem>, Place>> places;
        ASSERT_TRUE(user().waitFor([&] { return state().IsActive(); }, 10));
        // The curtain falls in one frame where frames are slow: then the first elements are lit already
        if (state().phase == Phase::Starting)
            for (const TutorialStep& step : state().CurrentTutorial->steps)
                for (QQuickItem* element :
                     TutorialTargetRegistry::GetHighlightTargets(step.highlightObjectName))
                    places.emplace_back(element, placeOf(element));
        ASSERT_TRUE(runs(id));

        while (const TutorialStep* step = state().CurrentStep()) {
            const int number = state().CurrentStepIndex;
            user().wait(0.7);
            const auto lit = TutorialTargetRegistry::GetHighlightTargets(step->highlightObjectName);
            EXPECT_EQ(lit.isEmpty(), step->highlightObjectName.isEmpty()) << number;
            for (const QQuickItem* element : lit)
                EXPECT_TRUE(isLit(element)) << number;
            const auto targets = TutorialTargetRegistry::GetClickTargets(step->clickObjectName);
            if (targets.isEmpty()) {
                ASSERT_TRUE(user().click("tutorialNext"));
                EXPECT_EQ(state().CurrentStepIndex, number) << "the first press only shows the whole text";
                EXPECT_TRUE(user().waitFor([&] { return !state().IsTyping(); }, 0.3));
                shot(QString("tutorial-%1-%2").arg(id).arg(number));
                ASSERT_TRUE(user().click("tutorialNext"));
            } else {
                ASSERT_TRUE(user().waitFor([&] { return !state().IsTyping(); }, 10));
                shot(QString("tutorial-%1-%2").arg(id).arg(number));
                EXPECT_FALSE(user().find("tutorialNext"));
                user().click(targets.first());
            }
            ASSERT_TRUE(user().waitFor([&] { return state().CurrentStepIndex == number + 1; }, 1)) << number;
        }
        EXPECT_TRUE(tutorials().IsTutorialCompleted(id));
        EXPECT_TRUE(isOver());
        for (const auto& [element, place] : places)
            EXPECT_TRUE(!element || placeOf(element) == place);
    }
};

TEST_F(TutorialsOnScreenTest, MenuResultAndGift) {
    user().wait(1.5);
    EXPECT_FALSE(tutorials().IsTutorialActive()) << "the user is new";
    User& known = *root().userData->user;
    known.RegisterDateTime = known.RegisterDateTime.addDays(-8);
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    play("welcome");

    root().userData->SetGameResult({{.UserId = known.Id,
                                     .GameState = GameResult::State::Win,
                                     .prizeGameResults = {{.MainUnitId = 1, .Amount = 50}}}});
    play("gameResult");
    EXPECT_TRUE(host::Scenes::instance()->find<GameResultPopup>(true)->isClosing())
        << "the tap did its work too";

    play("DailyPrize");
    EXPECT_TRUE(isWithinReach(user(), "game0")) << "it only points";
}

TEST_F(TutorialsOnScreenTest, Lottery) {
    forget("LotteryBanner");
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    play("LotteryBanner");
    EXPECT_TRUE(isWithinReach(user(), "game0")) << "it only points";
    const auto& lotteries = root().userData->lotteryModel;
    neighbours::find<LotteryHooks>()->InitializeByGameId(lotteries.first().id);
    play("LotteryPanel");
}

TEST_F(TutorialsOnScreenTest, TheCarouselStandsStillOnALotteryThatRuns) {
    auto& lotteries = root().userData->lotteryModel;
    ASSERT_GT(lotteries.size(), 1);
    const DateTime now = host::deviceNow();
    for (LotteryModel& lottery : lotteries) {
        lottery.startDateTime = now.addDays(1);
        lottery.endDateTime = now.addDays(2);
    }
    auto* carousel = host::Scenes::instance()->find<LotteryListDisplay>(true);
    carousel->sliderTimer = 0.3;
    forget("LotteryBanner");
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    EXPECT_FALSE(runs("LotteryBanner", 2.5));
    EXPECT_FALSE(tutorials().IsTutorialCompleted("LotteryBanner"));

    lotteries.last().startDateTime = now.addDays(-1);
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    ASSERT_TRUE(runs("LotteryBanner", 20));
    ASSERT_TRUE(sees("شرکت می‌کنم"));
    const auto showsAnother = [this] { return user().findText("شرکت می‌کنم") == nullptr; };
    EXPECT_FALSE(user().waitFor(showsAnother, 1.5));
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(user().waitFor(showsAnother));
}

TEST_F(TutorialsOnScreenTest, TheMenusOwnWaitForTheGamesTab) {
    auto* menu = panel<MainMenuPanel>(PanelType::PanelMainMenu20);
    User& known = *root().userData->user;
    known.RegisterDateTime = known.RegisterDateTime.addDays(-8);
    menu->selectTab(MainMenuPanel::Support);
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    EXPECT_FALSE(runs("welcome", 2));
    menu->selectTab(MainMenuPanel::Games);
    EXPECT_TRUE(runs("welcome", 20));
}

TEST_F(TutorialsOnScreenTest, APagesOwnWaitsUntilThePageIsInSight) {
    auto* menu = panel<MainMenuPanel>(PanelType::PanelMainMenu20);
    menu->OpenShopTab();
    neighbours::find<LotteryHooks>()->InitializeByGameId(root().userData->lotteryModel.first().id);
    ASSERT_TRUE(runs("LotteryPanel", 20)) << qPrintable(state().CurrentTutorialID);
    user().key(Qt::Key_Escape);
    EXPECT_FALSE(runs("shop", 2)) << "the lottery lies over the shop";
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(runs("shop", 20));
}

TEST_F(TutorialsOnScreenTest, ATapThatOpensAPageEndsTheStepDuringTyping) {
    ASSERT_TRUE(user().waitFor([this] { return isWithinReach(user(), "dailyReward"); }));
    user().wait(0.5);
    tutorials().StartTutorial(TutorialData{.tutorialID = "test",
                                           .steps = {{.dialogText = QString("بازش کن ").repeated(200),
                                                      .highlightObjectName = "DailyPrizeButton",
                                                      .clickObjectName = "DailyPrizeButton"}}});
    ASSERT_TRUE(runs("test"));
    ASSERT_TRUE(state().IsTyping());
    ASSERT_TRUE(user().click("dailyReward"));
    EXPECT_TRUE(user().waitFor([this] { return isWithinReach(user(), "closeRewards"); }));
}

TEST_F(TutorialsOnScreenTest, WheelAndVideos) {
    ASSERT_TRUE(user().click("dailyReward"));
    ASSERT_TRUE(user().waitFor("rewardSections"));
    user().wait(0.5);
    ASSERT_TRUE(tap("گردونه"));
    play("dailyReward");
    ASSERT_TRUE(tap("ویدیو"));
    play("videoAds");
}

TEST_F(TutorialsOnScreenTest, Shop) {
    panel<MainMenuPanel>(PanelType::PanelMainMenu20)->OpenShopTab();
    play("shop");
}

TEST_F(TutorialsOnScreenTest, RoomConfiguration) {
    for (const auto& game : root().userData->ServerGames)
        if (game->Id == 7) root().gamesManager->ActiveGame = game;
    UiManager::Instance()->ShowPanel(PanelType::PanelRoomConfig102);
    play("roomConfig");
}

TEST_F(TutorialsOnScreenTest, NobodyTellsOfAChestThatIsNotThere) {
    user().wait(1.8); // all games are in
    ASSERT_TRUE(tap("شلم"));
    ASSERT_TRUE(user().waitFor("offline"));
    user().wait(0.6);
    ASSERT_TRUE(user().click("offline"));
    ASSERT_TRUE(waitFor(PanelType::PanelRoomConfig102));
    EXPECT_FALSE(runs("roomConfig", 2));
    EXPECT_FALSE(tutorials().IsTutorialCompleted("roomConfig"));
}

TEST_F(TutorialsOnScreenTest, AMatchThatBeginsEndsTheHelpThatCouldBeRead) {
    server().run(
        [](platform::World& world) { world.server.settings.quickMatchWait = std::chrono::hours(1); });
    for (const bool isRead : {false, true}) {
        SCOPED_TRACE(isRead);
        ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
        user().wait(1.8); // all games are in
        ASSERT_TRUE(tap("تخته نرد"));
        ASSERT_TRUE(tap("بازی آنلاین"));
        ASSERT_TRUE(runs("chest"));
        ASSERT_TRUE(user().waitFor([&] { return !isRead || !state().IsTyping(); }));
        server().run([](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(7200)); });
        // Nothing lies over the table
        ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }, 30));
        EXPECT_FALSE(tutorials().IsTutorialActive());
        EXPECT_FALSE(user().find("lockScreen"));
        EXPECT_EQ(tutorials().IsTutorialCompleted("chest"), isRead);
        changeDevice();
        TutorialFixture::SetUp();
    }
}

TEST_F(TutorialsOnScreenTest, QuickMatch) {
    server().run(
        [](platform::World& world) { world.server.settings.quickMatchWait = std::chrono::hours(1); });
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
    user().wait(1.8); // all games are in
    ASSERT_TRUE(tap("تخته نرد"));
    ASSERT_TRUE(tap("بازی آنلاین"));
    play("chest");
}

} // namespace
