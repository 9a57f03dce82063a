#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! One move taken back, so that a board can replay it; also sent over the wire. Whether there was one is told
//! by `Active` alone: the other fields are 0 without it, and -1 is a line's true index.
struct BackgamonLogic_Undo_Data {
    Q_GADGET
    FIELD(bool, Killer) = false;
    FIELD(bool, Active) = false;
    FIELD(int, Nut_Index) = 0;
    FIELD(int, Deadnut_Index) = 0;    // the hit checker put back, -1 for none
    FIELD(int, Pass_line_Index) = 0;  // where the checker returns to: a board line or its bar
    FIELD(int, Front_line_Index) = 0; // where it is taken from: a board line or its tray
    FIELD(int, Dice_Index) = 0;

    bool operator==(const BackgamonLogic_Undo_Data&) const = default;
};

} // namespace gamelogic
