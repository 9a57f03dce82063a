#include "platform/Rooms/Regulars.h"

#include "Referees/RefereedGame.h"
#include "platform/Games/Catalogue.h"
#include "platform/Rooms/RoomRules.h"

namespace platform {

static constexpr int OpenRooms = 3, RunningGames = 3; // of each game
static constexpr double RoundSeconds = 1, GuestSeconds = 4, RoomMinutes = 8;

static bool isRegular(int user) { return user >= Accounts::FirstPlayer && user < Accounts::FirstPerson; }

void Regulars::advance() {
    const double seconds = m_server.clock.seconds();
    if (!m_server.settings.hasResidents || seconds < m_nextRound) return;
    m_nextRound = seconds + RoundSeconds;
    const DateTime now = m_server.clock.now();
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
    for (const GameFacts& game : catalogue::games()) {
        if (!roomrules::isPlayable(game.onlineId)) continue;
        if (open[game.onlineId] < OpenRooms) host(game.onlineId);
        if (referees::RefereedGame::find(game.onlineId) && running[game.onlineId] < RunningGames)
            perform(game.onlineId);
    }
}

QList<int> Regulars::idlePlayers(int count) {
    QList<int> idle;
    for (int player = Accounts::FirstPlayer; player < Accounts::FirstPlayer + Accounts::PlayerCount; ++player)
        if (!m_rooms.roomOf(player)) idle.append(player);
    if (idle.size() < count) return {};
    for (int i = 0; i < count; ++i)
        idle.swapItemsAt(i, m_server.random.bounded(i, int(idle.size())));
    return idle.first(count);
}

void Regulars::seat(const Rooms::RoomPtr& room, int player) {
    m_rooms.enter(room, player);
    m_rooms.sit(room, player, seats::firstFree(*room));
    m_rooms.setReady(room, player, true);
}

void Regulars::host(int game) {
    ::Room settings = roomrules::usual(game);
    settings.ChestId = 1 + m_server.random.bounded(3);
    gather(settings, 1 + m_server.random.bounded(seats::count(settings) - 1));
}

void Regulars::perform(int game) {
    const ::Room settings = roomrules::usual(game);
    gather(settings, seats::count(settings));
}

void Regulars::gather(const ::Room& settings, int count) {
    const QList<int> players = idlePlayers(count);
    if (players.isEmpty()) return;
    const Rooms::RoomPtr room = m_rooms.open(settings, players.first());
    for (const int player : players)
        seat(room, player);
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
    const double now = m_server.clock.seconds(), later = now + GuestSeconds;
    double& next = m_nextGuest.try_emplace(room->Id, later).first->second;
    if (now < next) return;
    next = later;
    for (const int player : idlePlayers(1))
        seat(room, player);
}

} // namespace platform
