#pragma once

#include "Core/Records/Room.h"

namespace platform {

//! Looks at a room's record, whose presents are the truth about who is where. Who leaves a game that runs
//! keeps their present, with the time they left.
namespace seats {

constexpr quint8 NoChair = 255;

//! The chair of everyone who sits is below this.
int count(const ::Room& room);

inline bool isHere(const ::Present& present) { return !present.ExitRoomDateTime; }
inline bool isSeated(const ::Present& present) { return present.IsSeat == true; }
inline bool isReady(const ::Present& present) { return present.IsReady == true; }

//! A user's present, unless they have left; null for others.
std::shared_ptr<::Present> of(const ::Room& room, int user);
//! Null for an empty chair.
std::shared_ptr<::Present> on(const ::Room& room, int chair);
//! The lowest empty chair; -1 when all are taken.
int firstFree(const ::Room& room);
//! Whether the game may begin.
bool areAllReady(const ::Room& room);

inline bool isStarted(const ::Room& room) { return room.StartGameDateTime.has_value(); }
//! Whether the game runs.
inline bool isPlaying(const ::Room& room) { return isStarted(room) && !room.EndGameDateTime; }

} // namespace seats
} // namespace platform
