#pragma once

#include "Core/Records/Field.h"

//! Whose turn it is and how long it lasts: the second payload of every game message.
struct TurnObject {
    Q_GADGET
    FIELD(quint8, chairNumber) = 0;
    FIELD(DateTime, StartTurnDateTime); //!< on the server-corrected clock
    FIELD(int, LengthTurnMiliSeconds) = 0;
    FIELD(int, DelayStartTurn) = 0; //!< milliseconds that clients add to their turn timers
};
