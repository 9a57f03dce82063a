#include "platform/Rooms/QuickMatches.h"

#include "platform/Rooms/RoomRequests.h"
#include "platform/Rooms/RoomRules.h"

using namespace Qt::StringLiterals;

namespace platform {

using TodoEnum = SocketHub::TodoEnum;

//! Invites a room's admin to start with bots.
static constexpr auto OfferBots = TodoEnum(184);

QuickMatches::QuickMatches(Server& server, SocketHub& hub, Rooms& rooms, RoomNews& news, Stakes& stakes)
    : m_server(server), m_hub(hub), m_rooms(rooms), m_news(news), m_stakes(stakes) {
    hub.on(TodoEnum::QuickMatchRequest, this, &QuickMatches::request);
    hub.on(TodoEnum::CancelQuickMatchRequest, this, &QuickMatches::cancel);
}

Rooms::RoomPtr QuickMatches::join(int user, int game, int chest) {
    for (const auto& [id, room] : m_rooms.all())
        if (room->IsQuickMatch == true && room->GameId == game && room->ChestId == chest &&
            !seats::isStarted(*room) && seats::firstFree(*room) >= 0) {
            m_rooms.enter(room, user);
            return room;
        }
    ::Room settings = roomrules::usual(game);
    settings.ChestId = chest;
    settings.IsQuickMatch = true;
    return m_rooms.open(settings, user);
}

void QuickMatches::request(const SocketCall& call) {
    const ::Room wanted = roomrules::chosen(call.payload<::Room>());
    if (!m_stakes.canPay(call.user, *wanted.ChestId)) throw Refusal{400, 0, u"Not Enough Coin"_s};
    m_rooms.leave(call.user);
    const Rooms::RoomPtr room = join(call.user, wanted.GameId, *wanted.ChestId);
    if (call.message.objectData.size() > 1)
        seats::of(*room, call.user)->IsLottery = call.payload<::Present>(1).IsLottery;
    m_rooms.sit(room, call.user, seats::firstFree(*room));
    m_rooms.setReady(room, call.user, true);
    m_news.answer(call, room->GameId);
}

void QuickMatches::cancel(const SocketCall& call) {
    const Rooms::RoomPtr room = m_rooms.roomOf(call.user);
    if (room && seats::isPlaying(*room)) throw Refusal{400, 0, u"Game Already Started"_s};
    const Rooms::PresentPtr present = m_rooms.leave(call.user);
    m_news.answer(call, room ? room->GameId : RoomRequests::gameOf(call.message), room, present);
}

void QuickMatches::advance() {
    const double now = m_server.clock.seconds();
    const auto wait = std::chrono::duration<double>(m_server.settings.quickMatchWait).count();
    const auto after = [&](double part) { return now + wait * part; };
    std::erase_if(m_waiting, [&](const auto& waiting) {
        const Rooms::RoomPtr room = m_rooms.find(waiting.first);
        return !room || seats::isStarted(*room);
    });
    for (const auto& [id, room] : m_rooms.all()) {
        if (room->IsQuickMatch != true || seats::isStarted(*room)) continue;
        Waiting& waiting = m_waiting.try_emplace(id, Waiting{after(1), after(0.6)}).first->second;
        const int chair = seats::firstFree(*room);
        if (chair < 0) continue;
        if (now >= waiting.nextBot) {
            m_rooms.seatBot(room, chair);
            waiting.nextBot = after(0.2);
        } else if (now >= waiting.offer && !std::exchange(waiting.isOffered, true)) {
            m_hub.send(*room->AdminUserId, ObjectForSend(OfferBots));
        }
    }
}

} // namespace platform
