#include "platform/Rooms/Hall.h"

#include <QDebug>

namespace platform {

static constexpr int StepMs = 200;
//! In a game the referee plays on for who is away, until they are given up.
static constexpr double PlayerKeptSeconds = 300;

Hall::Hall(Server& server, SocketHub& hub, Accounts& accounts, Wallet& wallet, Games& games,
           Lotteries& lotteries, Friends& friends, Conversations& conversations, Stickers& stickers)
    : m_server(server), rooms(server, accounts), stakes(server, wallet, games, lotteries),
      news(server, hub, rooms), requests(server, hub, rooms, news, stakes),
      quickMatches(server, hub, rooms, news, stakes),
      talk(server, hub, rooms, friends, conversations, stickers),
      matches(server, hub, rooms, news, stakes, talk), regulars(server, rooms) {
    hub.onPresence([this](int user, bool isOnline) {
        Absence& absence = m_absences[user];
        const double now = m_server.clock.seconds();
        if (absence.since) absence.before += now - *absence.since;
        absence.since = isOnline ? std::nullopt : std::optional(now);
    });
    QObject::connect(&m_timer, &QTimer::timeout, &m_timer, [this] {
        try {
            advance();
        } catch (const Refusal& refusal) {
            // One room's fault must not end everybody's games
            qCritical() << "Time stopped in the rooms:" << refusal.message;
        }
    });
    m_timer.start(StepMs);
}

void Hall::advance() {
    takeOutAbsent();
    regulars.advance();
    quickMatches.advance();
    matches.advance();
    news.send();
}

bool Hall::isPlaying(int user) const {
    const Rooms::RoomPtr room = rooms.roomOf(user);
    return room && seats::isPlaying(*room) && seats::isSeated(*seats::of(*room, user));
}

void Hall::takeOutAbsent() {
    const double kept = std::chrono::duration<double>(m_server.settings.seatKept).count();
    std::erase_if(m_absences, [&](const auto& entry) {
        const auto& [user, absence] = entry;
        const Rooms::RoomPtr room = rooms.roomOf(user);
        if (!room) return true;
        // While a match waits for nothing else, who comes and goes must not hold it up for ever
        const bool isAwaited = !seats::isStarted(*room) && seats::areAllReady(*room);
        if (!absence.since) return !isAwaited;
        const double limit = seats::isPlaying(*room) ? PlayerKeptSeconds : kept;
        if (absence.before + m_server.clock.seconds() - *absence.since < limit) return false;
        rooms.leave(user);
        return true;
    });
}

} // namespace platform
