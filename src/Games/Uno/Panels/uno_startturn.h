#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who begins, then lets the game begin.
class uno_startturn : public StartArrow {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoStartTurn)

public:
    using StartArrow::StartArrow;

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine StartGamePanel();

    int turn = 0;
};
