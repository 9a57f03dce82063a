#include "platform/Rooms/Rooms.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace platform {

Rooms::Rooms(Server& server, Accounts& accounts) : m_server(server), m_accounts(accounts) {
    server.store.keep(u"rooms"_s, m_state);
}

Rooms::RoomPtr Rooms::find(qint64 id) const {
    const auto found = m_rooms.find(id);
    return found == m_rooms.end() ? nullptr : found->second;
}

Rooms::RoomPtr Rooms::roomOf(int user) const {
    const auto found = m_roomOf.find(user);
    return found == m_roomOf.end() ? nullptr : find(found->second);
}

QList<int> Rooms::peopleIn(const ::Room& room) const {
    QList<int> people;
    for (const auto& present : room.Presents)
        if (seats::isHere(*present) && isPerson(present->UserId)) people.append(present->UserId);
    return people;
}

Rooms::RoomPtr Rooms::open(const ::Room& settings, int creator) {
    leave(creator);
    const auto room = std::make_shared<::Room>(settings);
    room->Id = ++m_state.lastId;
    room->CreatorUserId = creator;
    room->AdminUserId = creator;
    room->CreateRoomDateTime = m_server.clock.now();
    room->Presents = List<PresentPtr>::emptyList();
    m_rooms.emplace(room->Id, room);
    enter(room, creator);
    return room;
}

Rooms::PresentPtr Rooms::enter(const RoomPtr& room, int user) {
    if (const PresentPtr already = seats::of(*room, user)) return already;
    if (!seats::isStarted(*room) && seats::firstFree(*room) < 0) throw Refusal{400, 0, u"Room Is Full"_s};
    const auto profile = std::make_shared<User>(m_accounts.publicView(user));
    if (!seats::isStarted(*room) && room->CreatorUserId != user && profile->UserLevel < room->RoomLevel)
        throw Refusal{400, 0, u"Level Is Too Low"_s};
    leave(user);
    const auto present = std::make_shared<::Present>();
    present->Id = ++m_state.lastId;
    present->RoomId = room->Id;
    present->UserId = user;
    present->ChairNumber = seats::NoChair;
    present->IsSeat = present->IsReady = false;
    present->EnterRoomDateTime = m_server.clock.now();
    present->user = profile;
    room->Presents.append(present);
    m_roomOf[user] = room->Id;
    changed(*room);
    return present;
}

void Rooms::sit(const RoomPtr& room, int user, int chair) {
    const PresentPtr present = seats::of(*room, user);
    if (!present) throw Refusal{400, 0, u"Not In This Room"_s};
    if (seats::isStarted(*room)) throw Refusal{400, 0, u"Game Already Started"_s};
    if (chair < 0 || chair >= seats::count(*room)) throw Refusal{400, 0, u"No Such Seat"_s};
    const PresentPtr taken = seats::on(*room, chair);
    if (taken == present) return;
    if (taken) throw Refusal{400, 0, u"Seat Is Taken"_s};
    present->ChairNumber = quint8(chair);
    present->IsSeat = true;
    present->IsReady = false;
    changed(*room);
}

::Present& Rooms::seatedPlayer(const ::Room& room, int user) const {
    const PresentPtr present = seats::of(room, user);
    if (!present) throw Refusal{400, 0, u"Not In This Room"_s};
    if (seats::isStarted(room)) throw Refusal{400, 0, u"Game Already Started"_s};
    if (!seats::isSeated(*present)) throw Refusal{400, 0, u"Not Seated"_s};
    return *present;
}

void Rooms::stand(const RoomPtr& room, int user) {
    ::Present& present = seatedPlayer(*room, user);
    present.ChairNumber = seats::NoChair;
    present.IsSeat = present.IsReady = false;
    changed(*room);
}

void Rooms::setReady(const RoomPtr& room, int user, bool isReady) {
    seatedPlayer(*room, user).IsReady = isReady;
    changed(*room);
}

//! This bot or, if somebody in the room looks the same, the next one whom nobody there resembles.
static int withOwnFace(int bot, const ::Room& room, Accounts& accounts) {
    for (int step = 0; step < Accounts::BotCount; ++step) {
        const int other = Accounts::FirstBot + (bot - Accounts::FirstBot + step) % Accounts::BotCount;
        const auto looksAlike = [&](const auto& present) {
            return accounts.get(present->UserId).user.Avatar == accounts.get(other).user.Avatar;
        };
        if (std::ranges::none_of(room.Presents, looksAlike)) return other;
    }
    return bot;
}

void Rooms::seatBot(const RoomPtr& room, int chair, int wantedBot) {
    if (seats::isStarted(*room)) throw Refusal{400, 0, u"Game Already Started"_s};
    if (chair < 0 || chair >= seats::count(*room)) throw Refusal{400, 0, u"No Such Seat"_s};
    if (seats::on(*room, chair)) throw Refusal{400, 0, u"Seat Is Taken"_s};
    int bot = wantedBot;
    while (!Accounts::isBot(bot) || seats::of(*room, bot))
        bot = Accounts::FirstBot + m_server.random.bounded(Accounts::BotCount);
    if (bot != wantedBot) bot = withOwnFace(bot, *room, m_accounts);
    const auto present = std::make_shared<::Present>();
    present->Id = ++m_state.lastId;
    present->RoomId = room->Id;
    present->UserId = bot;
    present->ChairNumber = quint8(chair);
    present->IsSeat = present->IsReady = true;
    present->EnterRoomDateTime = m_server.clock.now();
    present->user = std::make_shared<User>(m_accounts.publicView(bot));
    room->Presents.append(present);
    room->IsBot = true;
    changed(*room);
}

void Rooms::removeBot(const RoomPtr& room, int chair) {
    if (seats::isStarted(*room)) throw Refusal{400, 0, u"Game Already Started"_s};
    const PresentPtr present = seats::on(*room, chair);
    if (!present || !Accounts::isBot(present->UserId)) throw Refusal{400, 0, u"No Bot There"_s};
    room->Presents.removeOne(present);
    changed(*room);
}

//! Whether nobody is left for whom the room stays open.
bool Rooms::isDeserted(const ::Room& room) const {
    const auto hasBegun = [](const PresentPtr& present) {
        return seats::isSeated(*present) && isPerson(present->UserId);
    };
    // Regular players go on among themselves, watched or not
    if (seats::isPlaying(room) && std::none_of(room.Presents.begin(), room.Presents.end(), hasBegun))
        return false;
    return std::none_of(room.Presents.begin(), room.Presents.end(), [&](const PresentPtr& present) {
        if (!seats::isHere(*present)) return false;
        // Bots play on for people who watch
        return seats::isStarted(room) ? isPerson(present->UserId) : !Accounts::isBot(present->UserId);
    });
}

Rooms::PresentPtr Rooms::leave(int user) {
    const RoomPtr room = roomOf(user);
    if (!room) return nullptr;
    const PresentPtr present = seats::of(*room, user);
    for (const auto& listener : m_leaving)
        listener(room, *present);
    m_roomOf.erase(user);
    const bool isPlayer = seats::isSeated(*present);
    // Clients compare the times: leaving must be the later one
    present->ExitRoomDateTime =
        std::max(m_server.clock.now(), present->EnterRoomDateTime->addMilliseconds(1));
    if (!seats::isStarted(*room) || !isPlayer) room->Presents.removeOne(present);
    if (room->AdminUserId == user) {
        const auto heir =
            std::find_if(room->Presents.begin(), room->Presents.end(), [](const PresentPtr& other) {
                return seats::isHere(*other) && isPerson(other->UserId);
            });
        if (heir != room->Presents.end()) room->AdminUserId = (*heir)->UserId;
    }
    if (isDeserted(*room))
        close(room);
    else
        changed(*room);
    return present;
}

void Rooms::start(const RoomPtr& room) {
    room->StartGameDateTime = m_server.clock.now();
    room->StarterChairNum = quint8(m_server.random.bounded(seats::count(*room)));
    room->StarterUserId = seats::on(*room, *room->StarterChairNum)->UserId;
    changed(*room);
}

void Rooms::end(const RoomPtr& room) {
    room->EndGameDateTime = m_server.clock.now();
    changed(*room);
}

void Rooms::close(const RoomPtr& room) {
    if (room->CloseRoomDateTime) return;
    room->CloseRoomDateTime = m_server.clock.now();
    for (const PresentPtr& present : std::as_const(room->Presents))
        if (const auto where = m_roomOf.find(present->UserId);
            where != m_roomOf.end() && where->second == room->Id)
            m_roomOf.erase(where);
    m_rooms.erase(room->Id);
    for (const auto& listener : m_closed)
        listener(*room);
    changed(*room);
}

void Rooms::changed(::Room& room) {
    const auto count = [&](auto is) {
        return quint8(std::count_if(room.Presents.begin(), room.Presents.end(),
                                    [&](const PresentPtr& present) { return is(*present); }));
    };
    room.SeatCounter = count(seats::isSeated);
    room.ReadyCounter = count(seats::isReady);
    for (const auto& listener : m_seatsChanged)
        listener(room);
}

} // namespace platform
