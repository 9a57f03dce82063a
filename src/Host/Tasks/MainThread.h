#pragma once

#include "Host/Tasks/Cancellation.h"
#include "Host/Tasks/RealTime.h"

#include <coroutine>
#include <functional>
#include <memory>

namespace host {

//! Work in the main-thread queue.
class PostedWork {
public:
    struct State;
    explicit PostedWork(std::shared_ptr<State> state) : m_state(std::move(state)) {}

    //! Takes the work back. True if it has not started, and then it never will.
    bool cancel();

private:
    std::shared_ptr<State> m_state;
};

//! The main thread and its queue of posted work: from any thread, first in, first out. All awaited work
//! resumes through it, so never inside the call that completes it.
//!
//! Without a frame loop the Qt event loop runs the queue; with one, drain() once a frame does.
class MainThread {
public:
    static bool isCurrent();

    //! Queues `work`. It never starts if `token` is cancelled first.
    static PostedWork post(std::function<void()> work, const CancellationToken& token = {});

    //! Executes `work` at once on the main thread; from any other thread it posts it.
    static void run(std::function<void()> work);

    enum class Outcome { Done, TimedOut, Cancelled };
    //! Like run(), but blocks another thread until the work is done, and rethrows its exception. Unless the
    //! outcome is Done the work has not started and never will, so it can be tried again.
    static Outcome runAndWait(std::function<void()> work, RealTime::Duration timeout,
                              const CancellationToken& token = {});

    //! Runs what is queued, and what that posts in turn for a limited number of rounds: the rest waits for
    //! the next call. Exceptions are logged.
    static void drain();

    //! While held, the queue stands still and only takes in.
    static void setHeld(bool held);

    //! Leaves the queue to drain(); the Qt event loop stops running it.
    static void setDrivenByFrames(bool driven);
    static bool isDrivenByFrames();

    //! For the end of the process: goes on with queued work, work on the pool and events of Qt, user input
    //! excepted, until nothing is left or `limit` is over. True if nothing is left.
    static bool finish(std::chrono::milliseconds limit);

    //! `co_await MainThread::later()` goes on from the queue: after Qt's own awaitables, for instance, which
    //! resume inside the signal that they wait for.
    static auto later() {
        struct Later {
            bool await_ready() const noexcept { return false; }
            void await_suspend(std::coroutine_handle<> waiting) const { post(waiting); }
            void await_resume() const noexcept {}
        };
        return Later{};
    }
};

} // namespace host
