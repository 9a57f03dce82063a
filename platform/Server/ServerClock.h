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
    //! The date for what clients count down, such as turns. Like theirs it goes on evenly when somebody sets
    //! the machine's clock, until catchUp().
    DateTime steadyNow() const { return DateTime(m_start.load(), DateTime::Kind::Utc) + sinceBoot(); }
    //! Makes that the date again. Clients that are connected would count on by the old one.
    void catchUp() { m_start = (now() - sinceBoot()).ticks(); }
    //! Measures time, for all that is waited for: it goes on evenly when somebody sets the machine's clock.
    double seconds() const {
        const double stopped = m_stoppedSeconds;
        return (stopped ? stopped : machineSeconds()) + TimeSpan(m_lead + m_skipped).totalSeconds();
    }
    //! The date as text, the way replies carry moments that stay text.
    static QString text(DateTime time) { return QString::fromStdString(time.toText()); }

    //! Lets time pass at once, for tests of what takes hours.
    void advance(TimeSpan span) { m_lead += span.ticks(); }
    //! Lets that much less be waited for, while clients see the real date.
    void skip(TimeSpan span) { m_skipped += span.ticks(); }
    //! From now on time passes by advance() alone, for tests of what wears off.
    void stop() {
        m_stoppedDate = DateTime::utcNow().ticks();
        m_stoppedBoot = TimeSpan::sinceBoot().ticks();
        m_stoppedSeconds = machineSeconds();
    }
    //! Moves the date alone, as by somebody who sets the machine's clock.
    void set(TimeSpan ahead) { m_setBy = ahead.ticks(); }

private:
    TimeSpan sinceBoot() const {
        const qint64 stopped = m_stoppedBoot;
        return (stopped ? TimeSpan(stopped) : TimeSpan::sinceBoot()) + TimeSpan(m_lead.load());
    }
    static double machineSeconds() {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now().time_since_epoch();
        return passed.count();
    }

    // 0: it runs
    std::atomic<qint64> m_stoppedDate{0}, m_stoppedBoot{0};
    std::atomic<double> m_stoppedSeconds{0};
    std::atomic<qint64> m_setBy{0};
    std::atomic<qint64> m_lead{0}, m_skipped{0};
    std::atomic<qint64> m_start{(DateTime::utcNow() - TimeSpan::sinceBoot()).ticks()}; //!< of the machine
};

} // namespace platform
