#pragma once

#include "Games/Kit/TableWidget.h"

#include <QList>

//! A piece that walks over a board, step by step. It knows numbers of places; where they lie on the screen is
//! its view's business.
class WalkingPiece : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")
    Q_PROPERTY(int seat MEMBER seat NOTIFY changed)
    //! Number of its place, -1 before it has entered the board.
    Q_PROPERTY(int position MEMBER Position NOTIFY changed)
    //! Milliseconds in which it comes to its place; 0 when it is there at once.
    Q_PROPERTY(int slideTime MEMBER m_slideTime NOTIFY changed)
    //! The piece may be played.
    Q_PROPERTY(bool glow MEMBER Glow NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Goes from place to place. Ends when it has arrived at the last.
    host::Routine Walk(QList<int> places, double secondsEach);
    void PlaceAt(int place, int slideTime = 0);

    int seat = 0;
    int Position = -1;
    bool Glow = false;

signals:
    //! It sets out for the next place.
    void stepped();

protected:
    //! It has arrived at a place.
    virtual void onStep() {}

private:
    int m_slideTime = 0;
};
