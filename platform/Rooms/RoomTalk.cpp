#include "platform/Rooms/RoomTalk.h"

#include "Core/Records/Helper.h"
#include "Core/Records/Message.h"

using namespace Qt::StringLiterals;

namespace platform {

using TodoEnum = SocketHub::TodoEnum;

RoomTalk::RoomTalk(Server& server, SocketHub& hub, Rooms& rooms, Friends& friends,
                   Conversations& conversations, Stickers& stickers)
    : m_server(server), m_hub(hub), m_rooms(rooms), m_friends(friends), m_conversations(conversations),
      m_stickers(stickers) {
    hub.on(TodoEnum::AddMessage, this, &RoomTalk::say);
    hub.on(TodoEnum::GamesSticker, this, &RoomTalk::showSticker);
    conversations.setRoomMembers([this](qint64 id) {
        const Rooms::RoomPtr room = m_rooms.find(id);
        return room ? m_rooms.peopleIn(*room) : QList<int>();
    });
    conversations.setRoomNames([this](qint64 id) {
        const Rooms::RoomPtr room = m_rooms.find(id);
        return room ? u"اتاق "_s + Helper::GetFarsiGameName(room->GameId) : QString();
    });
    conversations.setHasChat([this](qint64 id) {
        const Rooms::RoomPtr room = m_rooms.find(id);
        return room && room->IsChat != false;
    });
    conversations.setMayWrite([this](qint64 id, int user) { return m_mayWrite(id, user); });
    rooms.onClosed([this](const ::Room& room) { m_conversations.forgetRoom(room.Id); });
}

Rooms::RoomPtr RoomTalk::roomOf(int user) const {
    if (const Rooms::RoomPtr room = m_rooms.roomOf(user)) return room;
    throw Refusal{400, 0, u"Not In This Room"_s};
}

void RoomTalk::say(const SocketCall& call) {
    const auto message = call.payload<::Message>();
    const Rooms::RoomPtr room = roomOf(call.user);
    if (message.RoomId.value_or(room->Id) != room->Id) throw Refusal{400, 0, u"Not In This Room"_s};
    // The others learn of it as of any message; the sender shows only what comes back
    m_hub.send(call.user, SocketHub::message(TodoEnum::AddMessage,
                                             m_conversations.sayInRoom(call.user, room->Id, message.Body)));
}

void RoomTalk::letBotSay(const ::Room& room, int bot, const QString& text) {
    if (room.IsChat != false && !m_rooms.peopleIn(room).isEmpty())
        m_conversations.letBotSay(bot, room.Id, text);
}

//! The stickers of the sheet at every table, by their ids from 1 on.
static constexpr const char* TableStickers[] = {"laugh", "cry",   "angry", "love",  "cool", "wow",
                                                "sleep", "think", "clap",  "party", "tea",  "hurry"};

void RoomTalk::showSticker(const SocketCall& call) {
    const auto wanted = call.payload<::StickerAction>();
    const Rooms::RoomPtr room = roomOf(call.user);
    // Tables know a sticker by its name; the id serves where that is missing
    const auto named = std::find_if(std::begin(TableStickers), std::end(TableStickers),
                                    [&](const char* name) { return wanted.Name == QLatin1String(name); });
    const qint64 id = named == std::end(TableStickers) ? wanted.Id : named - std::begin(TableStickers) + 1;
    if (id < 1 || id > qint64(std::size(TableStickers))) throw Refusal{400, 0, u"Unknown Sticker"_s};
    if (!m_mayWrite(room->Id, call.user)) throw Refusal{403, 0, u"Not Now"_s};
    m_stickers.countSend(call.user);
    const auto present = seats::of(*room, call.user);
    const ::StickerAction sticker{.Id = id,
                                  .Name = QString::fromLatin1(TableStickers[id - 1]),
                                  .IdUser = call.user,
                                  .ChairNumber = present->ChairNumber,
                                  .IdPresent = present->Id,
                                  .IdRoom = room->Id,
                                  .ActionDateTime = m_server.clock.now()};
    const ObjectForSend message = SocketHub::message(TodoEnum::GamesSticker, sticker);
    for (const int user : m_rooms.peopleIn(*room))
        if (!m_friends.hasSilenced(user, call.user)) m_hub.send(user, message);
}

} // namespace platform
