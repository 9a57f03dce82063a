/*
 * Runs a turn's countdown frame by frame and fires its end action once; the second class picks a
 * loading tip when it is created.
 */
#include "Games/InGame/GamesTimer.h"

#include "Core/Records/Utility.h"
#include "Logging/VelkLog.h"

#include <cmath>

void GamesTimer::StartTimer(int LengthTurnMiliSeconds, DateTime StartTurnDateTime,
                            std::function<void()> onEnd) {
    m_clock.start(StartTurnDateTime, LengthTurnMiliSeconds);
    m_isPaused = false;
    OnTimerEnd = std::move(onEnd);
    emit changed();
}

void GamesTimer::CancelTimer() {
    OnTimerEnd = {};
    m_clock.stop();
    emit changed();
}

int GamesTimer::secondsLeft() const { return int(std::ceil(m_clock.secondsLeft())); }

void GamesTimer::onFrame() {
    // A pause holds back the display and the end action, not the clock: a turn that ran out
    // meanwhile ends on the first frame after ContinueTimer.
    if (!m_clock.isRunning() || m_isPaused) return;
    if (m_clock.tick()) emit changed();
    if (m_clock.secondsLeft() > 0) return;
    m_clock.stop();
    // The action may start the next countdown
    if (const auto end = std::exchange(OnTimerEnd, {})) end();
}

void GamesLoadingTipSystem::onCreated() {
    if (Tips.isEmpty())
        VelkLog::Error(QStringLiteral("Tips List Was Null !"));
    else
        set(tipsBody, Tips[Utility::RandomNumber(0, int(Tips.size()))]);
}
