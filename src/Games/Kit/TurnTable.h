#pragma once

#include "Games/Kit/GameTable.h"
#include "Games/Kit/TurnClock.h"

class GameNetwork;
class StartArrow;

//! Base of tables where whoever is ready has a seat, and one seat after the other is on turn. Online the
//! server's clock runs for it.
//!
//! All open alike: TurnLoading, then TurnArrow shows who begins, then `begin`.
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
    //! The turn has the time that the server told last.
    void startClock();
    void stopClock();

    //! Whom the rules let begin, offline.
    virtual int firstSeat() const = 0;
    //! The user has seen who begins. Online the server hears of it, offline the first turn comes.
    virtual void begin(int seat) = 0;
    //! Somebody who watches sees the table.
    virtual void watch();
    //! Lets the arrow find who begins, unless the server's news came first.
    void showStarter();

    int Turn = -1;
    host::AudioClipPtr musicAudioClip;

protected:
    //! To be called first, as `takeSeats`.
    bool setUp(int most);
    //! The game runs already.
    virtual bool hasBegun() const { return Turn != -1; }
    void onFixedStep() override;
    std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const override;

private:
    TurnClock m_clock;
    GameNetwork* m_network = nullptr;
    StartArrow* m_arrow = nullptr;
};
