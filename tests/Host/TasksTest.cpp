/*
 * Checks how posted callbacks, coroutines, worker jobs and cancellation come back to the main
 * thread. The test bodies run on that thread themselves, so queued work waits until a test pumps
 * it with MainThread::drain, MainThread::finish, QCoro::waitFor or Qt's event loop; the
 * expectations between those calls fix what must not have happened yet. Results land in locals
 * captured by reference, so a test has to let its coroutines end before it returns. Where a
 * SteppedRealTime exists, advance() moves the clock instead of a sleep.
 */
#include "Host/Log/Log.h"
#include "Host/Tasks/AsyncLock.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/WorkerPool.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>
#include <QThread>

#include <atomic>
#include <stdexcept>
#include <thread>

using namespace host;
using namespace std::chrono_literals;
using testing::ElementsAre;

namespace {

// The completion comes by value, so the coroutine's frame holds a copy of its own across the wait;
// copies share one outcome. `seen` is a reference and must outlive the wait.
QCoro::Task<> noteWhenDone(Completion<int> result, std::vector<int>& seen) {
    seen.push_back(co_await result);
}

// Turns the way a task ended into text that a test can compare. Cancelled has its own handler
// ahead of std::exception, so a cancellation gives "cancelled" and not its what() text.
QCoro::Task<std::string> outcomeOf(QCoro::Task<> task) {
    try {
        co_await task;
        co_return "done";
    } catch (const Cancelled&) {
        co_return "cancelled";
    } catch (const std::exception& error) {
        co_return error.what();
    }
}

struct ExceptionLog {
    std::vector<QString> texts;
    // The callback captures `this`, so the object must stay where it was made. Declared after
    // `texts`, the subscription is destroyed first and no entry can reach a vector that is gone.
    LogSubscription subscription = onLog([this](const LogEntry& entry) {
        if (entry.kind == LogKind::Exception) texts.push_back(entry.text);
    });
};

// The numbers are the expected order of running, not of writing: 0 is pushed by the last statement
// before the queue is pumped, because run() on the main thread does not queue.
TEST(MainThread, RunsPostsInOrderOnItsThreadAndOwnRunCallsAtOnce) {
    std::vector<int> order;
    std::thread([&] {
        EXPECT_FALSE(MainThread::isCurrent());
        // From another thread run() has to queue and return: the main thread sits in join() until
        // this thread ends, so waiting here for the work would deadlock.
        MainThread::run([&] { order.push_back(MainThread::isCurrent() ? 1 : -1); });
        MainThread::post([&] { order.push_back(2); });
    }).join();
    MainThread::post([] { throw std::runtime_error("must not stop the queue"); });
    MainThread::post([&] {
        order.push_back(3);
        // A post made by running work goes to the back of the queue, while run() executes in
        // place, hence 4 comes before 5 although it is written after it.
        MainThread::post([&] { order.push_back(5); });
        MainThread::run([&] { order.push_back(4); });
    });
    MainThread::run([&] { order.push_back(0); });
    EXPECT_THAT(order, ElementsAre(0));
    QCoreApplication::processEvents(); // no frame loop here: Qt's event loop runs the queue
    EXPECT_THAT(order, ElementsAre(0, 1, 2, 3, 4, 5));
}

// With frames in charge, processEvents() must leave the queue untouched. One drain() then runs a
// limited share of a post that keeps posting itself, between 1 and 49 of 1000 rounds, and finish()
// runs the rest.
TEST(MainThread, DrivenByFramesItLeavesTheEventLoopAloneAndEndlessPostsDoNotBlockAFrame) {
    MainThread::setDrivenByFrames(true);
    int runs = 0;
    std::function<void()> again = [&] {
        if (++runs < 1000) MainThread::post(again);
    };
    MainThread::post(again);
    QCoreApplication::processEvents();
    EXPECT_EQ(runs, 0);
    MainThread::drain();
    EXPECT_GT(runs, 0);
    EXPECT_LT(runs, 50);
    // The setting belongs to MainThread and not to this test, so it is put back for the tests that
    // follow.
    MainThread::setDrivenByFrames(false);
    EXPECT_TRUE(MainThread::finish(5s));
    EXPECT_EQ(runs, 1000);
}

// The added amounts tell which work ran: 100 for the post cancelled by token, 1000 for the one
// cancelled by its handle, 1 for a waited call. The final 1 shows that just the second runAndWait
// ran, and not the call that had timed out before it.
TEST(MainThread, HeldQueueLetsWaitersTimeOutAndNothingStartsLaterOrTwice) {
    std::atomic<int> runs = 0;
    CancellationSource source;
    MainThread::setHeld(true);
    MainThread::post([&] { runs += 100; }, source.token());
    PostedWork taken = MainThread::post([&] { runs += 1000; });
    std::atomic<bool> timedOut = false;
    std::thread waiter([&] {
        const auto work = [&] { ++runs; };
        EXPECT_EQ(MainThread::runAndWait(work, 5ms), MainThread::Outcome::TimedOut);
        timedOut = true;
        EXPECT_EQ(MainThread::runAndWait(work, 1min), MainThread::Outcome::Done);
        // The exception is thrown on the main thread and has to come out of runAndWait on the
        // waiting one.
        EXPECT_THROW(MainThread::runAndWait([] { throw std::runtime_error("x"); }, 1min), std::runtime_error);
    });
    // Draining goes on while the queue is held, so the timeout comes from the hold and not from an
    // idle main thread.
    while (!timedOut)
        MainThread::drain();
    source.cancel();
    EXPECT_TRUE(taken.cancel());
    EXPECT_EQ(runs, 0);
    MainThread::setHeld(false);
    while (runs == 0)
        MainThread::drain();
    std::atomic<bool> joined = false;
    // The waiter's remaining calls need the main thread to drain, so joining it directly from here
    // would deadlock. A helper thread joins it while this one keeps draining.
    std::thread joiner([&] {
        waiter.join();
        joined = true;
    });
    while (!joined)
        MainThread::drain();
    joiner.join();
    EXPECT_EQ(runs, 1);
    EXPECT_FALSE(taken.cancel());
}

// finish() has to wait for the worker's job as well: while that sleeps for 20 ms, the queue may be
// empty though the coroutine is not done.
TEST(MainThread, FinishGoesOnWithWorkButOnlyForItsTime) {
    std::string result;
    detach([&]() -> QCoro::Task<> {
        result = co_await onWorker([] {
            QThread::msleep(20);
            return std::string("saved");
        });
    });
    EXPECT_TRUE(MainThread::finish(10s));
    EXPECT_EQ(result, "saved");

    bool stop = false;
    std::function<void()> endless = [&] {
        if (!stop) MainThread::post(endless);
    };
    MainThread::post(endless);
    EXPECT_FALSE(MainThread::finish(20ms));
    // The last post still refers to `endless` and `stop`. With `stop` set it runs once more
    // without posting again, so nothing in the queue outlives these locals.
    stop = true;
    EXPECT_TRUE(MainThread::finish(10s));
}

TEST(WorkerPool, EndsItsWorkBeforeTheProgramTakesItsMemoryBack) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a program of its own
    // The child process destroys the application while the job still sleeps. std::_Exit skips
    // static destructors, so "saved" can reach stderr only if destroying the application waited
    // for the worker. For the same reason the child removes its data directory by hand.
    EXPECT_EXIT(
        {
            startOnWorker([] {
                QThread::msleep(200);
                std::fputs("saved", stderr);
            });
            qApp->~QCoreApplication(); // as at the end of main()
            QDir(qEnvironmentVariable("VELK_DATA_DIR")).removeRecursively();
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "saved");
}

// Cancellation runs from a source to those linked to it and not back: `second` cancels `linked`,
// while `first` stays as it was. An empty token among the links is allowed.
TEST(Cancellation, LinksCallbacksAndDelays) {
    SteppedRealTime time;
    CancellationSource first;
    CancellationSource second;
    CancellationSource linked({first.token(), CancellationToken(), second.token()});
    std::vector<int> calls;
    const auto a = linked.token().onCancel([&] { calls.push_back(1); });
    auto removed = linked.token().onCancel([&] { calls.push_back(2); });
    const auto b = linked.token().onCancel([&] { calls.push_back(3); });
    removed.reset();

    second.cancelAfter(1h);
    second.cancelAfter(2h); // replaces the former
    time.advance(2h - 1ms);
    EXPECT_FALSE(linked.isCancelled());
    time.advance(1ms);
    EXPECT_TRUE(linked.isCancelled());
    EXPECT_FALSE(first.isCancelled());
    EXPECT_THAT(calls, ElementsAre(1, 3));

    // A second cancel() does not run the callbacks again, whereas one registered after the
    // cancellation runs at once, inside onCancel.
    linked.cancel();
    const auto late = linked.token().onCancel([&] { calls.push_back(4); });
    EXPECT_THAT(calls, ElementsAre(1, 3, 4));
    EXPECT_THROW(linked.token().throwIfCancelled(), Cancelled);

    {
        CancellationSource dropped;
        const auto token = dropped.token();
        dropped.cancelAfter(1s);
        // Assigning a new source drops the old one along with its pending one-second timer, so the
        // token taken from it is still not cancelled a minute later.
        dropped = CancellationSource();
        time.advance(1min);
        EXPECT_FALSE(token.isCancelled());
    }
}

TEST(Cancellation, RemovingACallbackWaitsForItsRunOnAnotherThreadButNotForItself) {
    CancellationSource source;
    std::atomic<bool> inside = false;
    std::atomic<bool> finished = false;
    CancellationCallback own;
    // This callback removes itself during its own run. If reset() waited for the run to end here
    // too, it would wait for itself.
    own = source.token().onCancel([&] { own.reset(); });
    auto callback = source.token().onCancel([&] {
        inside = true;
        QThread::msleep(20);
        finished = true;
    });
    std::thread cancelling([&] { source.cancel(); });
    // The reset below must meet the callback in the middle of its run; before that it would simply
    // remove it and `finished` would stay false.
    while (!inside)
        QThread::yieldCurrentThread();
    callback.reset();
    EXPECT_TRUE(finished);
    cancelling.join();
}

// Completing queues the waiting coroutines instead of resuming them in place, so `seen` stays
// empty until drain(). A wait that begins after completion does not suspend, which is why the
// third value is there without another drain.
TEST(Completion, ResumesAllWhoAwaitItLaterAndTheFirstOutcomeWins) {
    Completion<int> result;
    std::vector<int> seen;
    detach(noteWhenDone(result, seen));
    detach(noteWhenDone(result, seen));
    EXPECT_TRUE(result.complete(7));
    EXPECT_FALSE(result.complete(8));
    EXPECT_FALSE(result.cancel());
    EXPECT_TRUE(seen.empty()) << "resumed inside the completing call";
    MainThread::drain();
    EXPECT_THAT(seen, ElementsAre(7, 7));
    detach(noteWhenDone(result, seen)); // one that comes late
    EXPECT_EQ(seen.size(), 3u);

    // Completed elsewhere, resumed here
    Completion<> elsewhere;
    bool onMain = false;
    detach([&]() -> QCoro::Task<> {
        co_await elsewhere;
        onMain = MainThread::isCurrent();
    });
    std::thread([&] { elsewhere.complete(); }).join();
    MainThread::drain();
    EXPECT_TRUE(onMain);
}

// Cancelling the token ends this one wait with Cancelled; the completion itself stays open and
// still delivers 1 to the other coroutine.
TEST(Completion, ACancelledWaitLeavesTheResultToTheOthers) {
    Completion<int> result;
    std::vector<int> seen;
    CancellationSource source;
    std::string outcome;
    detach(noteWhenDone(result, seen));
    detach([&]() -> QCoro::Task<> {
        outcome = co_await outcomeOf([](Completion<int> awaited, CancellationToken token) -> QCoro::Task<> {
            co_await awaited.wait(token);
        }(result, source.token()));
    });
    source.cancel();
    MainThread::drain();
    EXPECT_EQ(outcome, "cancelled");
    EXPECT_TRUE(seen.empty());
    result.complete(1);
    MainThread::drain();
    EXPECT_THAT(seen, ElementsAre(1));
}

TEST(Detach, LogsFailuresKeepsCapturesAndIsSilentAboutCancellation) {
    SteppedRealTime time;
    ExceptionLog log;
    const auto text = std::make_shared<std::string>("kept");
    std::string seen;
    detach(
        [text, &seen]() -> QCoro::Task<> {
            co_await delay(1s);
            seen = *text;
            throw std::runtime_error("broken");
        },
        "Loading");
    detach([]() -> QCoro::Task<> {
        co_await delay(1s);
        throw Cancelled();
    });
    // Two owners: the local pointer and the closure that detach keeps. The closure was a
    // temporary, so without that its captures would be gone when the coroutine resumes after the
    // delay. At the end of the coroutine the count falls to 1.
    EXPECT_EQ(text.use_count(), 2);
    time.advance(1s);
    EXPECT_EQ(seen, "kept");
    EXPECT_THAT(log.texts, ElementsAre("Loading: broken"));
    EXPECT_EQ(text.use_count(), 1);
}

// whenAll waits for its slowest task even after a failure: `bad` fails at 1 s but is not done
// until 3 s. Results keep the order of the tasks, not of their ends, so `good` gives 1, 2. whenAny
// gives the index of the first to end, here 1 for the 2 s task.
TEST(Detach, OneCallerAwaitsMany) {
    SteppedRealTime time;
    const auto after = [](std::chrono::seconds wait, int value) -> QCoro::Task<int> {
        co_await delay(wait);
        if (value < 0) throw std::runtime_error("negative");
        co_return value;
    };
    const auto all = [&](int second) {
        std::vector<QCoro::Task<int>> tasks;
        tasks.push_back(after(3s, 1));
        tasks.push_back(after(1s, second));
        return share(whenAll(std::move(tasks)));
    };
    const auto good = all(2);
    const auto bad = all(-1);
    const auto fastest = share(whenAny<int>({share(after(9s, 1)), share(after(2s, 2))}));
    time.advance(2s);
    EXPECT_FALSE(bad.isDone());
    EXPECT_EQ(QCoro::waitFor(fastest.wait({})), 1u);
    time.advance(1s);
    EXPECT_THAT(QCoro::waitFor(good.wait({})), ElementsAre(1, 2));
    ASSERT_TRUE(bad.isDone());
    std::string outcome;
    detach([&]() -> QCoro::Task<> {
        outcome = co_await outcomeOf([](auto shared) -> QCoro::Task<> { co_await shared; }(bad));
    });
    EXPECT_EQ(outcome, "negative");
    // Lets the 9 s task that lost the race run out before the stepped clock goes.
    time.advance(10s);
}

TEST(Delay, LastsBeyondWhatATimerCountsAndEndsWithItsToken) {
    {
        SteppedRealTime time;
        // Thirty days are 2,592,000,000 ms, more than the 2,147,483,647 that a signed 32-bit count
        // can hold, so one timer interval in an int cannot cover the wait.
        const auto month = share(delay(24h * 30));
        time.advance(24h * 30 - 1ms);
        EXPECT_FALSE(month.isDone());
        time.advance(1ms);
        EXPECT_TRUE(month.isDone());
    }
    // On the real clock: a long wait neither overflows nor keeps a short one from ending
    CancellationSource source;
    const auto month = share(delay(24h * 30, source.token()));
    const auto endless = share(delay(RealTime::Duration::max(), source.token()));
    const auto start = RealTime::now();
    QCoro::waitFor(delay(20ms));
    EXPECT_GE(RealTime::now() - start, 20ms);
    EXPECT_FALSE(month.isDone());
    EXPECT_FALSE(endless.isDone());
    source.cancel();
    MainThread::drain();
    EXPECT_TRUE(month.isDone());
    EXPECT_TRUE(endless.isDone());
}

// The result is a move-only unique_ptr, so it has to be moved all the way from worker to
// coroutine. It is 5 only if the job ran off the main thread.
TEST(WorkerPool, GivesResultsAndFailuresOnTheMainThread) {
    std::string outcome;
    std::unique_ptr<int> number;
    detach([&]() -> QCoro::Task<> {
        number = co_await onWorker([] { return std::make_unique<int>(MainThread::isCurrent() ? 0 : 5); });
        EXPECT_TRUE(MainThread::isCurrent());
        outcome = co_await outcomeOf(onWorker([] { throw std::runtime_error("worker"); }));
    });
    EXPECT_TRUE(MainThread::finish(10s));
    ASSERT_TRUE(number);
    EXPECT_EQ(*number, 5);
    EXPECT_EQ(outcome, "worker");
}

TEST(AsyncLock, HasOneHolderServesInOrderAndSkipsCancelledWaiters) {
    AsyncLock lock;
    std::vector<int> order;
    CancellationSource source;
    const auto take = [&](int number, CancellationToken token) -> QCoro::Task<> {
        const auto holder = co_await lock.lock(token);
        order.push_back(number);
        // Gives up the thread while holding the lock. If a second holder got in now, the order
        // would read 2, 3, -2, -3 instead of 2, -2, 3, -3.
        co_await MainThread::later();
        order.push_back(-number);
    };
    auto held = lock.tryLock();
    EXPECT_TRUE(held);
    EXPECT_FALSE(lock.tryLock());
    const auto cancelled = share(outcomeOf(take(1, source.token())));
    detach(take(2, {}));
    detach(take(3, {}));
    source.cancel();
    MainThread::drain();
    EXPECT_EQ(QCoro::waitFor(cancelled.wait({})), "cancelled");
    EXPECT_TRUE(order.empty());
    held.release();
    EXPECT_TRUE(MainThread::finish(10s));
    EXPECT_THAT(order, ElementsAre(2, -2, 3, -3));
    EXPECT_TRUE(lock.tryLock());
}

} // namespace
