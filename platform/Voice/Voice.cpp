#include "platform/Voice/Voice.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace platform {

using TodoEnum = SocketHub::TodoEnum;

Voice::Voice(Server& server, SocketHub& hub)
    : m_hub(hub), m_tickets(server.clock), m_relay(m_tickets, server.webSockets) {
    hub.on(TodoEnum::GetVoiceJoinInfo, this, &Voice::join);
    hub.on(TodoEnum::LeaveVoiceRoom, this, &Voice::leave);
    m_relay.admit = [this](const VoiceTickets::Ticket& ticket) { return admit(ticket); };
}

void Voice::expectSeat(int user, qint64 room) const {
    if (!m_isSeated || !m_isSeated(user, room)) throw Refusal{403, 0, u"Only those who sit here may talk"_s};
}

VoiceGrants Voice::grantsOf(int user, qint64 room) const {
    const auto policy = m_policies.find(room);
    if (policy == m_policies.end()) return {};
    const auto exception = policy->second.exceptions.find(user);
    return exception == policy->second.exceptions.end() ? policy->second.everyone : exception->second;
}

VoiceJoinInfo Voice::ticket(int user, qint64 room) {
    expectSeat(user, room);
    const QUrl address = m_relay.address();
    if (address.isEmpty()) throw Refusal{503, 0, u"Voice is out of order"_s};

    VoiceJoinInfo info;
    info.url = address.toString();
    info.roomName = VoiceTickets::roomName(room);
    info.identity = QString::number(user);
    info.roomId = room;
    const VoiceGrants grants = grantsOf(user, room);
    info.canPublish = grants.canPublish;
    info.canSubscribe = grants.canSubscribe;
    info.token = m_tickets.sign({user, room, grants});
    return info;
}

void Voice::join(const SocketCall& call) {
    const VoiceJoinInfo info = ticket(call.user, call.payload<VoiceRoomRequest>().roomId);
    ObjectForSend answer = SocketHub::message(TodoEnum::GetVoiceJoinInfo, info);
    answer.response = std::make_shared<Response>();
    answer.response->id = 200;
    m_hub.send(call.user, answer);
}

void Voice::leave(const SocketCall& call) {
    m_relay.remove(call.payload<VoiceRoomRequest>().roomId, call.user, u"Left"_s);
}

//! The user may have missed what has changed since the ticket was made, or while the connection was lost.
VoiceGrants Voice::admit(const VoiceTickets::Ticket& ticket) {
    expectSeat(ticket.user, ticket.room);
    const VoiceGrants grants = grantsOf(ticket.user, ticket.room);
    tell(ticket.user, ticket.room, grants);
    return grants;
}

void Voice::tell(int user, qint64 room, VoiceGrants grants) {
    VoicePolicyNotify notice;
    notice.roomId = room;
    const auto policy = m_policies.find(room);
    notice.phase = policy == m_policies.end() ? u""_s : policy->second.phase;
    notice.canPublish = grants.canPublish;
    notice.canSubscribe = grants.canSubscribe;
    m_hub.send(user, SocketHub::message(TodoEnum::VoicePolicyUpdated, notice));
}

void Voice::setPolicy(qint64 room, const QString& phase, VoiceGrants everyone,
                      const std::map<int, VoiceGrants>& exceptions) {
    m_policies[room] = {phase, everyone, exceptions};
    for (const int user : m_relay.usersIn(room)) {
        const VoiceGrants grants = grantsOf(user, room);
        m_relay.setGrants(room, user, grants);
        tell(user, room, grants);
    }
}

void Voice::checkSeats(qint64 room) {
    for (const int user : m_relay.usersIn(room))
        if (!m_isSeated || !m_isSeated(user, room)) m_relay.remove(room, user, u"The seat is gone"_s);
}

void Voice::close(qint64 room) {
    m_policies.erase(room);
    for (const int user : m_relay.usersIn(room))
        m_relay.remove(room, user, u"The room has closed"_s);
}

} // namespace platform
