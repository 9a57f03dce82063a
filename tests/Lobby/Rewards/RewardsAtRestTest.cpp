#include "Lobby/Rewards/RewardsFixture.h"
#include "Network/Socket/Services/SocketBootstrap.h"
#include "UI/Connection/NetworkConnectionCheck.h"

#include <QElapsedTimer>

namespace {

//! Long times at the same page, for the phone and the server alike.
class RewardsAtRestTest : public RewardsTest {
protected:
    void SetUp() override {
        mode = host::FrameLoop::Mode::ByHand;
        server().run([](platform::World& world) {
            world.server.settings.accessTokenLife = std::chrono::hours(24 * 30);
        });
        RewardsTest::SetUp();
        // Its heartbeat would fill the day
        if (auto* check = NetworkConnectionCheck::Instance()) check->remove();
        if (auto* socket = host::Scenes::instance()->find<Network::SocketBootstrap>()) socket->remove();
        server().run([this](platform::World& world) {
            world.server.routes.setLogin([this, &world](const QByteArray& token) {
                ++requests;
                const auto* login = world.logins.find(token);
                return login ? login->userId : 0;
            });
        });
        openHub();
    }
    //! How often the server is asked while nobody touches anything.
    int requestsIn(double hours) {
        user().wait(2);
        requests = 0;
        constexpr double step = 60;
        for (double time = 0; time < hours * 3600; time += step) {
            server().run(
                [](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(step)); });
            const int before = requests;
            host::FrameLoop::instance()->step(step);
            QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
            // The answer comes before the next minute
            QElapsedTimer clock;
            for (clock.start(); requests != before && clock.elapsed() < 20;)
                user().wait(0.02), QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
        }
        return requests;
    }

    std::atomic<int> requests = 0;
};

TEST_F(RewardsAtRestTest, ADayOnAPageAsksForLittle) {
    for (const auto section : {DailyRewardPanel::DailyCalender, DailyRewardPanel::LuckyWheel,
                               DailyRewardPanel::VideoAds, DailyRewardPanel::MiningCoin}) {
        if (component<DailyRewardPanel>().section() != section) open(section);
        EXPECT_LE(requestsIn(24), 5) << section;
    }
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
    ASSERT_TRUE(user().waitFor([&] { return user().find("emptyMine")->isEnabled(); }));
    ASSERT_TRUE(user().click("emptyMine"));
    user().wait(3);
    for (const auto& [what, fault] : cases) {
        server().faults().add(fault);
        // Doubling from 5 seconds to 5 minutes
        const int asked = requestsIn(6);
        EXPECT_GE(asked, 5) << what;
        EXPECT_LE(asked, 6 * 12 + 8) << what;
        server().faults().clear();
    }
}

} // namespace
