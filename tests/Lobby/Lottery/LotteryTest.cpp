#include "Lobby/Lottery/LotteryEventController.h"
#include "Lobby/Lottery/LotteryHistoryManager.h"
#include "Lobby/Lottery/LotteryLeaderboardController.h"
#include "Lobby/Lottery/LotteryListDisplay.h"
#include "Lobby/Lottery/LotteryPanelTabs.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "platform/Rooms/Seats.h"

#include <QRegularExpression>

namespace {

class LotteryTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
        lottery = host::Scenes::instance()->find<LotteryEventController>(true);
        ASSERT_TRUE(lottery);
    }
    template <class Component>
    Component* find() {
        return host::Scenes::instance()->find<Component>();
    }
    LotteryModel& event(int index) { return root().userData->lotteryModel[index]; }
    static DateTime in(double seconds) { return DateTime::utcNow().addSeconds(seconds); }
    //! Decides the match that the user waits for in their favour; false while they have no seat.
    bool win() {
        const int own = root().userData->user->Id;
        bool hasWon = false;
        server().run([&](platform::World& world) {
            const auto room = world.hall.rooms.roomOf(own);
            const auto present = room ? platform::seats::of(*room, own) : nullptr;
            if (!present || !platform::seats::isSeated(*present)) return;
            QList<GameResult::State> states(16, GameResult::State::Lose);
            states[*present->ChairNumber] = GameResult::State::Win;
            world.hall.stakes.settle(*room, states, [](int) { return true; });
            hasWon = true;
        });
        return hasWon;
    }
    //! The names that stand in quotation marks in what is shown of an item.
    static QSet<QString> quotedIn(const QQuickItem* item) {
        QSet<QString> names;
        if (!item->isVisible()) return names;
        static const QRegularExpression quoted("«(.+?)»");
        for (const auto& match : quoted.globalMatch(item->property("text").toString()))
            names += match.captured(1);
        for (const QQuickItem* child : item->childItems())
            names += quotedIn(child);
        return names;
    }

    LotteryEventController* lottery = nullptr;
};

TEST_F(LotteryTest, FromTheBannerToTheWinner) {
    user().wait(1.5);
    shot("02-menu-lottery");
    auto* banners = find<LotteryListDisplay>();
    ASSERT_TRUE(user().waitFor([&] { return banners->shownIndex() == 0; }, 20));
    ASSERT_TRUE(user().click("lotteryDetails"));
    ASSERT_EQ(lottery->CurrentLotteryId(), event(0).id);
    user().wait(2);
    shot("46-lottery");
    EXPECT_EQ(lottery->userTickets(), 0);
    ASSERT_TRUE(tap("برترین‌ها"));
    auto* board = find<LotteryLeaderboardController>();
    ASSERT_TRUE(user().waitFor([&] { return board->state() != LotteryLeaderboardController::Loading; }));
    EXPECT_FALSE(board->me().toMap().contains("rank"));
    user().wait(0.5);
    shot("47-lottery-ranking");

    // A match for the lottery, won
    ASSERT_TRUE(tap("رویداد"));
    ASSERT_TRUE(user().click("playLottery"));
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    EXPECT_FALSE(lottery->isShown());
    ASSERT_TRUE(user().waitFor([this] { return win(); }));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    user().wait(0.5);
    ASSERT_TRUE(user().click("lotteryDetails"));
    ASSERT_TRUE(user().waitFor([&] { return lottery->userTickets() > 0; }));
    user().wait(0.5);
    ASSERT_TRUE(tap("برترین‌ها"));
    EXPECT_TRUE(user().waitFor([&] { return board->me().toMap().value("rank").toInt() > 0; }));
    ASSERT_TRUE(tap("رویداد"));

    // It ends before the user's eyes
    event(0).endDateTime = in(1.5);
    lottery->ResumeTimer();
    EXPECT_FALSE(lottery->isEnded());
    EXPECT_TRUE(user().waitFor([&] { return lottery->isEnded(); }, 5));
    EXPECT_EQ(lottery->timerText(), "پایان یافته چند لحظه پیش");
    shot("46-lottery-over");
    ASSERT_TRUE(user().click("playLottery"));
    EXPECT_TRUE(sees("رویداد جایزه ویژه به پایان رسید", 2));
    EXPECT_TRUE(lottery->isShown());
    server().run(
        [](platform::World& world) { world.server.clock.advance(TimeSpan(7 * TimeSpan::TicksPerDay)); });
    ASSERT_TRUE(tap("تاریخچه"));
    auto* history = find<LotteryHistoryManager>();
    ASSERT_TRUE(user().waitFor([&] { return !history->blocks().isEmpty(); }));
    EXPECT_EQ(history->Lotteries().first().id, event(0).id);
    const auto prizes = history->blocks().first().toMap()["prizes"].toList();
    EXPECT_EQ(prizes.size(), 5);
    EXPECT_TRUE(std::any_of(prizes.begin(), prizes.end(),
                            [](const auto& prize) { return prize.toMap()["isWon"].toBool(); }));
    user().wait(1.5);
    shot("47-lottery-history");

    // Back closes one thing at a time
    lottery->OpenHelpPanel();
    user().wait(0.5);
    shot("46-lottery-help");
    user().key(Qt::Key_Escape);
    EXPECT_FALSE(lottery->isHelpOpen());
    EXPECT_TRUE(lottery->isShown());
    user().key(Qt::Key_Escape);
    EXPECT_FALSE(lottery->isShown());
    EXPECT_TRUE(isShown(PanelType::PanelMainMenu20));
}

TEST_F(LotteryTest, WhoFollowsTheHelpGetsATicket) {
    server().run(
        [](platform::World& world) { world.server.settings.quickMatchWait = std::chrono::hours(1); });
    const auto openLotteryOfAGame = [&] {
        ASSERT_TRUE(tap("دوز"));
        ASSERT_TRUE(user().waitFor("showLottery"));
        user().wait(0.6);
        shot("lottery-game-sheet");
        ASSERT_TRUE(user().click("showLottery"));
        ASSERT_TRUE(user().waitFor("LotteryPanel/ownTickets"));
    };
    ASSERT_NO_FATAL_FAILURE(openLotteryOfAGame());
    EXPECT_EQ(lottery->userTickets(), 0);
    user().click(user().find("lotteryHistory")->mapToScene({-60, 50})); // the help stands beside the clock
    ASSERT_TRUE(sees("لاتاری چطور کار می‌کند؟"));
    user().wait(1);
    shot("lottery-help");
    const QSet<QString> buttons = quotedIn(user().find("LotteryPanel"));
    ASSERT_EQ(buttons.size(), 1) << "help and event name one button";
    user().key(Qt::Key_Escape);
    user().key(Qt::Key_Escape);

    ASSERT_TRUE(tap(*buttons.begin()));
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    ASSERT_TRUE(user().waitFor([this] { return win(); }));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    ASSERT_TRUE(isFree());
    user().wait(0.6);
    ASSERT_NO_FATAL_FAILURE(openLotteryOfAGame());
    EXPECT_TRUE(user().waitFor([&] { return lottery->userTickets() == 1; }));

    // The week's lottery has the button itself
    lottery->InitializeByGameId(event(0).id);
    const QQuickItem* play = user().find("LotteryPanel/playLottery");
    ASSERT_TRUE(play);
    EXPECT_EQ(play->property("text").toString(), *buttons.begin());
}

TEST_F(LotteryTest, TheClockShowsThePastLotteries) {
    const char *none = "هنوز لاتاری‌ای به پایان نرسیده",
               *loading = "در حال دریافت تاریخچه…";
    lottery->InitializeByGameId(event(0).id);
    ASSERT_TRUE(user().waitFor("lotteryHistory"));
    server().faults().add({.route = "/api/v2/lottery/history", .status = 404});
    ASSERT_TRUE(user().click("lotteryHistory"));
    ASSERT_TRUE(sees("لاتاری‌های گذشته"));
    EXPECT_TRUE(user().waitFor([&] { return !user().findText(loading); }));
    EXPECT_FALSE(user().findText(none)) << "no answer is no news";
    user().key(Qt::Key_Escape);

    server().faults().clear();
    ASSERT_TRUE(user().click("lotteryHistory"));
    ASSERT_TRUE(user().waitFor("pastPrize"));
    EXPECT_FALSE(user().findText(none));

    // At each showing the prizes come in anew, in one of three ways
    const QQuickItem* prize = user().find("pastPrize");
    ASSERT_TRUE(user().waitFor([&] { return prize->property("arrived").toReal() == 1; }));
    const qreal place = prize->y();
    const auto isAtRest = [&] {
        return prize->scale() == 1 && prize->rotation() == 0 && prize->y() == place;
    };
    std::set<std::tuple<qreal, qreal, qreal>> starts;
    for (int showing = 0; showing < 60; ++showing) {
        lottery->CloseHistoryPanel();
        lottery->OpenHistoryPanel();
        EXPECT_FALSE(isAtRest());
        starts.insert({prize->scale(), prize->rotation(), prize->y()});
    }
    EXPECT_EQ(starts.size(), 3u);
    EXPECT_TRUE(user().waitFor(isAtRest));
    user().wait(0.6);
    shot("lottery-clock");

    server().faults().add({.route = "/api/v2/lottery/history", .body = "[]"});
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(tap("تاریخچه"));
    EXPECT_TRUE(sees(none));
}

TEST_F(LotteryTest, TheBarReachesAMarkWithItsLastTicket) {
    server().faults().add({.route = "/api/v2/lottery", .status = 404}); // the counts stay as they are set
    event(0).ticketsTotal = 4358;
    for (auto& prize : event(0).prizes)
        prize.isUnlock = prize.ticketRequired <= 4358;
    lottery->InitializeByGameId(event(0).id);
    const auto gap = [this] {
        const QQuickItem *mark = user().find("prize5000/mark"), *fill = user().find("prize5000/fill");
        return mark && fill ? fill->mapToScene({}).y() - mark->mapToScene({0, mark->height()}).y() : 1000;
    };
    user().wait(1.5);
    ASSERT_TRUE(user().waitFor([&] { return gap() < 30; }));
    EXPECT_GT(gap(), 0);
    shot("lottery-bar");
    event(0).ticketsTotal = 5000;
    lottery->InitializeByGameId(event(0).id);
    EXPECT_TRUE(user().waitFor([&] { return gap() <= 0; }));

    // The server unlocks a prize before the user's eyes; the ladder stays as it is
    server().faults().clear();
    server().faults().add({.route = "/api/v2/lottery",
                           .body = QString(R"([{"id":%1,"ticketsTotal":9000,"prizes":[
                               {"ticketRequired":9000,"isUnlock":true}]}])")
                                       .arg(event(0).id)});
    lottery->InitializeByGameId(event(0).id);
    const QPointer<QQuickItem> prize = user().find("prize9000");
    ASSERT_TRUE(prize);
    EXPECT_TRUE(prize->property("locked").toBool());
    EXPECT_TRUE(user().waitFor([&] { return prize && !prize->property("locked").toBool(); }));
    EXPECT_TRUE(user().find("prize5000")->property("locked").toBool()) << "of which the answer says nothing";
    server().faults().clear();
    server().faults().add({.route = "/api/v2/lottery", .status = 404});

    event(0).ticketsTotal = 12'888;
    event(0).ticketsUser = 188;
    lottery->InitializeByGameId(event(0).id);
    user().wait(1.5);
    expectFits("lottery-counts", {{412, 915}});
}

TEST_F(LotteryTest, EventsOfEveryKind) {
    const auto prize = [](int required, bool isUnlock) {
        return LotteryPrizeItemModel{.prize = PrizeModel{.name = QString::number(required)},
                                     .ticketRequired = required,
                                     .isUnlock = isUnlock};
    };
    QList<LotteryPrizeItemModel> ten;
    for (int i = 10; i > 0; --i)
        ten.append(prize(i * 10, i <= 4));
    root().userData->lotteryModel = {
        // The id of the second is a game of the first
        {.id = 1001,
         .gameIds = {"7", "9"},
         .startDateTime = in(-9),
         .endDateTime = in(1e6),
         .prizes = ten,
         .ticketsTotal = 45},
        {.id = 9, .gameId = 25, .startDateTime = in(7300), .prizes = {prize(5, false)}},
        {.id = 1003, .gameId = 3}};

    lottery->InitializeByGameId(7);
    EXPECT_EQ(lottery->CurrentLotteryId(), 1001);
    QStringList rows;
    for (const QVariant& row : lottery->prizes()) {
        const QVariantMap map = row.toMap();
        rows << map["name"].toString() + (map["isMainPrize"].toBool() ? "m" : "") +
                    (map["isLocked"].toBool() ? "l" : "") + (map["isLastUnlocked"].toBool() ? "u" : "");
    }
    EXPECT_EQ(rows, QStringList({"100m", "90l", "80l", "70l", "60l", "50l", "40u", "30", "20", "10"}));
    EXPECT_EQ(lottery->progressText(), "45/100");
    EXPECT_EQ(lottery->gameKeys().size(), 2);
    user().wait(1.5);
    shot("lottery-several-games");
    ASSERT_TRUE(user().click("lottery-hokm"));
    EXPECT_TRUE(waitFor(PanelType::PanelGameInfo21, 2));
    EXPECT_FALSE(lottery->isShown());

    lottery->InitializeByGameId(9);
    EXPECT_EQ(lottery->CurrentLotteryId(), 9);
    EXPECT_EQ(lottery->timerText(), "شروع تا: 2 ساعت و 1 دقیقه");
    user().wait(1);
    shot("lottery-not-started");
    lottery->InitializeByGameId(3);
    EXPECT_EQ(lottery->timerText(), "زمان پایان نامشخص");
    EXPECT_EQ(lottery->progressText(), "0/0");
    lottery->InitializeByGameId({});
    EXPECT_FALSE(lottery->hasLottery());
    EXPECT_EQ(lottery->timerText(), "");
    lottery->ClosePanel();

    // The prompt for a phone number begins anew once on the last day
    LocalData& local = root().userData->localData;
    event(0).endDateTime = in(1000);
    for (const int left : {0, 2}) {
        local.lotteryPhonePromptDisplayCount = 2;
        lottery->InitializeByGameId(7);
        EXPECT_EQ(local.lotteryPhonePromptDisplayCount, left);
    }
}

TEST_F(LotteryTest, BannersSlide) {
    auto* banners = find<LotteryListDisplay>();
    ASSERT_TRUE(banners);
    ASSERT_EQ(banners->count(), 3);
    const auto swipe = [&](double way) {
        QQuickItem* banner = user().find("lotteryBanner");
        const QPointF from = banner->mapToScene({banner->width() / 2, 40});
        user().drag(from, from + QPointF(way, 0));
        user().wait(1);
    };
    swipe(100);
    EXPECT_EQ(banners->shownIndex(), 0) << "there is nothing before the first";
    swipe(-100);
    EXPECT_EQ(banners->shownIndex(), 1);
    swipe(-100);
    EXPECT_EQ(banners->shownIndex(), 2);
    EXPECT_TRUE(banners->isUpcoming());
    shot("lottery-upcoming");
    ASSERT_TRUE(user().click("lotteryDetails"));
    EXPECT_FALSE(lottery->isShown());
    EXPECT_TRUE(user().waitFor([&] { return banners->shownIndex() == 0; }, 6)) << "by itself";
    EXPECT_FALSE(banners->isUpcoming());

    // None at all
    root().userData->lotteryModel = {};
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    user().wait(0.2);
    EXPECT_EQ(banners->count(), 0);
    EXPECT_FALSE(user().find("lotteryDetails"));
}

TEST_F(LotteryTest, ANewStartIsNotHiddenBehindIt) {
    user().wait(1.5);
    ASSERT_TRUE(user().click("lotteryDetails"));
    ASSERT_TRUE(user().waitFor("playLottery"));
    UiManager::Instance()->InitializeUi(); // as after a login that has ended
    EXPECT_TRUE(user().waitFor([this] { return !user().find("playLottery"); }, 1));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    EXPECT_TRUE(user().click("lotteryDetails"));
}

} // namespace
