#include "platform/Rooms/RoomNews.h"

using namespace Qt::StringLiterals;

namespace platform {

//! Nobody tells when a room list is closed: after this time it is taken to be.
static constexpr double LookMinutes = 15;

RoomNews::RoomNews(Server& server, SocketHub& hub, Rooms& rooms)
    : m_server(server), m_hub(hub), m_rooms(rooms) {
    rooms.onSeatsChanged([this](const ::Room& room) {
        m_changedRooms.insert(room.Id);
        m_changedGames.insert(room.GameId);
    });
}

ObjectForSend RoomNews::message(TodoEnum code, const QList<RoomPtr>& rooms, bool isWhole) {
    QList<::Room> bare;
    QList<::Present> presents;
    for (const RoomPtr& room : rooms) {
        bare.append(*room);
        if (!isWhole) bare.last().Presents = {};
        for (const auto& present : room->Presents)
            presents.append(*present);
    }
    return SocketHub::message(code, bare, presents);
}

ObjectForSend RoomNews::success(TodoEnum code, const QList<RoomPtr>& rooms, bool isWhole) {
    ObjectForSend result = message(code, rooms, isWhole);
    result.response = std::make_shared<Response>();
    result.response->id = 200;
    return result;
}

QList<RoomNews::RoomPtr> RoomNews::openRooms(int game) const {
    QList<RoomPtr> open;
    for (const auto& [id, room] : m_rooms.all())
        if (room->GameId == game && !seats::isStarted(*room) && room->IsPrivate != true &&
            room->IsQuickMatch != true)
            open.append(room);
    return open;
}

void RoomNews::answer(const SocketCall& call, int game, const RoomPtr& left,
                      const Rooms::PresentPtr& present) {
    QList<RoomPtr> rooms = openRooms(game);
    RoomPtr first = m_rooms.roomOf(call.user);
    if (first && (first->GameId != game || first->EndGameDateTime))
        first = nullptr; // apps would go back there
    if (left && present && left != first) {
        // Of the room just left the client learns that it is out
        first = std::make_shared<::Room>(*left);
        first->Presents.removeOne(present);
        first->Presents.append(present);
        rooms.removeOne(left);
    }
    if (first) {
        rooms.removeOne(first);
        rooms.prepend(first);
    }
    m_hub.send(call.user, success(call.message.code(), rooms));
}

void RoomNews::tellRoom(const ::Room& room, const ObjectForSend& message) {
    for (const int user : m_rooms.peopleIn(room))
        m_hub.send(user, message);
}

void RoomNews::refuse(int user, TodoEnum code, const QString& why) {
    ObjectForSend message(code);
    message.response = std::make_shared<Response>();
    message.response->id = 400;
    message.response->title = why;
    m_hub.send(user, message);
}

void RoomNews::send() {
    for (const qint64 id : std::exchange(m_changedRooms, {}))
        if (const RoomPtr room = m_rooms.find(id); room && !room->EndGameDateTime)
            tellRoom(*room, message(TodoEnum::UpdateRoom, {room}));

    const DateTime longAgo = m_server.clock.now().addSeconds(-LookMinutes * 60);
    std::erase_if(m_viewers, [&](const auto& viewer) { return viewer.second.since < longAgo; });
    for (const int game : std::exchange(m_changedGames, {})) {
        std::optional<ObjectForSend> list;
        for (const auto& [user, look] : m_viewers) {
            if (look.game != game || m_rooms.roomOf(user) || !m_hub.isOnline(user)) continue;
            if (!list) list = message(TodoEnum::GetGameRoomPeresentUser, openRooms(game));
            m_hub.send(user, *list);
        }
    }
}

} // namespace platform
