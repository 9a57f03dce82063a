#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who begins: a wheel turns and stops on one of the sides. Then play starts, online with the server's
//! word.
class backgamon_StartTurn : public StartArrow {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonStartTurn)

public:
    using StartArrow::StartArrow;

    void MoveWheel();
    Q_INVOKABLE void StartCircleRotation() { MoveWheel(); }
    //! Steps of an alternating highlight, for start animations that show one instead of the wheel.
    Q_INVOKABLE void Turn_0() { alternate(0); }
    Q_INVOKABLE void Turn_1() { alternate(1); }
    //! The server has started the game.
    void StartPlayWith1901() { ShowBoard(":Game:Online:Start"); }
    void ShowBoard(const char* event);

    //! How far the wheel turns to stop on a side.
    static double _CalculatingTheWheelStandAngle(int FirstPlayerIndex);

    int turn = 0;
    int change_Turn_Time = 8; //!< the least number of alternations
    int change_turn_Number = 0;

protected:
    void onCreated() override;
    void onShown() override;
    void begin(int seat) override;

private:
    void alternate(int side);
};
