#pragma once

#include "Games/Kit/TableWidget.h"
#include "Games/Kit/TurnClock.h"

#include <functional>

//! Counts a turn down by the server's clock, on a slider and in whole seconds, and calls back once at its
//! end.
class GamesTimer : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 1 all of the time, 0 none.
    Q_PROPERTY(double fraction READ fraction NOTIFY changed)
    Q_PROPERTY(int secondsLeft READ secondsLeft NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Replaces what runs; the end action of that is dropped.
    void StartTimer(int LengthTurnMiliSeconds, DateTime StartTurnDateTime,
                    std::function<void()> OnTimerEnd = {});
    void CancelTimer();
    //! The end stays where it is: a paused turn still ends at its time.
    void StopTimer() { m_isPaused = true; }
    void ContinueTimer() { m_isPaused = false; }

    double fraction() const { return m_clock.fraction(); }
    //! Rounded up.
    int secondsLeft() const;
    double remaining() const { return m_clock.secondsLeft(); }

protected:
    void onFrame() override;

private:
    TurnClock m_clock;
    bool m_isPaused = false;
    std::function<void()> OnTimerEnd;
};

//! One tip, by chance, on a game's loading screen.
class GamesLoadingTipSystem : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList tips MEMBER Tips)
    Q_PROPERTY(QString tip MEMBER tipsBody NOTIFY changed)

public:
    using TableWidget::TableWidget;
    QStringList Tips;

protected:
    void onCreated() override;

private:
    QString tipsBody;
};
