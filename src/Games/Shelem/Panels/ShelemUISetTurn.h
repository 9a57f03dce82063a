#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who bids first. Then the first cards are dealt.
class ShelemUISetTurn : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    using StartArrow::StartArrow;

    void StartRotation(int FirstTurn);
    //! Spins to any seat, to be looked at.
    void Test();

protected:
    void onShown() override {}
    void onStopped() override;

private:
    host::Routine EndPanel();
};
