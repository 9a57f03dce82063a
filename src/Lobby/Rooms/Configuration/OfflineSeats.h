#pragma once

#include "Core/Records/Game.h"

#include <QCoro/QCoroTask>

//! Who sits at the table of a game against bots.
namespace lobby {

//! Seats the user on the first chair and bots on the others, in the order of the server's list. The list is
//! fetched when the app has none; without one the bots are made up. Some games seat their players at the
//! table by themselves: nobody is seated for those.
QCoro::Task<> seatOfflinePlayers(std::shared_ptr<Game> game);

} // namespace lobby
