#pragma once

#include "GameLogic/TicTacToe/TikTokToeLogic.h"
#include "Games/Kit/TableWidget.h"

class TikTakToeItem;

//! A cell of the board.
class TikTokToeCell : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 0 to 8, row by row.
    Q_PROPERTY(int index MEMBER index NOTIFY changed)
    //! The user's mark that lies here is the next to leave.
    Q_PROPERTY(bool glow MEMBER Glow NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! The user taps the cell; ignored outside their turn, and while their last mark is on its way.
    Q_INVOKABLE void Tap();
    //! Plays here: online by asking the server, offline at once, for whoever is to move.
    void OnClick();
    //! Places the next mark of a player; `result` is the player's mark value.
    void Getvalue(quint8 result, bool itemMoving = true);
    void RestartCell();
    bool clicked() const { return CellMode != gamelogic::TikTokToeLogic::none; }

    int index = 0;
    quint8 CellMode = gamelogic::TikTokToeLogic::none;
    TikTakToeItem* item = nullptr;
    bool Glow = false;
};
