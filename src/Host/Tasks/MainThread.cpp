/*
 * Keeps one process-wide queue of work for the main thread and runs it in order. post() wraps a
 * callable in a shared state and appends it; drain() takes the states out and runs them, called
 * from a Qt event or, when frames drive the queue, by the frame loop. The queue's mutex is
 * released before any work runs, so work may post more. An atomic phase in each state settles
 * whether that work starts or is withdrawn.
 */
#include "Host/Tasks/MainThread.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Log/Log.h"
#include "Host/Tasks/WorkerPool.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEvent>
#include <QThread>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace host {

// Shared by the queue and the PostedWork handle. The phase leaves Waiting only once, so of run()
// and cancel() on different threads just one gets its way.
struct PostedWork::State {
    enum Phase { Waiting, Started, Withdrawn };

    std::function<void()> work;
    CancellationToken token;
    std::atomic<Phase> phase = Waiting;

    bool leaveWaiting(Phase next) {
        Phase expected = Waiting;
        return phase.compare_exchange_strong(expected, next);
    }
    void run() {
        if (!leaveWaiting(token.isCancelled() ? Withdrawn : Started)) return;
        if (phase == Started) {
            try {
                work();
            } catch (const Cancelled&) {
            } catch (...) {
                logException(std::current_exception(), QStringLiteral("Work on the main thread failed"));
            }
        }
        // Frees the captures now, because a PostedWork handle may keep this state much longer.
        work = nullptr;
    }
};

namespace {

constexpr int maxRounds = 8;

class WakeUpTarget : public QObject {
public:
    bool event(QEvent* event) override;
};

// The mutex guards all fields but mainThread, which is atomic so that isCurrent() needs no lock.
struct Queue {
    std::mutex mutex;
    std::deque<std::shared_ptr<PostedWork::State>> work;
    bool held = false;
    bool drivenByFrames = false;
    bool wakeUpSent = false;
    // Exists from the start of the application on
    WakeUpTarget* wakeUpTarget = nullptr;
    std::atomic<std::thread::id> mainThread = std::this_thread::get_id();

    //! Asks the event loop to run the queue. Called with the mutex locked.
    void wakeUp() {
        // No event is sent before there is an application, while one is pending, or when drain()
        // would have nothing to do or is left to the frames. Whatever lifts such a condition calls
        // wakeUp() again.
        if (!wakeUpTarget || wakeUpSent || work.empty() || held || drivenByFrames) return;
        wakeUpSent = true;
        QCoreApplication::postEvent(wakeUpTarget, new QEvent(QEvent::User));
    }
};

Queue& queue() {
    static auto* queue = new Queue; // never destroyed: threads may post until the end
    return *queue;
}

// Before the application exists, the thread that initialises the program counts as the main one
[[maybe_unused]] const Queue& createdAtStart = queue();

bool WakeUpTarget::event(QEvent* event) {
    if (event->type() != QEvent::User) return QObject::event(event);
    Queue& all = queue();
    {
        const std::lock_guard lock(all.mutex);
        // Cleared before draining, so that work posted meanwhile can ask for an event of its own.
        all.wakeUpSent = false;
        // Frames may have taken over after the event was sent.
        if (all.drivenByFrames) return true;
    }
    MainThread::drain();
    return true;
}

void attachToApplication() {
    Queue& all = queue();
    all.mainThread = std::this_thread::get_id();
    const std::lock_guard lock(all.mutex);
    if (!all.wakeUpTarget) all.wakeUpTarget = new WakeUpTarget;
    // Work posted before the application existed gets its first event here.
    all.wakeUp();
}
Q_COREAPP_STARTUP_FUNCTION(attachToApplication)

} // namespace

bool PostedWork::cancel() { return m_state->leaveWaiting(State::Withdrawn); }

bool MainThread::isCurrent() { return queue().mainThread.load() == std::this_thread::get_id(); }

PostedWork MainThread::post(std::function<void()> work, const CancellationToken& token) {
    auto state = std::make_shared<PostedWork::State>();
    state->work = std::move(work);
    state->token = token;
    {
        Queue& all = queue();
        const std::lock_guard lock(all.mutex);
        all.work.push_back(state);
        all.wakeUp();
    }
    FrameLoop::wake();
    return PostedWork(std::move(state));
}

void MainThread::run(std::function<void()> work) {
    if (!isCurrent()) {
        post(std::move(work));
        return;
    }
    // A local state gives immediate work the same treatment as queued work: Cancelled is
    // swallowed, other exceptions are logged.
    PostedWork::State now;
    now.work = std::move(work);
    now.run();
}

MainThread::Outcome MainThread::runAndWait(std::function<void()> work, RealTime::Duration timeout,
                                           const CancellationToken& token) {
    if (token.isCancelled()) return Outcome::Cancelled;
    // Waiting here would block the very thread that has to run the queue. The exception reaches
    // the caller directly.
    if (isCurrent()) {
        work();
        return Outcome::Done;
    }

    struct Shared {
        std::mutex mutex;
        std::condition_variable changed;
        bool done = false;
        std::exception_ptr error;
    };
    // Shared ownership, because after a timeout the withdrawn work can still lie in the queue with
    // its captures when this call has returned.
    const auto shared = std::make_shared<Shared>();
    PostedWork posted = post([shared, work = std::move(work)] {
        std::exception_ptr error;
        try {
            work();
        } catch (...) {
            error = std::current_exception();
        }
        const std::lock_guard lock(shared->mutex);
        shared->done = true;
        shared->error = error;
        shared->changed.notify_all();
    });
    // Taking the mutex keeps the notification from falling between the waiter's look at the token
    // and its sleep.
    const auto wakeUp = token.onCancel([shared] {
        const std::lock_guard lock(shared->mutex);
        shared->changed.notify_all();
    });

    const auto longest = std::chrono::hours(24 * 365); // what still fits the clock
    std::unique_lock lock(shared->mutex);
    // The wait adds the timeout to the current time, which would overflow for Duration::max(); so
    // it is capped at 8760 hours.
    shared->changed.wait_for(lock, std::min<RealTime::Duration>(timeout, longest),
                             [&] { return shared->done || token.isCancelled(); });
    if (!shared->done) {
        if (posted.cancel()) return token.isCancelled() ? Outcome::Cancelled : Outcome::TimedOut;
        // It is running right now
        shared->changed.wait(lock, [&] { return shared->done; });
    }
    if (shared->error) std::rethrow_exception(shared->error);
    return Outcome::Done;
}

void MainThread::drain() {
    Queue& all = queue();
    for (int round = 0; round < maxRounds; ++round) {
        size_t count = 0;
        {
            const std::lock_guard lock(all.mutex);
            // Counted once a round: if three items post one each, this round runs three and the
            // next round the three new ones.
            count = all.work.size();
        }
        if (count == 0) return;
        for (; count > 0; --count) {
            std::shared_ptr<PostedWork::State> next;
            {
                // Checked each time: the work may hold the queue, or run a nested event loop that takes some
                const std::lock_guard lock(all.mutex);
                if (all.held || all.work.empty()) return;
                next = std::move(all.work.front());
                all.work.pop_front();
            }
            next->run();
        }
    }
    // The rounds are used up, so what is left needs another event.
    const std::lock_guard lock(all.mutex);
    all.wakeUp();
}

void MainThread::setHeld(bool held) {
    const std::lock_guard lock(queue().mutex);
    queue().held = held;
    queue().wakeUp();
}

void MainThread::setDrivenByFrames(bool driven) {
    const std::lock_guard lock(queue().mutex);
    queue().drivenByFrames = driven;
    queue().wakeUp();
}

bool MainThread::isDrivenByFrames() {
    const std::lock_guard lock(queue().mutex);
    return queue().drivenByFrames;
}

bool MainThread::finish(std::chrono::milliseconds limit) {
    // While the queue is held, drain() returns without running anything, and the loop could only
    // wait for the limit.
    setHeld(false);
    const QDeadlineTimer deadline(limit);
    for (;;) {
        // In this order: work that ends on the pool posts its result first
        const bool poolIdle = isWorkerPoolIdle();
        bool queueEmpty = false;
        {
            const std::lock_guard lock(queue().mutex);
            queueEmpty = queue().work.empty();
        }
        if (poolIdle && queueEmpty) return true;
        if (deadline.hasExpired()) return false;
        // Nothing to run, but the pool is still busy: a short sleep instead of spinning.
        if (queueEmpty) QThread::msleep(1);
        drain();
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
}

} // namespace host
