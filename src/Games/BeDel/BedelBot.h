#pragma once

class BedelPlayer;

namespace host {
class Routine;
}

//! Plays for a seat.
class BedelBot {
public:
    //! Plays a card when it is the seat's turn.
    void Playe();

    BedelPlayer* player = nullptr;
    bool Power = false;

private:
    host::Routine play();
};
