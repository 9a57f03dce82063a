#include "Host/HostFixture.h"

#include "Core/Records/Utility.h"
#include "Games/InGame/GamesTimer.h"

class GamesTimerTest : public HostTest {
protected:
    GamesTimerTest() {
        Utility::SetClock([this] { return DateTime(loop.clock().utcTicks(), DateTime::Kind::Utc); },
                          [] { return TimeSpan(); });
        timer = root->add<GamesTimer>();
    }
    ~GamesTimerTest() override { Utility::SetClock({}, {}); }

    GamesTimer* timer;
    int ends = 0;
};

TEST_F(GamesTimerTest, CountsToTheServersEndWhateverHappensMeanwhile) {
    timer->StartTimer(10000, Utility::GetUtcNow().addSeconds(-4), [this] { ++ends; });
    loop.stepFor(3.6, 0.1);
    EXPECT_EQ(timer->secondsLeft(), 3);
    EXPECT_NEAR(timer->fraction(), 0.24, 0.02);
    timer->StopTimer();
    loop.stepFor(5, 0.1);
    EXPECT_EQ(ends, 0);
    timer->ContinueTimer();
    loop.stepFor(1, 0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(timer->secondsLeft(), 0);

    timer->StartTimer(1000, Utility::GetUtcNow(), [this] { ++ends; });
    timer->CancelTimer();
    loop.stepFor(2, 0.1);
    EXPECT_EQ(ends, 1);
}
