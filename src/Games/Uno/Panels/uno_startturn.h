#pragma once

#include "Games/Kit/TurnOpening.h"

//! Shows who begins. Online it stays until the server deals.
class uno_startturn : public TurnArrow {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoStartTurn)

public:
    using TurnArrow::TurnArrow;

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine StartGamePanel();
};
