#pragma once

struct Room;

namespace Table {

//! Seats the user on the first chair and bots on the others, in the order of the server's list, as far as
//! they have faces of their own. Without a list the bots are made up.
void seatBots(Room& room, int seats);

} // namespace Table
