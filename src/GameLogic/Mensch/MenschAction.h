#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! The state of one nut, as tables show it and messages carry it.
struct MenschLogicNut_DataForSend {
    Q_GADGET
    FIELD(int, Nutindex) = 0;          //!< 0 to 3 within its seat
    FIELD(int, Defult_Cell_Index) = 0; //!< number of the home cell
    FIELD(int, My_Cell_Index) = 0;     //!< number of the cell it stands on; not unique, see MenschLogic
    FIELD(int, My_Cell_PlayerList_Index) = 0; //!< position on the seat's path, -1 at home
    FIELD(int, List_Index) = 0;               //!< its number among all nuts
    FIELD(bool, inBoard) = false;
    FIELD(bool, CanMove) = false;
    FIELD(bool, Win) = false;
};

//! What every Mensch message carries, in both directions.
struct MenschAction {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(std::optional<int>, NutIndex) = -1; //!< the nut moved, among all nuts; -1 for none
    FIELD(std::optional<int>, Dice);          //!< 0 when no roll is pending
    FIELD(int, Turn) = 0;                     //!< the seat to play after the action
    FIELD(List<::gamelogic::MenschLogicNut_DataForSend>, Nuts_Data); //!< every nut, seat by seat
};

} // namespace gamelogic
