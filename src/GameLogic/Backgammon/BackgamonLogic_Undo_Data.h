#pragma once

namespace gamelogic {

//! One move taken back, so that a board can replay it. Whether there was one is told by `Active` alone: the
//! other fields are 0 without it, and -1 is a line's true index.
struct BackgamonLogic_Undo_Data {
    bool Killer = false;
    bool Active = false;
    int Nut_Index = 0;
    int Deadnut_Index = 0;    //!< the hit checker put back, -1 for none
    int Pass_line_Index = 0;  //!< where the checker returns to: a board line or its bar
    int Front_line_Index = 0; //!< where it is taken from: a board line or its tray
    int Dice_Index = 0;

    bool operator==(const BackgamonLogic_Undo_Data&) const = default;
};

} // namespace gamelogic
