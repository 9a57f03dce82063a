#pragma once

#include <algorithm>

//! Seconds to wait after one failure after the other: each twice the last, from 5 seconds up to 5 minutes.
class RetryWait {
public:
    double next() {
        const double wait = m_next;
        m_next = std::min(300.0, 2 * m_next);
        return wait;
    }
    void reset() { m_next = 5; }

private:
    double m_next = 5;
};
