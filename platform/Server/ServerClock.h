#pragma once

#include "Core/Records/DateTime.h"

#include <atomic>
#include <chrono>

namespace platform {

//! The server's time: the machine's, moved by what advance() adds. Any thread may use it.
class ServerClock {
public:
    //! The date, for what people and clients are told and for what lasts days. It jumps when somebody sets
    //! the machine's clock.
    DateTime now() const {
        const qint64 stopped = m_stoppedDate;
        return (stopped ? DateTime(stopped, DateTime::Kind::Utc) : DateTime::utcNow()) +
               TimeSpan(m_lead.load() + m_setBy.load());
    }
    //! Measures time, for all that is waited for: it goes on evenly when somebody sets the machine's clock.
    double seconds() const {
        const double stopped = m_stoppedSeconds;
        return (stopped ? stopped : machineSeconds()) + TimeSpan(m_lead.load()).totalSeconds();
    }
    //! The date as text, the way replies carry moments that stay text.
    static QString text(DateTime time) { return QString::fromStdString(time.toText()); }

    //! Lets time pass at once, for tests of what takes hours.
    void advance(TimeSpan span) { m_lead += span.ticks(); }
    //! From now on time passes by advance() alone, for tests of what wears off.
    void stop() {
        m_stoppedDate = DateTime::utcNow().ticks();
        m_stoppedSeconds = machineSeconds();
    }
    //! Moves the date alone, as by somebody who sets the machine's clock.
    void set(TimeSpan ahead) { m_setBy = ahead.ticks(); }

private:
    static double machineSeconds() {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now().time_since_epoch();
        return passed.count();
    }

    // 0: it runs
    std::atomic<qint64> m_stoppedDate{0};
    std::atomic<double> m_stoppedSeconds{0};
    std::atomic<qint64> m_setBy{0};
    std::atomic<qint64> m_lead{0};
};

} // namespace platform
