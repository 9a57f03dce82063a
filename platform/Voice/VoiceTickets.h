#pragma once

#include "platform/Server/ServerClock.h"

namespace platform {

//! What a participant of an audio room may do.
struct VoiceGrants {
    bool canPublish = true;
    bool canSubscribe = true;
};

//! Makes and checks the tokens that admit to audio rooms: JSON web tokens, signed with a key that lives as
//! long as this.
class VoiceTickets {
public:
    struct Ticket {
        int user = 0;
        qint64 room = 0;
        VoiceGrants grants;
    };

    explicit VoiceTickets(const ServerClock& clock);

    QString sign(const Ticket& ticket) const;
    //! Throws a Refusal for a token that isn't ours, has been changed or has run out.
    Ticket check(const QString& token) const;

    static QString roomName(qint64 room) { return QStringLiteral("room-%1").arg(room); }
    //! Long enough to come back after a lost connection in a long match.
    static constexpr auto Life = TimeSpan(2 * TimeSpan::TicksPerHour);

private:
    QByteArray signature(const QByteArray& content) const;

    const ServerClock& m_clock;
    const QByteArray m_key;
};

} // namespace platform
