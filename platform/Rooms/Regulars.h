#pragma once

#include "platform/Rooms/Rooms.h"

namespace platform {

//! Fills the room lists with players who are always here: they open rooms, keep a seat free for people, and
//! play some games among themselves that can be watched.
class Regulars {
public:
    Regulars(Server& server, Rooms& rooms) : m_server(server), m_rooms(rooms) {}

    void advance();

private:
    void host(int game);
    void perform(int game);
    //! Seats somebody in each room where people wait for players.
    void join(const Rooms::RoomPtr& room);
    //! So many who are in no room; nobody when there are fewer.
    QList<int> idlePlayers(int count);
    //! Opens a room in which so many sit; none when there aren't as many idle.
    void gather(const ::Room& settings, int count);
    void seat(const Rooms::RoomPtr& room, int player);

    Server& m_server;
    Rooms& m_rooms;
    double m_nextRound = 0;
    std::map<qint64, double> m_nextGuest; //!< by room
};

} // namespace platform
