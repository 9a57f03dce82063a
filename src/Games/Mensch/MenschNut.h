#pragma once

#include "GameLogic/Mensch/MenschAction.h"
#include "Games/Kit/WalkingPiece.h"

#include <QPointF>

//! One of a seat's four nuts. Its places are the positions on the seat's path.
class MenschNut : public WalkingPiece {
    Q_OBJECT
    QML_ELEMENT
    //! 0 to 3 within its seat.
    Q_PROPERTY(int index MEMBER index NOTIFY changed)
    //! Where it stands, on a board of 1000 by 1000.
    Q_PROPERTY(QPointF place READ place NOTIFY changed)

public:
    using WalkingPiece::WalkingPiece;
    using Data = gamelogic::MenschLogicNut_DataForSend;

    //! The user taps the nut.
    Q_INVOKABLE void OnClick();
    //! Walks to where the state puts it.
    host::Routine Move(const Data& NewData);
    //! Stands at once where the state puts it; captured nuts go home.
    void GetNutState(const Data& NewData);
    //! Lets it glow when it may move.
    void PermissionToMove(bool CanMove) { set(Glow, CanMove); }

    //! Its number among all nuts.
    int Nutindex() const { return 4 * seat + index; }

    int index = 0;

protected:
    void onStep() override;

private:
    QPointF place() const;
};
