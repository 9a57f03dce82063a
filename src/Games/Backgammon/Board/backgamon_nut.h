#pragma once

#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Kit/TableWidget.h"
#include "Host/Motion/Tween.h"

class backgamon_line;
class backgamon_player;

//! A checker. Its object lies in the layer of all checkers.
class backgamon_nut : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonNut)
    Q_PROPERTY(bool isBlack READ isBlack NOTIFY changed)
    Q_PROPERTY(Backgamon::NutState state MEMBER state NOTIFY changed)
    //! The selected die can move it.
    Q_PROPERTY(bool glow MEMBER Glow NOTIFY changed)
    //! It moved in the turn before.
    Q_PROPERTY(bool blueGlow MEMBER BlueGlow NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Flies to a slot of a line that has taken it already. The manager's OnMoveComplete follows.
    void Move(backgamon_line& target, int slot);
    //! The flight itself.
    void FlyTo(QPointF slot);
    //! An animation's event; the flight goes by its own time.
    Q_INVOKABLE void nutMoving() {}
    //! Comes to rest in its slot at once.
    void PlaceAt(QPointF slot, int height);
    //! Slides into its slot, without being a move of the game. One that has left the line by now stays where
    //! the game has brought it.
    void SlideTo(const backgamon_line& line, int slot, host::Ease ease);
    //! Gives up its flight: what it was for is over.
    void Stop();
    bool isBlack() const { return Mode == Backgamon::black; }
    bool IsMoving() const { return m_move.isRunning(); }

    void SetNutMode(bool active);
    void SetScpaceValue();
    //! Becomes a killer when it stands on its own home lines.
    void CheckKillerActivity();

    Backgamon::NutState state = Backgamon::InBoard;
    Backgamon::Nutmode Mode = Backgamon::none;
    backgamon_line* MyLine = nullptr;
    backgamon_player* MyPlayer = nullptr;
    int Index = -1;      //!< 0..29; its place in the manager's list
    int ScpaceToWin = 0; //!< pips to bear off
    bool Active = false;
    bool Glow = false, BlueGlow = false;
    bool MoveWithOutDice = false; //!< hit, or taken back: no die is spent when it arrives
    bool Killer = false;          //!< has hit on its own home lines this turn

private:
    QPointF cornerAt(QPointF slot) const;

    host::TweenHandle m_move, m_slide;
};
