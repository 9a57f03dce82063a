#pragma once

#include "platform/Server/Limits.h"

#include <QHash>

namespace platform {

//! Counts what each one does, and stops who does too much of it within a time.
template <class Who>
class RateLimitBy {
public:
    explicit RateLimitBy(limits::Rate rate) : m_rate(rate) {}

    //! Seconds until this one may go on; 0: now.
    int wait(const Who& who, double now) const {
        const auto mine = m_times.constFind(who);
        if (mine == m_times.cend() || mine->size() < m_rate.count) return 0;
        const double next = mine->first() + m_rate.seconds;
        return now >= next ? 0 : int(next - now) + 1;
    }
    void count(const Who& who, double now) {
        if (now - m_swept >= m_rate.seconds) {
            m_swept = now;
            m_times.removeIf([&](const auto& old) { return now - old->last() >= m_rate.seconds; });
        }
        QList<double>& mine = m_times[who];
        mine.append(now);
        if (mine.size() > m_rate.count) mine.removeFirst();
    }
    //! Counts it unless this one has to wait; gives the wait.
    int take(const Who& who, double now) {
        const int seconds = wait(who, now);
        if (!seconds) count(who, now);
        return seconds;
    }

private:
    const limits::Rate m_rate;
    QHash<Who, QList<double>> m_times; //!< the latest ones, oldest first
    double m_swept = 0;
};
using RateLimit = RateLimitBy<int>; //!< by user

} // namespace platform
