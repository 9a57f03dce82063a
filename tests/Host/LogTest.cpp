#include "Host/Log/Log.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QThread>

#include <atomic>
#include <mutex>
#include <stdexcept>
#include <thread>

using host::LogEntry;
using host::LogKind;

// Not in the unnamed namespace: only functions that other files may call have names in a stack trace
[[gnu::noinline]] void throwFromHere() { throw std::runtime_error("broken"); }
[[gnu::noinline]] void logFromHere() {
    host::log(LogKind::Log, "with");
    std::atomic_signal_fence(std::memory_order_seq_cst); // no tail call, which would drop this frame
}

namespace {

struct Recorder {
    std::mutex mutex;
    std::vector<LogEntry> entries;
    host::LogSubscription subscription = host::onLog([this](const LogEntry& entry) {
        const std::lock_guard lock(mutex);
        entries.push_back(entry);
    });
};

TEST(Log, CallbackSeesOwnAndQtEntriesWithKindAndContext) {
    Recorder recorder;
    QObject context;
    host::log(LogKind::Warning, "own", &context);
    qDebug("debug");
    qWarning("warning");
    qCritical("critical");
    ASSERT_EQ(recorder.entries.size(), 4u);
    EXPECT_EQ(recorder.entries[0].text, "own");
    EXPECT_EQ(recorder.entries[0].context, &context);
    EXPECT_EQ(recorder.entries[1].kind, LogKind::Log);
    EXPECT_EQ(recorder.entries[2].kind, LogKind::Warning);
    EXPECT_EQ(recorder.entries[3].kind, LogKind::Error);

    recorder.subscription.reset();
    host::log(LogKind::Log, "unheard");
    EXPECT_EQ(recorder.entries.size(), 4u);
}

TEST(Log, StackTracesAreSwitchedPerKind) {
    Recorder recorder;
    host::log(LogKind::Log, "without");
    host::setStackTraces(LogKind::Log, true);
    logFromHere();
    host::setStackTraces(LogKind::Log, false);
    EXPECT_TRUE(recorder.entries[0].stackTrace.isEmpty());
    EXPECT_TRUE(recorder.entries[1].stackTrace.startsWith("logFromHere()"))
        << recorder.entries[1].stackTrace.toStdString();
}

TEST(Log, ExceptionIsLoggedWithTheStackOfItsThrow) {
    Recorder recorder;
    std::exception_ptr caught;
    // Logged on another thread and after its stack is gone
    std::thread([&] {
        try {
            throwFromHere();
        } catch (...) {
            caught = std::current_exception();
        }
    }).join();
    host::logException(caught, "Start");
    ASSERT_EQ(recorder.entries.size(), 1u);
    EXPECT_EQ(recorder.entries[0].kind, LogKind::Exception);
    EXPECT_EQ(recorder.entries[0].text, "Start: broken");
    EXPECT_TRUE(recorder.entries[0].stackTrace.startsWith("throwFromHere()"))
        << recorder.entries[0].stackTrace.toStdString();
}

TEST(Log, CallbacksThatLogNeitherLoopNorDeadlock) {
    std::vector<QString> first;
    std::vector<QString> second;
    const auto a = host::onLog([&](const LogEntry& entry) {
        first.push_back(entry.text);
        host::log(LogKind::Log, "from a");
    });
    const auto b = host::onLog([&](const LogEntry& entry) {
        second.push_back(entry.text);
        qWarning("from b");
    });
    host::log(LogKind::Log, "start");
    EXPECT_THAT(first, testing::ElementsAre("start", "from b"));
    EXPECT_THAT(second, testing::ElementsAre("from a", "start"));
}

TEST(Log, EntriesOfSeveralThreadsAllArriveAndNoneAfterTheEnd) {
    std::atomic<int> seen = 0;
    std::vector<std::thread> threads;
    {
        const auto counting = host::onLog([&](const LogEntry&) { ++seen; });
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([] {
                for (int n = 0; n < 250; ++n)
                    host::log(LogKind::Log, "x");
            });
        for (auto& thread : threads)
            thread.join();
    }
    EXPECT_EQ(seen, 1000);

    // The end waits for a call in progress elsewhere
    std::atomic<bool> inside = false;
    std::atomic<bool> finished = false;
    auto slow = host::onLog([&](const LogEntry&) {
        inside = true;
        QThread::msleep(30);
        finished = true;
    });
    std::thread logging([] { host::log(LogKind::Log, "slow"); });
    while (!inside)
        QThread::yieldCurrentThread();
    slow.reset();
    EXPECT_TRUE(finished);
    logging.join();
}

} // namespace
