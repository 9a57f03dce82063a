#pragma once

#include "Games/Kit/GameLoading.h"
#include "Games/Kit/StartArrow.h"

class TurnTable;

//! Covers a TurnTable while it settles. Players see next who begins, those who watch the game.
class TurnLoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")

public:
    using GameLoading::GameLoading;

protected:
    void onLoaded() override;
};

//! Shows who begins at a TurnTable, then lets the game begin.
class TurnArrow : public StartArrow {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")

public:
    using StartArrow::StartArrow;
    //! The game runs.
    void Close() { object()->setActive(false); }

protected:
    void onShown() override;
    void begin(int seat) override;
    TurnTable& turnTable() const;

    int Turn = 0;                //!< the seat that begins
    bool staysUntilNews = false; //!< online the server's news close it
};
