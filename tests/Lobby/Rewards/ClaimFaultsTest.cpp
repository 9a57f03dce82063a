/*
 * Sends the claims of four reward sections into server faults (an error, a lost answer, an empty
 * body, a late answer) and repeats taps, then checks what was paid and what was shown. The usual
 * round is to go to a place, note the balances, add a fault for its route, claim, and watch for
 * flights. A flight stands for a claim the page itself saw answered, while the balances tell
 * whether anything was paid, so the two are checked apart. Faults are added just before the claim
 * and last for one request, which leaves the next claim on that route undisturbed.
 */
#include "Lobby/Rewards/LuckySpinnerPanel.h"
#include "Lobby/Rewards/RewardsFixture.h"
#include "Lobby/Rewards/TestAdNetwork.h"

namespace {

//! Where something is claimed: the section, the route, and what to touch.
struct Place {
    DailyRewardPanel::Section section;
    const char *route, *button;
};

class ClaimFaultsTest : public RewardsTest {
protected:
    // Some tests pick by index: 1 is the wheel, 2 the videos, 3 the mine. Keep the order, or
    // change those tests with it.
    static constexpr Place places[] = {
        {DailyRewardPanel::DailyCalender, "/api/v2/daily-calendar/claim", "day1"},
        {DailyRewardPanel::LuckyWheel, "/api/v2/spinner/claim", "spin"},
        {DailyRewardPanel::VideoAds, "/api/v2/video-ad/claim", "video0/watch"},
        {DailyRewardPanel::MiningCoin, "/api/v2/coin-mining/claim", "emptyMine"},
    };

    void SetUp() override {
        RewardsTest::SetUp();
        openHub();
    }
    // A failed ASSERT in here leaves only this function, and the calling test goes on.
    void go(const Place& place) {
        if (component<DailyRewardPanel>().section() != place.section) open(place.section);
        ASSERT_TRUE(user().waitFor(place.button)) << place.button;
        user().wait(1.2);
        // With both limits at 0.3 s a spin ends well within the 1.5 s that anythingFlies() watches
        // by default. A longer one could pass for a claim without a prize.
        if (place.section == DailyRewardPanel::LuckyWheel)
            component<LuckySpinnerPanel>().animationTimeMin =
                component<LuckySpinnerPanel>().animationTimeMax = 0.3f;
    }
    // For a video the tap only starts the ad. Nobody touches closeAd here: the function waits
    // until it has come and gone by itself, so that the ad has run to its end on return.
    void claim(const Place& place) {
        ASSERT_TRUE(user().click(place.button));
        if (place.section != DailyRewardPanel::VideoAds) return;
        ASSERT_TRUE(user().waitFor("closeAd"));
        ASSERT_TRUE(user().waitFor([&] { return !user().find("closeAd"); }));
    }
    // Returns at the first flight seen, but needs the whole time to say no. Expecting false
    // therefore also gives a late answer time to show itself.
    bool anythingFlies(double seconds = 1.5) {
        return user().waitFor(
            [] {
                const auto counters = host::Scenes::instance()->findAll<CurrencyTargetUI>(true);
                return std::any_of(counters.begin(), counters.end(),
                                   [](const CurrencyTargetUI* counter) { return counter->flights > 0; });
            },
            seconds);
    }
    //! Whether wallet and screen say the same in the end, and everything can be touched.
    void expectAgreement(const char* what) {
        // Counters may trail the wallet while something flies, so they get time to catch up.
        EXPECT_TRUE(user().waitFor([&] {
            return shown("rewardCoins") == text(balance(Unit::Coin)) &&
                   shown("rewardGems") == text(balance(Unit::Gem)) &&
                   shown("rewardTickets") == text(balance(Unit::Ticket));
        })) << what;
        EXPECT_FALSE(UiManager::Instance()->lockPanel->isActive()) << what;
        EXPECT_TRUE(isFree()) << what;
    }
};

TEST_F(ClaimFaultsTest, ARefusedClaimPaysNothingAndCanBeMadeAgain) {
    for (const Place& place : places) {
        go(place);
        const auto before = balances();
        // Used up by the first claim; the second one below reaches the working route.
        server().faults().add({.route = place.route, .times = 1, .status = 500});
        claim(place);
        EXPECT_FALSE(anythingFlies()) << place.button;
        EXPECT_EQ(balances(), before) << place.button;
        expectAgreement(place.button);
        ASSERT_TRUE(user().waitFor([&] { return user().find(place.button)->isEnabled(); })) << place.button;
        claim(place);
        EXPECT_TRUE(anythingFlies(5)) << place.button;
        EXPECT_NE(balances(), before) << place.button;
        // What still flies from here would count against the refused claim of the next place.
        user().wait(2);
        expectAgreement(place.button);
    }
}

TEST_F(ClaimFaultsTest, ALostAnswerIsMadeGoodByTheNextLook) {
    for (const Place& place : places) {
        go(place);
        const auto before = balances();
        // The claim is booked but its answer never arrives, so the balances must change without
        // any flight.
        server().faults().add({.route = place.route, .times = 1, .drop = true, .takesEffect = true});
        claim(place);
        EXPECT_FALSE(anythingFlies()) << place.button;
        const auto paid = balances();
        EXPECT_NE(paid, before) << place.button;
        expectAgreement(place.button);
        // The page knows that it was paid
        if (place.section == DailyRewardPanel::LuckyWheel) continue; // there is a second ticket
        if (place.section == DailyRewardPanel::VideoAds) {
            EXPECT_TRUE(user().waitFor("video1/watch"));
            continue;
        }
        user().wait(0.5);
        // The result of the tap is left unchecked, as the button may well refuse it. What counts
        // is that nothing more is paid.
        user().click(place.button);
        EXPECT_FALSE(anythingFlies()) << place.button;
        EXPECT_EQ(balances(), paid) << place.button;
    }
}

TEST_F(ClaimFaultsTest, AnEmptyAnswerLeavesTheMinesButtonWorking) {
    const Place& mine = places[3];
    go(mine);
    // Valid JSON, but with no object in it to read a reward from.
    server().faults().add({.route = mine.route, .times = 1, .body = "null"});
    claim(mine);
    ASSERT_TRUE(user().waitFor([&] { return user().find(mine.button)->isEnabled(); }));
    claim(mine);
    EXPECT_TRUE(anythingFlies(5));
}

TEST_F(ClaimFaultsTest, AnAnswerToAPageThatWasLeftOnlyFillsTheWallet) {
    for (const Place& place : places) {
        go(place);
        const auto before = balances();
        // The page is left after 0.2 s and opened again after 0.4 s, so the answer comes some 0.8
        // s after the return, inside the 2.5 s watched below.
        server().faults().add({.route = place.route, .times = 1, .delayMs = 1200});
        claim(place);
        user().wait(0.2);
        component<DailyRewardPanel>().select(DailyRewardPanel::InviteFriend);
        user().wait(0.2);
        component<DailyRewardPanel>().select(place.section); // and back before the answer
        EXPECT_FALSE(anythingFlies(2.5)) << place.button;
        EXPECT_NE(balances(), before) << place.button;
        expectAgreement(place.button);
    }
}

TEST_F(ClaimFaultsTest, TwoTapsAreOneClaim) {
    const qint64 tickets = balance(Unit::SpinnerTicket);
    go(places[1]);
    // Holds the first spin's request open while the hub and the button are tapped again. One
    // ticket may go, however many taps were made.
    server().faults().add({.route = places[1].route, .times = 1, .delayMs = 600});
    ASSERT_TRUE(user().click("spin"));
    ASSERT_TRUE(user().click("wheelHub"));
    ASSERT_TRUE(user().click("spin"));
    EXPECT_TRUE(anythingFlies(5));
    user().wait(1);
    EXPECT_EQ(balance(Unit::SpinnerTicket), tickets - 1);

    // An ad network that tells of one video's end twice
    go(places[2]);
    ASSERT_TRUE(user().click("video0/watch"));
    auto& ads = component<TestAdNetwork>();
    // Raised by hand, without waiting for the ad to end, and both before close(). The watched
    // count must still be 1.
    emit ads.rewardedClosed({}, true);
    emit ads.rewardedClosed({}, true);
    ads.close();
    user().wait(1);
    EXPECT_EQ(balance(Unit::WatchedVideo), 1);
}

} // namespace
