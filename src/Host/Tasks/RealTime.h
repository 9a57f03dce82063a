#pragma once

#include <QtGlobal>

#include <chrono>
#include <functional>
#include <utility>

namespace host {

//! Keeps a callback of RealTime::after() waiting; destroying it takes the callback back.
class RealTimer {
public:
    RealTimer() = default;
    explicit RealTimer(quint64 id) : m_id(id) {}
    RealTimer(RealTimer&& other) noexcept : m_id(std::exchange(other.m_id, 0)) {}
    RealTimer& operator=(RealTimer&& other) noexcept;
    ~RealTimer() { reset(); }

    void reset();

private:
    quint64 m_id = 0;
};

//! Monotonic time that neither time scale nor pause touches, with one-shot timers of any length. Any thread
//! may use it.
class RealTime {
public:
    using Duration = std::chrono::nanoseconds;

    //! Time since the process started.
    static Duration now();

    //! Calls `callback` on the main thread, from its event loop, once `delay` is over. A delay of zero or
    //! less is over at the next turn of the event loop.
    [[nodiscard]] static RealTimer after(Duration delay, std::function<void()> callback);
};

//! While it lives, real time moves only by advance(): tests step through long delays in no time. One at a
//! time, on the main thread.
class SteppedRealTime {
public:
    SteppedRealTime();
    ~SteppedRealTime();
    Q_DISABLE_COPY_MOVE(SteppedRealTime)

    //! Moves time on and fires the timers that come due, each at its own moment. What they post runs in
    //! between, unless frames drive the main-thread queue.
    void advance(RealTime::Duration duration);
};

} // namespace host
