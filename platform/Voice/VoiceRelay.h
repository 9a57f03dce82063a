#pragma once

#include "Core/Records/VoiceRoom.h"
#include "platform/Server/OpenSockets.h"
#include "platform/Server/RateLimit.h"
#include "platform/Voice/VoiceTickets.h"

#include <QElapsedTimer>
#include <QObject>
#include <QUrl>

#include <functional>
#include <map>
#include <memory>

class QWebSocket;
class QWebSocketServer;

namespace platform {

//! Passes the sound of an audio room's participants on: from those who may be heard to those who may hear. It
//! never opens the packets. Listens on this machine, at a port of its own, from the first use on.
class VoiceRelay : public QObject {
public:
    VoiceRelay(const VoiceTickets& tickets, OpenSockets& open);
    ~VoiceRelay() override;

    //! Where clients connect; empty when the relay cannot listen.
    QUrl address();

    //! Whether a user with a valid ticket may still enter, and what for now; throws a Refusal if not.
    std::function<VoiceGrants(const VoiceTickets::Ticket& ticket)> admit;
    //! Whether one user wants to hear another. Asked for each packet.
    std::function<bool(int user, int speaker)> hears = [](int, int) { return true; };

    //! The users in an audio room.
    QList<int> usersIn(qint64 room) const;
    void setGrants(qint64 room, int user, VoiceGrants grants);
    //! Shows a user out for good.
    void remove(qint64 room, int user, const QString& reason);

    // What goes wrong, for tests
    //! Connections end without a word; those who come while `refuses` is set too.
    void cut(bool refuses = false);

private:
    struct Member;

    void accept();
    //! For one more who has no ticket yet; the oldest of those gives way.
    bool makeRoom();
    //! Who has sent something; null when he is gone, or has to go for sending too much.
    Member* hear(QWebSocket* socket);
    void receive(Member& member, const QString& text);
    void enter(Member& member, const QString& token);
    void passOn(const Member& from, const QByteArray& sound);
    void tellOthers(const Member& from, int kind);
    void finish(QWebSocket* socket);
    void showOut(Member& member, const QString& reason);
    //! Whether this one has filled it already; else counts one more.
    template <class Who>
    bool isTooMuch(RateLimitBy<Who>& limit, const Who& who) {
        return limit.take(who, double(m_time.elapsed()) / 1000) > 0;
    }
    Member* find(qint64 room, int user);
    static RelayParticipant describe(const Member& member);

    const VoiceTickets& m_tickets;
    OpenSockets& m_open;
    std::unique_ptr<QWebSocketServer> m_server;
    std::map<QWebSocket*, Member> m_members;
    int m_lastNumber = 0;
    qint64 m_arrivals = 0;
    bool m_refuses = false;
    RateLimit m_packets{limits::VoicePackets}, m_tracks{limits::VoiceTracks}; //!< by user
    RateLimitBy<qint64> m_frames{limits::SocketFrames};                       //!< by arrival
    QElapsedTimer m_time;
};

} // namespace platform
