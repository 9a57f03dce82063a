#pragma once

// How to take a message. Write a method that takes the call, and name it with the message's code in the
// constructor of its feature; answer with hub.send():
//
//     hub.on(TodoEnum::CreateRoom, this, &Rooms::create);
//
//     void Rooms::create(const SocketCall& call) {
//         const Room wanted = call.payload<Room>(0);
//         if (!isAllowed(call.user, wanted)) throw Refusal{400, 0, u"..."_s};
//         ...
//         m_hub.send(call.user, SocketHub::message(TodoEnum::UpdateRoom, room, presents));
//     }
//
// `call.user` comes from the connection: never trust an id in a payload for who is asking. A refusal goes
// back as a message of the same code with the refusal in its response.

#include "Core/Records/ObjectForSend.h"
#include "platform/Server/RateLimit.h"
#include "platform/Server/Server.h"

#include <QUrl>

#include <deque>
#include <set>
#include <unordered_map>

namespace platform {

//! A message of a client, as its handler sees it.
struct SocketCall {
    int user;
    const ObjectForSend& message;

    //! The n-th payload; refuses the call when it is missing, no T, or holds more than Limits.h allows.
    template <class T>
    T payload(int n = 0) const {
        if (n < message.objectData.size())
            if (auto value = Serializer::TryDeserialize<T>(message.objectData[n]);
                value && limits::enforce(*value))
                return *std::move(value);
        throw Refusal{400, 0, QStringLiteral("Unreadable payload")};
    }
};

//! One connection of a client, whatever carries it.
class SocketLink {
public:
    virtual ~SocketLink() = default;
    virtual void send(const QString& text) = 0;
    //! Ends the connection, with a reason for the client or, when that is null, without a word.
    virtual void end(const QString& reason) = 0;
    //! Ends it because the user has connected from elsewhere: a client must not come back by itself after
    //! that, or two of them would throw each other out for ever.
    virtual void giveWay() { end(QStringLiteral("Connected from elsewhere")); }
};

//! The real-time side of the platform: who is connected, and messages both ways, each once and in order, over
//! any number of lost connections. A user has one connection; a second one ends the first.
class SocketHub {
public:
    using TodoEnum = ObjectForSend::TodoEnum;
    //! Who has connected, from which device; user 0 for nobody.
    struct Client {
        int user = 0;
        int device = 0;
        std::optional<DateTime> loginEnds; //!< then the connection ends, too
    };
    using Login = std::function<Client(const QByteArray& accessToken)>;

    SocketHub(Server& server, Login login) : m_server(server), m_login(std::move(login)) {}

    template <class T>
    void on(TodoEnum code, T* object, void (T::*method)(const SocketCall&)) {
        m_handlers[code] = [=](const SocketCall& call) { (object->*method)(call); };
    }
    void on(TodoEnum code, std::function<void(const SocketCall&)> handler) {
        m_handlers[code] = std::move(handler);
    }

    //! A message with these records as payloads.
    template <class... Payloads>
    static ObjectForSend message(TodoEnum code, const Payloads&... payloads) {
        ObjectForSend result(code);
        (result.addPayload(Serializer::Serialize(payloads), payloadName<Payloads>()), ...);
        return result;
    }
    //! Sends a message until the user's client has it; kept for some minutes for one who is away. Who lets
    //! too much wait loses it, see onReturn.
    void send(int user, ObjectForSend message);
    bool isOnline(int user) const;
    //! Whether messages are kept for this user, who is online or was until some minutes ago.
    bool isRemembered(int user) const { return m_sessions.contains(user); }
    //! Called with each user who comes (true) or whose connection is lost (false).
    void onPresence(std::function<void(int user, bool isOnline)> listener) {
        m_presenceListeners.push_back(std::move(listener));
    }
    //! Called with a user who is back after he has lost what waited for him.
    void onReturn(std::function<void(int user)> listener) { m_returnListener = std::move(listener); }
    //! Whose connection this is; 0 for one that is not logged in, or no more.
    int userOf(SocketLink* link) const {
        const auto found = m_users.find(link);
        return found == m_users.end() ? 0 : found->second;
    }
    //! Ends the connection of a user, or with 0 all; see SocketLink::end.
    void disconnect(int user, const QString& reason);
    //! Ends the connection that this device has logged in to.
    void disconnectDevice(int device);

    // For what carries the connections. A link must stay until it has left
    //! A client connected to this address, which holds its credentials.
    void enter(SocketLink* link, const QUrl& url);
    void receive(SocketLink* link, const QString& text);
    void leave(SocketLink* link);
    //! Lets time pass: sends again what was not acknowledged.
    void tick(double seconds);

private:
    using Key = std::pair<int, qint64>; //!< request index and send time

    struct Outgoing {
        Key key;
        QString text;
        double writtenAt = -1; //!< below 0: not on this connection

        size_t bytes() const { return sizeof *this + size_t(text.size()) * sizeof(QChar); }
    };
    struct Session {
        SocketLink* link = nullptr;
        Client client; //!< at the link's other end
        int nextIndex = 1;
        std::deque<Outgoing> outbox; //!< not acknowledged, in order
        size_t outboxBytes = 0;
        bool hasLost = false; //!< what waited, since the last connection began
        std::set<Key> received;
        std::deque<Key> receivedOrder;
        double leftAt = 0;
    };

    template <class T>
    static QString payloadName() {
        if constexpr (records::IsRecord<T>)
            return ObjectForSend::typeName<T>();
        else
            return QStringLiteral("List");
    }
    static Key keyOf(const ObjectForSend& message) {
        return {message.requestIndex, message.sendDateTime.ticks()};
    }
    static bool isNew(Session& session, const Key& key);
    void write(Session& session);
    //! Keeps what waits within its bounds.
    void makeRoom(Session& latest);
    void handle(int user, const ObjectForSend& message);
    void tellPresence(int user, bool isOnline);

    Server& m_server;
    const Login m_login;
    std::unordered_map<TodoEnum, std::function<void(const SocketCall&)>> m_handlers;
    std::vector<std::function<void(int, bool)>> m_presenceListeners;
    std::function<void(int)> m_returnListener = [](int) {};
    std::map<int, Session> m_sessions;
    size_t m_outboxBytes = 0;                     //!< of all
    std::unordered_map<SocketLink*, int> m_users; //!< of the links that are logged in
    double m_now = 0;
    double m_lastSignOfLife = 0;
    RateLimit m_requests{m_server.settings.socketRequests}; //!< by user
};

} // namespace platform
