#pragma once

#include "Games/Kit/TurnOpening.h"

//! Shows who begins. Online it stays until the server deals.
class uno_startturn : public TurnArrow {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoStartTurn)

public:
    using TurnArrow::TurnArrow;

    //! Offline: the seats round the arrow show their players anew.
    void SetPlayerProfiles();

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine StartGamePanel();
};
