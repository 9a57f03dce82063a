#pragma once

#include "Core/Records/Game.h"

#include <QCoro/QCoroTask>

//! From a room to its game's table.
namespace lobby {

//! Whether this app has the game's table. When not, the user is told kindly, and an online room is left, so
//! that the user is free for others; the caller then shows a lobby panel again.
bool hasTable(const Game& game, const std::shared_ptr<Room>& onlineRoom = nullptr);

//! Makes room and game the ones being played, and counts the match for the question to rate the app.
void beginMatch(const std::shared_ptr<Game>& game, const std::shared_ptr<Room>& room);

//! Loads the table over the lobby.
QCoro::Task<> loadTable(std::shared_ptr<Game> game);

} // namespace lobby
