#pragma once

#include "Core/Records/Game.h"

#include <memory>

namespace host {
class SceneComponent;
}

//! What every game's scene asks about the game and room that it was loaded for.
namespace Table {

//! Null before there is one.
std::shared_ptr<Game> game();
//! The room being played: the active one, else that of the active game.
std::shared_ptr<Room> room();
std::shared_ptr<User> ownUser();

//! A user's place in a room, or null. Who has left a match and watches it now has two: the present one
//! counts.
std::shared_ptr<Present> presentOf(const Room* room, int userId);
//! Presents on a seat, by chair; those on equal chairs in the room's order.
std::vector<std::shared_ptr<Present>> seated(const Room& room);
//! The same for games that give a seat to whoever is ready.
std::vector<std::shared_ptr<Present>> ready(const Room& room);

//! Whether the server decides in this room.
bool isOnline(const Room& room);

//! Sends the analytics event of the game's name followed by the text.
void logEvent(const char* suffix);

//! Tells the server that the user gives up a place in this room: a seat, or that of somebody who watches.
void exitRoom(const std::shared_ptr<Room>& room);

//! Enters the room's voice, for who plays here. Asks again while the table is there: an answer may be lost.
void joinVoice();

//! Back to the lobby. Unloads the scene that `from` belongs to, once; later calls do nothing, also when
//! another game lies on the table by then.
void leave(const host::SceneComponent* from);
//! The same in the next frame, for a scene that is still being loaded.
void leaveSoon(const host::SceneComponent* from);

} // namespace Table
