#pragma once

#include "Core/Records/Room.h"

//! Opens a game against bots without the way through the lobby, in a made-up room.
namespace PracticeTable {

//! A game by its catalogue name. `points` end it.
void open(const QString& gameName, int points = 3);

//! A room with the user on the first chair.
std::shared_ptr<Room> makeRoom(int points);
//! Loads the game's scene for a room, as the lobby does.
void enter(const QString& gameName, const std::shared_ptr<Room>& room);

} // namespace PracticeTable
