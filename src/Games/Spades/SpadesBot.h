#pragma once

class SpadesPlayers;

namespace host {
class Routine;
}

//! Plays for a seat.
class SpadesBot {
public:
    //! Plays a card, where the seat is a bot's.
    void Play();
    //! Plays one card for any seat.
    void PlayOnce();
    //! Names any suit as trump, where the seat is a bot's.
    void PickHokme();

    SpadesPlayers* player = nullptr;
    bool Power = false;

private:
    host::Routine play();
};
