#pragma once

#include "Core/Records/Api/Account.h"
#include "platform/Rooms/RoomNews.h"
#include "platform/Rooms/Stakes.h"

namespace platform {

//! What people ask of rooms before their game: lists, a room of their own, a seat, bots, the way out.
class RoomRequests {
public:
    RoomRequests(Server& server, SocketHub& hub, Rooms& rooms, RoomNews& news, Stakes& stakes);

    //! The game that the sender is at; 0 when the message doesn't tell.
    static int gameOf(const ObjectForSend& message);

private:
    void list(const SocketCall& call);
    void create(const SocketCall& call);
    void enter(const SocketCall& call);
    void sit(const SocketCall& call);
    void stand(const SocketCall& call);
    void setReady(const SocketCall& call);
    void leave(const SocketCall& call);
    void seatBot(const SocketCall& call);
    void removeBot(const SocketCall& call);
    void fillWithBots(const SocketCall& call);
    CurrentRoomResponse getCurrent(const Call& call) const;

    //! The room of the sender, who must be in the one they name.
    Rooms::RoomPtr roomOf(const SocketCall& call, const ::Present& place) const;
    //! The same, for its admin only.
    Rooms::RoomPtr ownRoomOf(const SocketCall& call, const ::Present& place) const;

    Server& m_server;
    Rooms& m_rooms;
    RoomNews& m_news;
    Stakes& m_stakes;
};

} // namespace platform
