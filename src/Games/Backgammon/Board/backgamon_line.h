#pragma once

#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Kit/TableWidget.h"

#include <QPointF>

#include <vector>

class backgamon_nut;

//! A place for checkers: one of the 24 board lines, a bar or a tray.
//!
//! When a die is selected, the lines whose top checker it can move are lit; a touch on one asks for that
//! move.
class backgamon_line : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonLine)
    //! The order in which the scene lays out lines of a kind.
    Q_PROPERTY(int place MEMBER place)
    Q_PROPERTY(Backgamon::NutState state MEMBER state)
    Q_PROPERTY(int index MEMBER index NOTIFY changed)
    //! The middle of its first checker, in the layer that holds the checkers.
    Q_PROPERTY(QPointF firstSlot MEMBER firstSlot)
    //! From a slot to the next: 1 downwards, -1 upwards.
    Q_PROPERTY(int direction MEMBER direction)
    Q_PROPERTY(bool lit READ isLit NOTIFY changed)
    //! Lit for the user, not for an opponent.
    Q_PROPERTY(bool offered READ isOffered NOTIFY changed)
    //! Share of the line's own width that takes touches.
    Q_PROPERTY(double touchWidth MEMBER touchWidth NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! The player's touch: asks for the move of the top checker by the selected die.
    Q_INVOKABLE void RequestToClick();
    //! Plays that move on the board, whoever decided it.
    void ClickBox();

    void ActiveLine(bool active);
    void Set_Mode();
    //! Puts every checker at rest into its slot.
    void Set_Nuts_At_Line();
    //! The same as a slide, one checker after the other.
    host::Routine Set_Nuts_At_Line_WithTween();
    //! Spaces the slots for the present number of checkers. A tray keeps its own.
    void SetNutPositionsSpace();
    QPointF SlotPosition(int slot) const;

    backgamon_nut* Top() const { return nuts.empty() ? nullptr : nuts.back(); }
    backgamon_nut* Bottom() const { return nuts.empty() ? nullptr : nuts.front(); }
    void Remove(const backgamon_nut* nut) { std::erase(nuts, nut); }
    //! Exactly two checkers of different colours: the lower one has been hit.
    bool HoldsHitNut() const;
    bool isOffered() const;
    bool isLit() const { return Active && !nuts.empty(); }

    std::vector<backgamon_nut*> nuts; //!< bottom first
    Backgamon::Nutmode line_Mode = Backgamon::none;
    Backgamon::NutState state = Backgamon::InBoard;
    int index = 0;
    bool Active = false;
    int place = 0;
    QPointF firstSlot;
    int direction = 1;
    double touchWidth = 1;

private:
    double m_gap = 70;
};
