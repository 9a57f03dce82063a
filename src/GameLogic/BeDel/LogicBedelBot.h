#pragma once

#include "BedelLogic.h"

namespace gamelogic {

//! The choices of a seat that nobody plays.
class LogicBedelBot {
public:
    LogicBedelBot(const BedelLogic& server, Random& random) : server(server), random(random) {}

    //! The three cards that the seat is best rid of.
    std::vector<int> ChooseToPass(int seat) const;
    //! Any card that the seat may play; -1 when it isn't to play.
    int ChooseToPlay(int seat) const;

private:
    const BedelLogic& server;
    Random& random;
};

} // namespace gamelogic
