#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! What every Snakes and Ladders message carries, in both directions.
struct SnakeAndLaddersAction {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(int, Turn) = 0; //!< the seat whose piece moves; who rolls next is in the turn record
    FIELD(int, Dice) = 0;
    FIELD(bool, FinishGame) = false;
    FIELD(List<int>, TargetCellsIndex);   //!< the roll, then the cell reached before any jump
    FIELD(List<int>, Players_Cell_Index); //!< every seat's cell before the roll, -1 off the board
};

} // namespace gamelogic
