#include "Host/Frame/FrameClock.h"

#include "Host/Frame/DeviceTime.h"

#include <QDateTime>

#include <chrono>

namespace host {

std::function<qint64()> systemTicks = [] {
    constexpr qint64 ticksAtUnixEpoch = 621355968000000000;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return ticksAtUnixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
};

double FrameClock::monotonicSeconds() const { return double(stamp()) * 1e-9; }

qint64 FrameClock::stamp() const { return m_followsFrames ? m_frameNanoseconds : m_running.nsecsElapsed(); }

qint64 FrameClock::utcTicks() const {
    return m_byHand ? m_startTicks + m_frameNanoseconds / 100 : systemTicks();
}

int FrameClock::localOffsetSeconds() const { return QDateTime::currentDateTime().offsetFromUtc(); }

void FrameClock::beginFrame(double unscaledDelta) {
    ++m_frame;
    m_unscaledDelta = unscaledDelta;
    m_delta = unscaledDelta * m_timeScale;
    m_unscaledTime += m_unscaledDelta;
    m_time += m_delta;
    if (m_followsFrames) m_frameNanoseconds += qRound64(unscaledDelta * 1e9);
}

void FrameClock::followFrames(bool areByHand) {
    m_byHand = areByHand;
    m_followsFrames = true;
    m_startTicks = systemTicks();
}

} // namespace host
