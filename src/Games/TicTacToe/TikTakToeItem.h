#pragma once

#include "Games/Kit/TableWidget.h"

class TikTokToeCell;
class TikTokToePlayer;

//! One of a player's three marks. They are used in turn: the fourth placed is the first one again.
class TikTakToeItem : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int seat MEMBER seat NOTIFY changed)
    //! 0 to 2 within the player.
    Q_PROPERTY(int index MEMBER index NOTIFY changed)
    //! Where it lies, -1 in the player's hand.
    Q_PROPERTY(int cell READ cellIndex NOTIFY changed)
    //! It moves there, instead of being there at once.
    Q_PROPERTY(bool isMoving MEMBER m_isMoving NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Onto a cell; with a sound when it arrives.
    void MoveToCell(TikTokToeCell& newCell, bool Moving = true);
    //! Back into the player's hand.
    void Rest(bool Moving);
    int cellIndex() const;

    int seat = 0;
    int index = 0;
    TikTokToePlayer* player = nullptr;
    TikTokToeCell* cell = nullptr;
    bool ReadyForMovement = true; //!< the next placement may use it

private:
    bool m_isMoving = false;
};
