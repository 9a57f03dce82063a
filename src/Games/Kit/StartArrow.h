#pragma once

#include "Games/Kit/GameTable.h"

//! Who begins? An arrow spins and comes to rest on a seat. What follows is the game's own, in `begin`.
class StartArrow : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")
    Q_PROPERTY(GameTable* table MEMBER table NOTIFY changed)
    //! Where the seats are, seen from the arrow: degrees from straight down, growing to the right. Without
    //! any, they are spread evenly, the user at the lower end.
    Q_PROPERTY(QList<double> directions MEMBER directions NOTIFY changed)
    //! Where the arrow points.
    Q_PROPERTY(double angle MEMBER m_angle NOTIFY changed)
    //! The seat that begins, -1 until the arrow rests.
    Q_PROPERTY(int starter MEMBER m_starter NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Turns to a seat, after some full turns.
    void Spin(int seat);
    //! Turns on by some degrees, whatever these mean on the game's picture.
    void TurnBy(double degrees, int seat, double seconds);
    Q_INVOKABLE double directionOf(int seat) const;

    GameTable* table = nullptr;
    QList<double> directions;
    int fewestTurns = 5, mostTurns = 6; //!< full ones of the arrow
    int aside = 0;                      //!< it rests up to so many degrees beside the seat's middle
    double restTime = 1;                //!< in seconds

protected:
    //! Rests on a seat.
    void Rest(int seat);
    //! The arrow rests, and the panel is still shown. After a sound and a while the seat begins.
    virtual void onStopped() { startRoutine(start()); }
    virtual void begin(int /*seat*/) {}
    void onShown() override;

private:
    host::Routine start();

    double m_angle = 0;
    int m_starter = -1;
};
