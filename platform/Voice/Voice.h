#pragma once

#include "platform/Socket/SocketHub.h"
#include "platform/Voice/VoiceRelay.h"

namespace platform {

//! Who may talk with whom: gives tickets to the audio rooms of game rooms, to those who sit there, and tells
//! them what they may do.
class Voice {
public:
    using SeatCheck = std::function<bool(int user, qint64 room)>;

    Voice(Server& server, SocketHub& hub);

    //! How to find out who sits where. Until it is set nobody does.
    void setSeatCheck(SeatCheck isSeated) { m_isSeated = std::move(isSeated); }
    //! Shows out who has lost a seat in this room.
    void checkSeats(qint64 room);
    //! The game room is gone.
    void close(qint64 room);

    //! What lets a user into the audio room of a game room. Throws a Refusal for one who doesn't sit there.
    VoiceJoinInfo ticket(int user, qint64 room);

    //! What everyone in a room may do from now on, but for some users. Its participants are told.
    void setPolicy(qint64 room, const QString& phase, VoiceGrants everyone,
                   const std::map<int, VoiceGrants>& exceptions = {});

    VoiceRelay& relay() { return m_relay; }

private:
    struct Policy {
        QString phase;
        VoiceGrants everyone;
        std::map<int, VoiceGrants> exceptions;
    };

    void join(const SocketCall& call);
    void leave(const SocketCall& call);
    VoiceGrants admit(const VoiceTickets::Ticket& ticket);
    void expectSeat(int user, qint64 room) const;
    VoiceGrants grantsOf(int user, qint64 room) const;
    void tell(int user, qint64 room, VoiceGrants grants);

    SocketHub& m_hub;
    VoiceTickets m_tickets;
    VoiceRelay m_relay;
    SeatCheck m_isSeated;
    std::map<qint64, Policy> m_policies; //!< of the rooms that have one of their own
};

} // namespace platform
