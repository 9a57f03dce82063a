#include "Lobby/InGame/GamesTimer.h"

#include "Core/Records/Utility.h"
#include "Logging/VelkLog.h"

#include <cmath>

void GamesTimer::StartTimer(int LengthTurnMiliSeconds, DateTime StartTurnDateTime,
                            std::function<void()> onEnd) {
    endTurnDateTime = StartTurnDateTime.addMilliseconds(LengthTurnMiliSeconds);
    totalDurationSeconds = timeRemaining = LengthTurnMiliSeconds / 1000.;
    OnTimerEnd = std::move(onEnd);
    isRunning = true;
    emit changed();
}

void GamesTimer::CancelTimer() {
    OnTimerEnd = {};
    totalDurationSeconds = timeRemaining = 0;
    isRunning = false;
    emit changed();
}

int GamesTimer::secondsLeft() const { return int(std::ceil(timeRemaining)); }

void GamesTimer::onFrame() {
    if (!isRunning) return;
    timeRemaining = std::max(0., (endTurnDateTime - Utility::GetUtcNow()).totalSeconds());
    isRunning = timeRemaining > 0;
    emit changed();
    if (isRunning) return;
    // The action may start the next countdown
    if (const auto end = std::exchange(OnTimerEnd, {})) end();
}

void GamesLoadingTipSystem::onCreated() {
    if (Tips.isEmpty())
        VelkLog::Error(QStringLiteral("Tips List Was Null !"));
    else
        set(tipsBody, Tips[Utility::RandomNumber(0, int(Tips.size()))]);
}
