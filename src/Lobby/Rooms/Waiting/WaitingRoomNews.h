#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/Room.h"

//! What the screens of the waiting room make of the server's news about it.
namespace lobby {

//! Whether the message tells how rooms stand, or that a game starts.
bool isWaitingRoomNews(const ObjectForSend& message);

//! Whether the user is one of the server's bots.
bool isBot(int userId);

//! Rooms come with bare places. Gives those without their user the one that is known: from the room as it was
//! before, from the bots, or the signed-in user.
void keepUsers(const Room* before, const Room& now);

} // namespace lobby
