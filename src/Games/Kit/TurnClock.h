#pragma once

#include "Core/Records/Utility.h"

#include <algorithm>
#include <cmath>

//! The time of a turn, by the server's clock. It only shows: what happens at its end is the server's
//! business.
class TurnClock {
public:
    //! `delay` is added before the time begins to run out.
    void start(DateTime begin, int milliseconds, int delay = 0) {
        m_length = std::max(0, milliseconds);
        m_end = begin.addMilliseconds(double(milliseconds) + delay);
        m_running = true;
        tick();
    }
    void stop() {
        m_running = false;
        m_left = 0;
    }
    //! Reads the clock again. True when what it shows has changed.
    bool tick() {
        const double before = shown();
        if (m_running)
            m_left = std::clamp((m_end - Utility::GetUtcNow()).totalMilliseconds(), 0., double(m_length));
        return shown() != before;
    }

    bool isRunning() const { return m_running; }
    DateTime end() const { return m_end; }
    double secondsLeft() const { return m_left / 1000; }
    //! From 1 down to 0, in steps: a table that waits for its player rests between them.
    double fraction() const { return m_length > 0 ? shown() / m_length : 0; }

private:
    double shown() const {
        constexpr double step = 200;
        return std::min(double(m_length), std::ceil(m_left / step) * step);
    }

    DateTime m_end;
    int m_length = 0;
    double m_left = 0;
    bool m_running = false;
};
