#include "platform/Socket/SocketHub.h"

#include <QUrlQuery>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr double ResendSeconds = 1.5;
static constexpr double SignOfLifeSeconds = 10;

bool SocketHub::isOnline(int user) const {
    const auto session = m_sessions.find(user);
    return session != m_sessions.end() && session->second.link;
}

void SocketHub::enter(SocketLink* link, const QUrl& url) {
    const QString text = QUrlQuery(url).queryItemValue(u"objectForSend"_s, QUrl::FullyDecoded);
    const auto credentials = Serializer::TryDeserialize<ObjectForSend>(text);
    const bool isComplete =
        credentials && credentials->code() == TodoEnum::Authenticate && !credentials->objectData.isEmpty();
    const Client client = isComplete ? m_login(credentials->objectData[0].toUtf8()) : Client();
    if (!client.user) return link->end(u"Not authenticated"_s);

    const int user = client.user;
    Session& session = m_sessions[user];
    if (SocketLink* old = std::exchange(session.link, link)) {
        m_users.erase(old);
        old->giveWay();
    }
    session.client = client;
    m_users[link] = user;
    link->send(ObjectForSend(TodoEnum::Authenticate).ToJson());
    for (Outgoing& waiting : session.outbox)
        waiting.writtenAt = -1;
    write(session);
    tellPresence(user, true);
    if (std::exchange(session.hasLost, false)) m_returnListener(user);
}

void SocketHub::leave(SocketLink* link) {
    const auto found = m_users.find(link);
    if (found == m_users.end()) return;
    const int user = found->second;
    m_users.erase(found);
    Session& session = m_sessions[user];
    session.link = nullptr;
    session.leftAt = m_now;
    tellPresence(user, false);
}

void SocketHub::tellPresence(int user, bool isOnline) {
    for (const auto& listener : m_presenceListeners)
        listener(user, isOnline);
}

void SocketHub::disconnect(int user, const QString& reason) {
    std::vector<SocketLink*> ending; // each may leave within the call
    for (const auto& [link, owner] : m_users)
        if (!user || owner == user) ending.push_back(link);
    for (SocketLink* link : ending)
        link->end(reason);
}

void SocketHub::disconnectDevice(int device) {
    for (const auto& [user, session] : m_sessions)
        if (session.link && session.client.device == device) return disconnect(user, u"Not authenticated"_s);
}

void SocketHub::send(int user, ObjectForSend message) {
    Session& session = m_sessions[user];
    message.requestIndex = session.nextIndex++;
    message.sendDateTime = m_server.clock.now();
    session.outbox.push_back({keyOf(message), message.ToJson()});
    session.outboxBytes += session.outbox.back().bytes();
    m_outboxBytes += session.outbox.back().bytes();
    makeRoom(session);
    write(session);
}

void SocketHub::makeRoom(Session& latest) {
    const auto lose = [this](Session& session) {
        session.outbox.clear();
        m_outboxBytes -= std::exchange(session.outboxBytes, 0);
        session.hasLost = true; // the next tick ends the connection: not within whatever sends this
    };
    if (latest.outboxBytes > limits::SocketOutbox) lose(latest);
    while (m_outboxBytes > limits::SocketOutboxes)
        lose(std::ranges::max_element(m_sessions, {}, [](const auto& entry) {
                 return entry.second.outboxBytes;
             })->second);
}

//! Puts on the way what may go and isn't.
void SocketHub::write(Session& session) {
    size_t bytes = 0;
    for (size_t i = 0; session.link && i < session.outbox.size(); ++i) {
        Outgoing& next = session.outbox[i];
        if (next.key.first - session.outbox.front().key.first >= limits::SocketAhead) return;
        bytes += next.bytes();
        if (i && bytes > limits::SocketAheadBytes) return;
        if (next.writtenAt >= 0) continue;
        next.writtenAt = m_now;
        session.link->send(next.text);
    }
}

bool SocketHub::isNew(Session& session, const Key& key) {
    if (!session.received.insert(key).second) return false;
    session.receivedOrder.push_back(key);
    if (session.receivedOrder.size() > limits::SocketReceivedKeys) {
        session.received.erase(session.receivedOrder.front());
        session.receivedOrder.pop_front();
    }
    return true;
}

void SocketHub::receive(SocketLink* link, const QString& text) {
    const auto owner = m_users.find(link);
    if (owner == m_users.end()) return;
    const auto message = Serializer::TryDeserialize<ObjectForSend>(text);
    if (!message) return link->end(u"Unreadable message"_s);

    const int user = owner->second;
    Session& session = m_sessions[user];
    if (message->isAcknowledgement()) {
        std::erase_if(session.outbox, [&](const Outgoing& sent) {
            if (sent.key != keyOf(*message)) return false;
            session.outboxBytes -= sent.bytes();
            m_outboxBytes -= sent.bytes();
            return true;
        });
        return write(session);
    }
    // After a cut all that an app has repeated comes at once
    const bool isRepeated = session.received.contains(keyOf(*message));
    if (!isRepeated && m_requests.take(user, m_server.clock.seconds())) return link->end({});
    if (message->requestIndex > 0) {
        ObjectForSend acknowledgement(message->todo);
        acknowledgement.requestIndex = message->requestIndex;
        acknowledgement.sendDateTime = message->sendDateTime;
        acknowledgement.receivedDateTime = m_server.clock.now();
        link->send(acknowledgement.ToJson());
        if (!isNew(session, keyOf(*message))) return;
    }
    handle(user, *message);
}

void SocketHub::handle(int user, const ObjectForSend& message) {
    const auto refuse = [&](int status, const QString& why) {
        ObjectForSend answer(message.todo);
        answer.response = std::make_shared<Response>();
        answer.response->id = status;
        answer.response->title = why;
        send(user, answer);
    };
    const auto handler = m_handlers.find(message.code());
    if (handler == m_handlers.end()) return refuse(404, u"Unknown message"_s);
    try {
        handler->second({user, message});
        m_server.store.touch();
    } catch (const Refusal& refusal) {
        refuse(refusal.status, refusal.message);
    }
}

void SocketHub::tick(double seconds) {
    m_now += seconds;
    const bool givesSign = m_now - m_lastSignOfLife >= SignOfLifeSeconds;
    if (givesSign) m_lastSignOfLife = m_now;
    std::erase_if(m_sessions, [&](const auto& entry) {
        const Session& session = entry.second;
        if (session.link || m_now - session.leftAt <= limits::SocketKeptSeconds) return false;
        m_outboxBytes -= session.outboxBytes;
        return true;
    });
    const DateTime date = m_server.clock.now();
    for (auto& [user, session] : m_sessions) {
        // Clients renew their login only when they connect again
        const bool isLoginOver = session.client.loginEnds && *session.client.loginEnds <= date;
        if (session.link && (session.hasLost || isLoginOver)) session.link->end({});
        if (session.link && givesSign) session.link->send(ObjectForSend(TodoEnum::Ping).ToJson());
        for (Outgoing& sent : session.outbox)
            if (sent.writtenAt >= 0 && m_now - sent.writtenAt >= ResendSeconds) sent.writtenAt = -1;
        write(session);
    }
}

} // namespace platform
