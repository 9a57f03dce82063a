#pragma once

#include "platform/Rooms/Rooms.h"
#include "platform/Socket/SocketHub.h"

namespace platform {

//! Tells people how rooms stand: those who are in one of it, those who look at a game's room list of that
//! list. Each message has the rooms without their presents, then all presents.
class RoomNews {
public:
    using TodoEnum = SocketHub::TodoEnum;
    using RoomPtr = Rooms::RoomPtr;

    RoomNews(Server& server, SocketHub& hub, Rooms& rooms);

    //! With `isWhole` the rooms keep their presents.
    static ObjectForSend message(TodoEnum code, const QList<RoomPtr>& rooms, bool isWhole = false);
    //! The same as a reply to a request that was done.
    static ObjectForSend success(TodoEnum code, const QList<RoomPtr>& rooms, bool isWhole = false);
    //! Answers with the user's room of this game, or else the one that `present` has left, and the open
    //! rooms.
    void answer(const SocketCall& call, int game, const RoomPtr& left = nullptr,
                const Rooms::PresentPtr& present = nullptr);
    //! To everyone in the room, viewers included.
    void tellRoom(const ::Room& room, const ObjectForSend& message);
    //! Tells one user why something wasn't done.
    void refuse(int user, TodoEnum code, const QString& why);

    //! From now on the user looks at the room list of this game.
    void setLooksAt(int user, int game) { m_viewers[user] = {game, m_server.clock.now()}; }
    //! Tells what has changed since the last time.
    void send();

    //! Rooms that anyone may enter, latest last.
    QList<RoomPtr> openRooms(int game) const;

private:
    struct Look {
        int game;
        DateTime since;
    };

    Server& m_server;
    SocketHub& m_hub;
    Rooms& m_rooms;
    std::set<qint64> m_changedRooms;
    std::set<int> m_changedGames;
    std::map<int, Look> m_viewers; //!< of room lists
};

} // namespace platform
