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
        if (isOnline)
            m_absent.erase(user);
        else
            m_absent[user] = m_server.clock.seconds();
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
    std::erase_if(m_absent, [&](const auto& absent) {
        const auto& [user, since] = absent;
        const Rooms::RoomPtr room = rooms.roomOf(user);
        if (!room) return true;
        const double limit = seats::isPlaying(*room) ? PlayerKeptSeconds : kept;
        if (m_server.clock.seconds() - since < limit) return false;
        rooms.leave(user);
        return true;
    });
}

} // namespace platform
