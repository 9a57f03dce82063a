/*
 * Counts how often the app asks the server while a rewards page is left alone for hours, and
 * checks that the mine fills meanwhile. Two clocks are moved by hand, the server's and the frame
 * loop's, and long jumps must move both or the two sides disagree about the time. Between jumps
 * the tests run short stretches at the usual pace, since network answers need real time to arrive.
 * Requests are counted in the server's login callback or by the faults they use up.
 */
#include "Lobby/Rewards/CoinMiningView.h"
#include "Lobby/Rewards/RewardsFixture.h"
#include "Network/Socket/Services/SocketBootstrap.h"
#include "UI/Connection/NetworkConnectionCheck.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTest>

namespace {

//! Long times at the same page, for the phone and the server alike.
class RewardsAtRestTest : public RewardsTest {
protected:
    void SetUp() override {
        // Has to be set before start(), so that frames advance only when a test steps them.
        mode = host::FrameLoop::Mode::ByHand;
        server().run([](platform::World& world) {
            // The tests move the server's clock by up to a day, which must not run out the login.
            world.server.settings.accessTokenLife = std::chrono::hours(24 * 30);
        });
        start();
        ASSERT_TRUE(reach([&] { return isShown(PanelType::PanelMainMenu20); }));
        own = root().userData->user->Id;
        server().run(
            [](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(5 * 3600)); });
        // Its heartbeat would fill the day
        if (auto* check = NetworkConnectionCheck::Instance()) check->remove();
        if (auto* socket = host::Scenes::instance()->find<Network::SocketBootstrap>()) socket->remove();
        server().run([this](platform::World& world) {
            // Takes the place of the server's token lookup and does the same work, with 0 for an
            // unknown token, but counts each call.
            world.server.routes.setLogin([this, &world](const QByteArray& token) {
                ++requests;
                const auto* login = world.logins.find(token);
                return login ? login->userId : 0;
            });
        });
        ASSERT_TRUE(reach([&] { return user().find("dailyReward"); }));
        user().click("dailyReward");
        ASSERT_TRUE(reach([&] { return user().find("rewardSections"); }));
        live(1);
    }
    //! Time at its usual pace, in which the server can answer.
    void live(double seconds) {
        // The condition never holds, so the whole time is spent.
        reach([] { return false; }, seconds);
    }
    // Each round moves the app by 0.02 s and lets as much real time pass, in which Qt handles
    // events and answers come in. The condition is checked before each step, so what the last step
    // brings about is not seen.
    bool reach(const std::function<bool()>& condition, double seconds = 20) {
        for (double time = 0; time < seconds; time += 0.02) {
            if (condition()) return true;
            host::FrameLoop::instance()->step(0.02);
            QTest::qWait(20);
        }
        return false;
    }
    //! How often the server is asked while nobody touches anything.
    int requestsIn(double hours) {
        // Lets requests already under way finish before the count starts at zero.
        live(1);
        requests = 0;
        constexpr double step = 1200;
        for (double time = 0; time < hours * 3600; time += step) {
            // The server goes first, so that whatever the app asks during its own step meets a
            // server that has reached the same time. A day is 72 such steps.
            server().run(
                [](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(step)); });
            const int before = requests;
            host::FrameLoop::instance()->step(step);
            seeRequests();
            if (requests != before) live(0.1); // the answer comes before time goes on
        }
        return requests;
    }

    //! What the app has asked for reaches the server.
    void seeRequests() {
        QTest::qWait(2);
        // A request of our own, sent after the app's, serves as a marker: once it is answered, the
        // app's have had time to arrive. It carries no token and must stay out of the count, or a
        // day's 72 steps would break the limit of 5. The caller owns the reply, hence the
        // unique_ptr.
        const std::unique_ptr<QNetworkReply> last(network.get(QNetworkRequest(QUrl(server().address()))));
        ASSERT_TRUE(QTest::qWaitFor([&] { return last->isFinished(); }, 30'000));
    }

    QNetworkAccessManager network;
    // Atomic, so that the login callback may run on another thread than the test that reads it.
    std::atomic<int> requests = 0;
};

class RewardsDayTest : public RewardsAtRestTest,
                       public testing::WithParamInterface<DailyRewardPanel::Section> {};

TEST_P(RewardsDayTest, ADayOnAPageAsksForLittle) {
    if (component<DailyRewardPanel>().section() != GetParam()) open(GetParam());
    EXPECT_LE(requestsIn(24), 5);
}

INSTANTIATE_TEST_SUITE_P(Sections, RewardsDayTest,
                         testing::Values(DailyRewardPanel::DailyCalender, DailyRewardPanel::LuckyWheel,
                                         DailyRewardPanel::VideoAds, DailyRewardPanel::MiningCoin));

TEST_F(RewardsAtRestTest, TheMineFillsWhileOneWatches) {
    const auto canClaim = [&] { return user().find("emptyMine") && user().find("emptyMine")->isEnabled(); };
    const auto coins = [&] { return component<CoinMiningView>().coinsText().toInt(); };
    open(DailyRewardPanel::MiningCoin);
    ASSERT_TRUE(reach(canClaim));
    ASSERT_TRUE(user().click("emptyMine"));
    ASSERT_TRUE(reach([&] { return coins() == 0; }));
    // Fifteen coins in ten minutes
    for (const int least : {15, 30, 45, 60}) {
        EXPECT_FALSE(canClaim());
        server().run([](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(600)); });
        host::FrameLoop::instance()->step(600);
        ASSERT_TRUE(reach([&] { return coins() >= least; })) << least;
    }
    EXPECT_TRUE(canClaim());
}

TEST_F(RewardsAtRestTest, ABrokenMineIsAskedLessAndLess) {
    const struct {
        const char* what;
        platform::Fault fault;
    } cases[] = {
        {"an error", {.route = "/api/v2/coin-mining", .status = 500}},
        {"nothing to wait for", {.route = "/api/v2/coin-mining", .body = R"({"cap":600})"}},
    };
    open(DailyRewardPanel::MiningCoin);
    // Emptied, it counts down to its next coin
    ASSERT_TRUE(reach([&] { return user().find("emptyMine") && user().find("emptyMine")->isEnabled(); }));
    ASSERT_TRUE(user().click("emptyMine"));
    live(2);
    for (const auto& [what, fault] : cases) {
        constexpr int many = 1000;
        platform::Fault counted = fault;
        // More than will ever be used, so that what is left over tells how many were.
        counted.times = many;
        server().faults().add(counted);
        // Doubling from 5 seconds to 5 minutes
        requestsIn(6);
        int asked = many;
        // Each call takes one fault away, until none is left: with 990 remaining, 10 requests were
        // made.
        while (server().faults().next(fault.route))
            --asked;
        // The lower limit catches a page that gave up asking. The upper one follows from the
        // pauses: 5, 10, 20, 40, 80, 160 and then 300 seconds make twelve requests an hour, 72 in
        // six hours, and 8 more allow for the short pauses at the start.
        EXPECT_GE(asked, 5) << what;
        EXPECT_LE(asked, 6 * 12 + 8) << what;
        server().faults().clear();
    }
}

} // namespace
