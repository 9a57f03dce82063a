#include "platform/Rooms/Regulars.h"

#include "Referees/RefereedGame.h"
#include "platform/Games/Catalogue.h"
#include "platform/Rooms/RoomRules.h"

namespace platform {

static constexpr int OpenRooms = 3, RunningGames = 3; // of each game
static constexpr double RoundSeconds = 1, GuestSeconds = 4, RoomMinutes = 8;

static bool isRegular(int user) { return user >= Accounts::FirstPlayer && user < Accounts::FirstPerson; }

void Regulars::advance() {
    const DateTime now = m_server.clock.now();
    if (!m_server.settings.hasResidents || now < m_nextRound) return;
    m_nextRound = now.addSeconds(RoundSeconds);
    std::erase_if(m_nextGuest, [&](const auto& guest) { return !m_rooms.find(guest.first); });

    std::map<int, int> open, running; // by game
    const auto rooms = m_rooms.all();
    for (const auto& [id, room] : rooms) {
        if (!isRegular(room->CreatorUserId) || room->EndGameDateTime) continue;
        if (seats::isStarted(*room)) {
            ++running[room->GameId];
        } else if (!m_rooms.peopleIn(*room).isEmpty()) {
            join(room);
        } else if ((now - *room->CreateRoomDateTime).totalMinutes() > RoomMinutes * (1 + id % 3)) {
            m_rooms.close(room); // they get tired of waiting
        } else {
            ++open[room->GameId];
        }
    }
    for (const catalogue::GameFacts& game : catalogue::games()) {
        if (!roomrules::isPlayable(game.onlineId)) continue;
        if (open[game.onlineId] < OpenRooms) host(game.onlineId);
        if (referees::RefereedGame::find(game.onlineId) && running[game.onlineId] < RunningGames)
            perform(game.onlineId);
    }
}

int Regulars::idlePlayer() {
    int player = 0;
    do
        player = Accounts::FirstPlayer + m_server.random.bounded(Accounts::PlayerCount);
    while (m_rooms.roomOf(player));
    return player;
}

void Regulars::seat(const Rooms::RoomPtr& room, int player) {
    m_rooms.enter(room, player);
    m_rooms.sit(room, player, seats::firstFree(*room));
    m_rooms.setReady(room, player, true);
}

void Regulars::host(int game) {
    ::Room settings = roomrules::usual(game);
    settings.ChestId = 1 + m_server.random.bounded(3);
    const int host = idlePlayer();
    const Rooms::RoomPtr room = m_rooms.open(settings, host);
    seat(room, host);
    const int others = m_server.random.bounded(seats::count(*room) - 1);
    for (int i = 0; i < others; ++i)
        seat(room, idlePlayer());
}

void Regulars::perform(int game) {
    const int host = idlePlayer();
    const Rooms::RoomPtr room = m_rooms.open(roomrules::usual(game), host);
    seat(room, host);
    while (seats::firstFree(*room) >= 0)
        seat(room, idlePlayer());
}

void Regulars::join(const Rooms::RoomPtr& room) {
    const bool isAwaited =
        std::any_of(room->Presents.begin(), room->Presents.end(), [](const Rooms::PresentPtr& present) {
            return Rooms::isPerson(present->UserId) && seats::isSeated(*present) && seats::isReady(*present);
        });
    if (!isAwaited || seats::firstFree(*room) < 0) {
        m_nextGuest.erase(room->Id);
        return;
    }
    const DateTime now = m_server.clock.now();
    DateTime& next = m_nextGuest.try_emplace(room->Id, now.addSeconds(GuestSeconds)).first->second;
    if (now < next) return;
    next = now.addSeconds(GuestSeconds);
    seat(room, idlePlayer());
}

} // namespace platform
