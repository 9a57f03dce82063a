/*
 * Walks through the rewards by taps in one long session: the menu's badge, calendar, wheel, videos
 * and mine, then back to the menu and through a second start. The steps build on each other, as
 * balances noted in one section are the base for the sums in the next, so their order matters. At
 * each stop the wallet is compared with the counter on screen, which follows only after the
 * flight. Pictures are taken on the way.
 */
#include "Host/Layout/Pictures.h"
#include "Lobby/Rewards/CoinMiningView.h"
#include "Lobby/Rewards/LuckySpinnerPanel.h"
#include "Lobby/Rewards/RewardsFixture.h"

#include <cmath>

namespace {

TEST_F(RewardsTest, EverythingIsTakenOnceAndTheBadgeGoesOut) {
    // The way to the rewards
    const auto isYellow = [this] {
        // Takes one pixel in the middle of the button, 12% down from its top. A missing button
        // counts as not yellow, and so does grey, whose hue is -1.
        const QQuickItem* button = user().find("dailyReward");
        if (!button) return false;
        const QPointF besideItsText = button->mapToScene({button->width() / 2, button->height() * 0.12});
        const QColor colour = host::captureScreen(window()).pixelColor(besideItsText.toPoint());
        return colour.hsvHue() > 30 && colour.hsvHue() < 60 && colour.hsvSaturation() > 100; // not ivory
    };
    EXPECT_TRUE(user().waitFor("rewardWaits"));
    EXPECT_TRUE(user().waitFor(isYellow));
    shot("menu-badge");
    openHub();
    ASSERT_TRUE(user().waitFor("day1"));
    user().wait(1.5);
    shot("41-calendar");

    const qint64 coins = balance(Unit::Coin);
    EXPECT_EQ(shown("rewardCoins"), text(coins));
    ASSERT_TRUE(user().click("day1"));
    // They fly before the counter has them
    ASSERT_TRUE(user().waitFor([&] { return balance(Unit::Coin) == coins + 200; }));
    // The wallet already has the 200 coins while the counter must still show the old sum.
    EXPECT_EQ(shown("rewardCoins"), text(coins));
    user().wait(1.3);
    shot("41-calendar-flight");
    EXPECT_TRUE(user().waitFor([&] { return shown("rewardCoins") == text(coins + 200); }));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    shot("41-calendar-claimed");
    ASSERT_TRUE(user().click("day1"));
    EXPECT_TRUE(sees("الان قفله تا روزش باید صبر کنی"));

    // Left while it swings, the wheel is straight again the next time
    for (int i = 0; i < 3; ++i) {
        component<DailyRewardPanel>().select(DailyRewardPanel::LuckyWheel);
        user().wait(0.25);
        component<DailyRewardPanel>().select(DailyRewardPanel::DailyCalender);
    }
    open(DailyRewardPanel::LuckyWheel);
    user().wait(0.6);
    // A swing left unfinished would show here as a remaining angle.
    EXPECT_NEAR(user().find("wheel")->rotation(), 0, 0.01);
    shot("42-wheel");
    const qint64 tickets = balance(Unit::SpinnerTicket);
    ASSERT_GT(tickets, 0);
    // Equal limits give every spin the same length.
    component<LuckySpinnerPanel>().animationTimeMin = component<LuckySpinnerPanel>().animationTimeMax = 1;
    for (qint64 left = tickets; left > 0; --left) {
        EXPECT_EQ(component<LuckySpinnerPanel>().valueText(), QStringLiteral("%1x").arg(left));
        const auto before = balances();
        ASSERT_TRUE(user().click("spin"));
        ASSERT_TRUE(user().waitFor([] { return UiManager::Instance()->lockPanel->isActive(); }));
        // If the key got through, the page would be left and the wheel below could not be found.
        user().key(Qt::Key_Escape); // nothing can be touched, not even the way back
        ASSERT_TRUE(user().waitFor([] { return !UiManager::Instance()->lockPanel->isActive(); }));
        // It stands where the server said: the slot under the pointer is the one that flew
        const double stop = -user().find("wheel")->rotation();
        const auto* prize = component<LuckySpinnerPanel>().elements()[int(std::lround(stop / 45)) % 8];
        const auto after = balances();
        // Only the prize's own unit may have changed, and by exactly the number written on the
        // slot. The text has to be plain digits, since toLongLong() makes 0 of anything else.
        for (int unit = 1; unit <= 3; ++unit)
            EXPECT_EQ(after[unit] - before[unit], unit == prize->mainUnit ? prize->itemText.toLongLong() : 0);
    }
    user().wait(0.4);
    shot("42-wheel-prize");
    EXPECT_EQ(balance(Unit::SpinnerTicket), 0);
    ASSERT_TRUE(user().click("spin"));
    EXPECT_TRUE(sees("لطفا تا زمان تمام شدن تایمر منتظر بمون"));
    shot("42-wheel-no-ticket");

    open(DailyRewardPanel::VideoAds);
    user().wait(0.8);
    shot("40-videos");
    // The base for both the video's 200 coins and the mine's 300 further down.
    const qint64 before = balance(Unit::Coin);
    ASSERT_TRUE(user().click("video0/watch"));
    EXPECT_TRUE(sees("تبلیغ آزمایشی"));
    user().wait(0.5);
    shot("40-ad");
    ASSERT_TRUE(user().click("closeAd")); // too early
    user().wait(0.5);
    // An ad closed early earns nothing, and the same video can be started again.
    EXPECT_EQ(balance(Unit::WatchedVideo), 0);
    ASSERT_TRUE(user().click("video0/watch"));
    ASSERT_TRUE(user().waitFor([&] { return balance(Unit::WatchedVideo) == 1; }));
    EXPECT_TRUE(user().waitFor([&] { return shown("rewardCoins") == text(before + 200); }));
    ASSERT_TRUE(user().waitFor("video1/watch"));
    EXPECT_FALSE(user().find("video0/watch"));

    open(DailyRewardPanel::MiningCoin);
    ASSERT_TRUE(user().waitFor([&] { return component<CoinMiningView>().canClaim(); }));
    user().wait(0.6);
    shot("43-mining");
    ASSERT_TRUE(user().click("emptyMine"));
    // At least 300, as the amount in the mine depends on how long it has been filling.
    ASSERT_TRUE(user().waitFor([&] { return balance(Unit::Coin) >= before + 200 + 300; }));
    EXPECT_TRUE(user().waitFor([&] { return shown("rewardCoins") == text(balance(Unit::Coin)); }));
    user().wait(0.5);
    shot("43-mining-empty");

    ASSERT_TRUE(user().click("closeRewards"));
    ASSERT_TRUE(user().waitFor([&] { return !user().find("rewardSections"); }));
    EXPECT_TRUE(user().waitFor([&] { return !user().find("rewardWaits"); }));
    // Also true without a button, so this relies on the menu being back on screen.
    EXPECT_TRUE(user().waitFor([&] { return !isYellow(); })) << "nothing waits";
    shot("menu-no-badge");

    const qint64 all = balance(Unit::Coin);
    // A fresh start must find the same sum, no badge and the first day still locked, which shows
    // that the claims outlast the session that made them.
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    openHub();
    user().wait(1);
    EXPECT_EQ(balance(Unit::Coin), all);
    EXPECT_EQ(shown("rewardCoins"), text(all));
    EXPECT_FALSE(user().find("rewardWaits"));
    ASSERT_TRUE(user().click("day1"));
    EXPECT_TRUE(sees("الان قفله تا روزش باید صبر کنی"));
}

} // namespace
