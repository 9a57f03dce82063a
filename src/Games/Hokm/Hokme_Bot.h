#pragma once

#include "Host/Frame/Routine.h"

class HokmePlayer;

//! Lets the rules bot play a seat offline, at a pace that the user can follow.
class Hokme_Bot {
public:
    //! Its seat's turn has begun.
    void Playe();
    //! Plays the rules bot's card at once.
    void Pickrandom();
    //! Its seat is king, and names a trump.
    void PickHokme();

    bool Power = false;
    HokmePlayer* player = nullptr;

private:
    host::Routine play();
    host::Routine WaitAndHokmeBot();
};
