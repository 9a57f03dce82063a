#pragma once

#include "Games/Kit/TableWidget.h"

//! Shows who begins: a wheel turns and stops on one of the sides. Then play starts, online with the server's
//! word.
class backgamon_StartTurn : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonStartTurn)
    //! Of the wheel, in degrees.
    Q_PROPERTY(double angle MEMBER m_angle NOTIFY changed)
    //! The side that begins, -1 until the wheel has stopped.
    Q_PROPERTY(int starter MEMBER m_glow NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void MoveWheel();
    //! Steps of an alternating highlight, for start animations that show one instead of the wheel.
    Q_INVOKABLE void Turn_0() { alternate(0); }
    Q_INVOKABLE void Turn_1() { alternate(1); }
    //! The server has started the game.
    void StartPlayWith1901();

    //! How far the wheel turns to stop on a side.
    static double _CalculatingTheWheelStandAngle(int FirstPlayerIndex);

    int turn = 0;
    int change_Turn_Time = 8; //!< the least number of alternations
    int change_turn_Number = 0;

protected:
    void onCreated() override;
    void onShown() override;

private:
    void alternate(int side);
    host::Routine start();
    void showBoard(const char* event);

    double m_angle = 0;
    int m_glow = -1;
};
