/*
 * Implements one-shot timers on a monotonic clock, all served by a single QTimer on the main
 * thread. after() files a callback under its due time; if it is the earliest, the QTimer is set
 * anew through the event loop, and its timeout calls whatever is due. SteppedRealTime freezes the
 * clock, and advance() moves it from one due time to the next. One mutex guards the shared state
 * and is released before callbacks run, so these may create and destroy timers.
 */
#include "Host/Tasks/RealTime.h"

#include "Host/Log/Log.h"
#include "Host/Tasks/MainThread.h"

#include <QCoreApplication>
#include <QTimer>

#include <algorithm>
#include <limits>
#include <map>
#include <mutex>
#include <optional>

namespace host {
namespace {

using Duration = RealTime::Duration;
using Callback = std::function<void()>;

struct Timers {
    std::mutex mutex;
    // By due time, then by age
    std::map<std::pair<Duration, quint64>, Callback> waiting;
    // Leads from an id to its key in `waiting`. Both maps change under the same lock and hold the
    // same ids.
    std::map<quint64, Duration> dueTimes;
    quint64 lastId = 0;
    std::optional<Duration> steppedNow;
    QTimer* alarm = nullptr; // lives on the main thread
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();

    // Called with the mutex locked, since steppedNow may change on another thread.
    Duration now() const { return steppedNow ? *steppedNow : std::chrono::steady_clock::now() - start; }
};

Timers& timers() {
    static auto* timers = new Timers; // never destroyed: timers may be static too
    return *timers;
}

[[maybe_unused]] const Timers& startOfProcess = timers();

//! Takes the first callback that is due at `now`.
bool takeDue(Duration now, Callback& callback) {
    Timers& all = timers();
    const std::lock_guard lock(all.mutex);
    if (all.waiting.empty() || all.waiting.begin()->first.first > now) return false;
    auto first = all.waiting.extract(all.waiting.begin());
    all.dueTimes.erase(first.key().second);
    callback = std::move(first.mapped());
    return true;
}

void call(const Callback& callback) {
    try {
        callback();
    } catch (...) {
        logException(std::current_exception(), QStringLiteral("A timer's callback failed"));
    }
}

void setAlarm() {
    using std::chrono::milliseconds;
    Timers& all = timers();
    const std::lock_guard lock(all.mutex);
    // While time is stepped, advance() fires the timers instead of the alarm.
    if (all.steppedNow || all.waiting.empty()) {
        all.alarm->stop();
        return;
    }
    // Rounded up: 1.2 ms becomes 2 ms. After 1 ms the alarm would find nothing due yet.
    const auto left = std::chrono::ceil<milliseconds>(all.waiting.begin()->first.first - all.now());
    // A QTimer counts milliseconds in an int: a longer wait takes several turns
    all.alarm->start(int(std::clamp<qint64>(left.count(), 0, std::numeric_limits<int>::max())));
}

void fireDue() {
    // Read once, so that the loop comes to an end even if callbacks keep creating timers without a
    // delay.
    const Duration now = RealTime::now();
    Callback callback;
    while (takeDue(now, callback))
        call(std::exchange(callback, nullptr));
    setAlarm();
}

void requestAlarm() {
    QTimer* alarm = nullptr;
    {
        const std::lock_guard lock(timers().mutex);
        // The queued call runs setAlarm() on the thread of the QTimer, whichever thread asks.
        alarm = timers().alarm;
    }
    // Without an application the timers wait for one
    if (alarm) QMetaObject::invokeMethod(alarm, setAlarm, Qt::QueuedConnection);
}

void startAlarm() {
    Timers& all = timers();
    if (!all.alarm) {
        auto* alarm = new QTimer;
        alarm->setSingleShot(true);
        alarm->setTimerType(Qt::PreciseTimer);
        QObject::connect(alarm, &QTimer::timeout, alarm, fireDue);
        const std::lock_guard lock(all.mutex);
        all.alarm = alarm;
    }
    // Timers created before the application get their alarm here.
    requestAlarm();
}
Q_COREAPP_STARTUP_FUNCTION(startAlarm)

} // namespace

RealTimer& RealTimer::operator=(RealTimer&& other) noexcept {
    if (this != &other) {
        reset();
        m_id = std::exchange(other.m_id, 0);
    }
    return *this;
}

void RealTimer::reset() {
    const quint64 id = std::exchange(m_id, 0);
    if (!id) return;
    Timers& all = timers();
    // Destroying a callback may destroy a RealTimer in its captures, whose reset() would lock the
    // same mutex again.
    std::map<std::pair<Duration, quint64>, Callback>::node_type removed; // goes after the lock
    const std::lock_guard lock(all.mutex);
    // Nothing is found when the timer has fired already.
    if (const auto due = all.dueTimes.find(id); due != all.dueTimes.end()) {
        removed = all.waiting.extract({due->second, id});
        all.dueTimes.erase(due);
    }
}

Duration RealTime::now() {
    const std::lock_guard lock(timers().mutex);
    return timers().now();
}

RealTimer RealTime::after(Duration delay, Callback callback) {
    Timers& all = timers();
    quint64 id = 0;
    bool first = false;
    {
        const std::lock_guard lock(all.mutex);
        const Duration now = all.now();
        // A sum that would overflow becomes the latest time there is, and a negative delay counts
        // as zero: at 5 s, a delay of -2 s is due at 5 s.
        const Duration due =
            delay > Duration::max() - now ? Duration::max() : now + std::max(delay, Duration(0));
        id = ++all.lastId;
        all.waiting.emplace(std::pair(due, id), std::move(callback));
        all.dueTimes.emplace(id, due);
        // Only a new earliest timer changes when the alarm must ring.
        first = all.waiting.begin()->first.second == id;
    }
    if (first) requestAlarm();
    return RealTimer(id);
}

SteppedRealTime::SteppedRealTime() {
    {
        const std::lock_guard lock(timers().mutex);
        Q_ASSERT(!timers().steppedNow);
        timers().steppedNow = timers().now();
    }
    requestAlarm();
}

SteppedRealTime::~SteppedRealTime() {
    {
        const std::lock_guard lock(timers().mutex);
        timers().steppedNow.reset();
    }
    // The alarm stood still while time was stepped, so it is set for what still waits.
    requestAlarm();
}

void SteppedRealTime::advance(Duration duration) {
    Timers& all = timers();
    const Duration end = RealTime::now() + duration;
    const auto runPosted = [] {
        if (!MainThread::isDrivenByFrames()) MainThread::drain();
    };
    // Work that is already queued may create timers that fall into this step.
    runPosted();
    for (;;) {
        {
            const std::lock_guard lock(all.mutex);
            // From 10 s, advance(5 s) with timers due at 12 s and 16 s fires the first at 12 s,
            // then sets the clock to 15 s; the second stays.
            if (all.waiting.empty() || all.waiting.begin()->first.first > end) {
                all.steppedNow = end;
                break;
            }
            // A timer that is overdue must not turn the clock back.
            all.steppedNow = std::max(*all.steppedNow, all.waiting.begin()->first.first);
        }
        Callback callback;
        // Another thread may have taken the timer back since the lock was released.
        if (takeDue(RealTime::now(), callback)) call(callback);
        callback = nullptr;
        runPosted();
    }
    runPosted();
}

} // namespace host
