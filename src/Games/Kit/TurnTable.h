#pragma once

#include "Games/Kit/GameTable.h"
#include "Games/Kit/TurnClock.h"

//! Base of tables where whoever is ready has a seat, and one seat after the other is on turn. Online the
//! server's clock runs for it.
class TurnTable : public GameTable {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")
    //! The seat on turn, -1 before the first.
    Q_PROPERTY(int turn MEMBER Turn NOTIFY changed)
    Q_PROPERTY(bool yourTurn READ isYourTurn NOTIFY changed)
    //! Share of the turn that is left; below 0 no clock runs.
    Q_PROPERTY(double time READ time NOTIFY changed)

public:
    using GameTable::GameTable;

    bool isYourTurn() const { return !isViewer() && Turn == ownChair(); }
    double time() const { return m_clock.isRunning() ? m_clock.fraction() : -1; }
    void startClock(DateTime begin, int milliseconds, int delay) {
        m_clock.start(begin, milliseconds, delay);
        emit changed();
    }
    void stopClock() {
        m_clock.stop();
        emit changed();
    }

    int Turn = -1;

protected:
    void onFixedStep() override;
    std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const override;

private:
    TurnClock m_clock;
};
