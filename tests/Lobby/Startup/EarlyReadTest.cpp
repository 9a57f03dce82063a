#include "Host/HostFixture.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Startup/FetchWithRetry.h"

#include <QCoreApplication>
#include <QThread>

namespace {

using Answer = std::optional<int>;

class EarlyReadTest : public HostTest {
protected:
    //! Lets real time pass, in which tries follow each other.
    void waitFor(const std::function<bool()>& condition) {
        for (const auto end = host::RealTime::now() + std::chrono::seconds(10);
             !condition() && host::RealTime::now() < end;) {
            QCoreApplication::processEvents();
            loop.step(0.01);
            QThread::msleep(1);
        }
    }

    int tries = 0;
    int failures = 0; //!< of the first tries
    EarlyRead<Answer> read{[this](const RetriesAllowed& allowed) {
        const auto ask = [this]() -> QCoro::Task<Answer> {
            co_return ++tries > failures ? Answer(tries) : std::nullopt;
        };
        return FetchWithRetry(ask, {}, allowed);
    }};
};

// Else a short outage before its turn would use up a step's tries
TEST_F(EarlyReadTest, IsTriedAgainOnlyInItsStep) {
    failures = 4;
    read.begin();
    const auto later = host::RealTime::now() + 2 * StartUpRetryPause;
    waitFor([&] { return host::RealTime::now() > later; });
    EXPECT_EQ(tries, 1);
    const auto answer = host::share(read.take());
    waitFor([&] { return answer.isDone(); });
    EXPECT_EQ(tries, 5);
}

TEST_F(EarlyReadTest, ServesOneStepOnly) {
    read.begin();
    read.begin();
    const auto first = read.take();
    EXPECT_EQ(tries, 1);
    const auto second = read.take();
    EXPECT_EQ(tries, 2);
}

} // namespace
