#pragma once

#include "SpadesLogic.h"

namespace gamelogic {

//! The choices of a seat that nobody plays.
class LogicSpadesBot {
public:
    LogicSpadesBot(const SpadesLogic& server, Random& random) : server(server), random(random) {}

    //! The tricks to bid: what the hand should win the way this bot plays it.
    int ChooseBid(int seat) const;
    //! Any card that the seat may play; -1 when it isn't to play.
    int ChooseToPlay(int seat) const;

private:
    const SpadesLogic& server;
    Random& random;
};

} // namespace gamelogic
