#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who makes the first mark. Online it stays until the server has started the game.
class TikTokToeStartTurn : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    using StartArrow::StartArrow;
    //! The game runs.
    void Close();

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine SetTurn();
};
