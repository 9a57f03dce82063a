#include "SocketFixture.h"

#include <gmock/gmock.h>

#include <numeric>
#include <random>

using namespace Network;

namespace {

struct Receiver {
    std::vector<int> numbers;
    void take(const ObjectForSend& message) {
        numbers.push_back(Serializer::Deserialize<int>(message.objectData[0]));
    }
};

//! Two users send each other numbered messages while connections are cut, with and without a notice, stall,
//! and are ended by the server.
class ExchangeTest : public SocketTest {
protected:
    static constexpr int MessagesEach = 5000;

    struct Outcome {
        std::vector<int> received[2];
        int reported[2] = {}; //!< messages that each was told it lost
        QStringList trace;
    };

    ExchangeTest() {
        VelkLog::SetEnableLogs(false);
        hub.on(TodoEnum::AddMessage, [this](const platform::SocketCall& call) {
            hub.send(3 - call.user, platform::SocketHub::message(TodoEnum::AddMessage, call.payload<int>()));
        });
    }
    ~ExchangeTest() override { VelkLog::SetEnableLogs(true); }

    Outcome exchange(const SocketConfig& config, unsigned seed) {
        Outcome outcome;
        Receiver receivers[2];
        std::unique_ptr<SocketService> services[2];
        for (int i : {0, 1}) {
            services[i] = makeService(config);
            services[i]->ObserverRegistry().RegisterGlobalHandler({&receivers[i], &Receiver::take});
            QObject::connect(
                services[i].get(), &SocketService::OnReliableMessagesDropped,
                [&, i](const ReliableDropReport& report) { outcome.reported[i] += report.Count; });
            services[i]->Connect(QString::number(i + 1), "refresh", i + 1);
        }

        std::mt19937 random(seed);
        const auto happens = [&](double timesPerSecond) {
            return random() < timesPerSecond * FrameSeconds * std::mt19937::max();
        };
        int sent[2] = {};
        while (sent[0] < MessagesEach || sent[1] < MessagesEach) {
            for (int i : {0, 1}) {
                const int client = i + 1;
                if (sent[i] < MessagesEach && random() % 2)
                    services[i]->Send(platform::SocketHub::message(TodoEnum::AddMessage, ++sent[i]));
                if (happens(0.1)) network.cut(client, true);
                if (happens(0.02)) network.cut(client, false);
                if (happens(0.1)) network.stall(client, random() % 4000 / 1000.0);
                if (happens(0.1)) hub.disconnect(client, "kick");
            }
            frame();
        }
        // Longer than any message lives
        runUntil(
            [&] { return receivers[0].numbers.size() + receivers[1].numbers.size() == 2 * MessagesEach; },
            90);

        for (int i : {0, 1})
            outcome.received[i] = receivers[i].numbers;
        outcome.trace = network.trace;
        driver->services.clear();
        return outcome;
    }
};

TEST_F(ExchangeTest, EveryMessageArrivesOnceAndInOrder) {
    SocketConfig config = *SocketConfigAsset::Shipped()->config;
    config.MaxQueuedSendsDuringReconnect = MessagesEach; // it speaks faster than a person plays
    std::vector<int> all(MessagesEach);
    std::iota(all.begin(), all.end(), 1);

    const Outcome outcome = exchange(config, 1);
    EXPECT_GT(outcome.trace.size(), 50);
    for (int i : {0, 1})
        EXPECT_EQ(outcome.received[i], all);
}

TEST_F(ExchangeTest, WhatIsGivenUpIsReportedAndNothingOvertakes) {
    const SocketConfig tight; // three writes a message, 200 held back
    const Outcome outcome = exchange(tight, 2);
    int missing = 0;
    for (int i : {0, 1}) {
        const std::vector<int>& received = outcome.received[1 - i];
        EXPECT_EQ(std::adjacent_find(received.begin(), received.end(), std::greater_equal()), received.end());
        const int lost = MessagesEach - int(received.size());
        EXPECT_LE(lost, outcome.reported[i]);
        missing += lost;
    }
    EXPECT_GT(missing, 0) << "the test is too kind";
}

TEST(Exchange, SameSeedGivesTheSameRun) {
    struct Run : ExchangeTest {
        void TestBody() override {}
        using ExchangeTest::exchange;
    };
    const auto traceOf = [](unsigned seed) { return Run().exchange({}, seed).trace; };
    const QStringList first = traceOf(3);
    EXPECT_EQ(traceOf(3), first);
    EXPECT_NE(traceOf(4), first);
}

} // namespace
