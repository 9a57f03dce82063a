#pragma once

#include "platform/Rooms/RoomNews.h"
#include "platform/Rooms/Stakes.h"

namespace platform {

//! Seats people who want the same game for the same stake together. Whoever waits too long gets bots as
//! opponents, one by one; a little earlier they may ask for them.
class QuickMatches {
public:
    QuickMatches(Server& server, SocketHub& hub, Rooms& rooms, RoomNews& news, Stakes& stakes);

    void advance();

private:
    struct Waiting {
        double nextBot;
        double offer; //!< when the admin may start with bots
        bool isOffered = false;
    };

    void request(const SocketCall& call);
    void cancel(const SocketCall& call);
    //! A room that waits for somebody like this, or a new one.
    Rooms::RoomPtr join(int user, int game, int chest);

    Server& m_server;
    SocketHub& m_hub;
    Rooms& m_rooms;
    RoomNews& m_news;
    Stakes& m_stakes;
    std::map<qint64, Waiting> m_waiting; //!< by room
};

} // namespace platform
