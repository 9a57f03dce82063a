#pragma once

#include <QElapsedTimer>
#include <QtGlobal>

namespace host {

//! The times of the current frame, and the clocks that run between frames.
//! Those that measure follow the machine's or, for tests, the frames; so does the date where frames are
//! stepped by hand.
class FrameClock {
public:
    //! Seconds since start; scaled time follows `timeScale`.
    double time() const { return m_time; }
    double unscaledTime() const { return m_unscaledTime; }
    double deltaTime() const { return m_delta; }
    double unscaledDeltaTime() const { return m_unscaledDelta; }
    double timeSinceSceneLoad() const { return m_time - m_sceneLoadTime; }
    qint64 frame() const { return m_frame; }

    double timeScale() const { return m_timeScale; }
    void setTimeScale(double scale) { m_timeScale = scale < 0 ? 0 : scale; }

    static constexpr double fixedStep = 0.02;

    //! Time passes only by FrameLoop::step.
    bool isSteppedByHand() const { return m_byHand; }
    //! Seconds that run on through pauses and between frames.
    double monotonicSeconds() const;
    //! High-resolution stamp in nanoseconds, for measuring.
    qint64 stamp() const;
    //! Device time in 100 ns ticks since 0001-01-01, UTC: for send times. Turn deadlines go by the server's
    //! time, Utility::GetUtcNow().
    qint64 utcTicks() const;
    //! Offset of local time from UTC in seconds.
    int localOffsetSeconds() const;

private:
    friend class FrameLoop;
    friend class Scenes;
    void beginFrame(double unscaledDelta);
    void sceneLoaded() { m_sceneLoadTime = m_time; }
    void followFrames(bool areByHand);

    bool m_byHand = false, m_followsFrames = false;
    QElapsedTimer m_running;
    qint64 m_frameNanoseconds = 0;
    qint64 m_startTicks = 0;
    qint64 m_frame = 0;
    double m_time = 0, m_unscaledTime = 0, m_delta = 0, m_unscaledDelta = 0;
    double m_sceneLoadTime = 0, m_timeScale = 1;
};

} // namespace host
