#pragma once

#include "Core/Records/Game.h"
#include "Core/Records/ObjectForSend.h"

#include <optional>

//! What the room screens read out of the server's lobby messages.
namespace lobby {

using TodoEnum = ObjectForSend::TodoEnum;

//! The rooms of a message, each with its presents. Presents of no listed room are only in `presents`.
struct RoomUpdate {
    List<std::shared_ptr<Room>> rooms;
    List<std::shared_ptr<Present>> presents;
};
//! None when the message cannot be read; screens stay as they are then.
std::optional<RoomUpdate> readRooms(const ObjectForSend& message);
//! Whether the message tells how rooms stand. Each screen reads a few kinds more.
bool isRoomNews(const ObjectForSend& message);

std::shared_ptr<Room> findRoom(const List<std::shared_ptr<Room>>& rooms, qint64 id);
//! The room's game in the server's catalogue, or null.
std::shared_ptr<Game> gameOf(const Room& room);
//! The game that the user has chosen, or null.
std::shared_ptr<Game> activeGame();
//! Its name in the catalogue, for events; empty without one.
QString activeGameName();
//! Its Persian name; empty without one.
QString activeGameTitle();

//! The largest number of players that the room allows.
int seatCount(const Room& room);

// Whether somebody is in a room is asked in four ways, which differ where times are missing or equal.

//! For quick matches and running games: not left, or come again after leaving.
bool isInRoom(const Present& present);
//! For the waiting room, which also sends out who never entered.
bool isOutOfWaitingRoom(const Present& present);
//! For the list of people in a room.
bool hasLeftForGood(const Present& present);
//! For the room list, which moves the user into a room only after the server noted the entry.
bool hasEntered(const Present& present);

} // namespace lobby
