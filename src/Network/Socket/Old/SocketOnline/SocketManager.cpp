/*
 * Keeps one socket connected, replaces it after growing delays when it fails, and repeats buffered
 * messages until they are acknowledged or their sends run out. InitilizeSocketManager must come
 * first, as it supplies the address, the transport and the first attempt. Socket callbacks queue
 * their work instead of touching the state from the socket's thread; onFrame runs that queue, then
 * the timers, then the due sends. Each socket has a generation number, and queued work of an
 * earlier generation does nothing.
 */
#include "Network/Socket/Old/SocketOnline/SocketManager.h"

#include "Core/App/VelkManager.h"
#include "Host/Frame/DeviceTime.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Auth/AuthHandler.h"
#include "Network/Socket/Core/QtWebSocketTransport.h"
#include "Network/Socket/Core/SocketState.h"
#include "Network/Socket/Core/SocketTime.h"
#include "Network/Socket/Protocol/JsonMessageSerializer.h"
#include "Network/Socket/Protocol/WireLog.h"

using namespace Qt::StringLiterals;
using Network::AuthHandler;
using Network::WebSocket;
using Network::SocketTime::seconds;

// In milliseconds
static constexpr int MinReconnectDelay = 500;
static constexpr int MaxReconnectDelay = 5000;
static constexpr double BackoffMultiplier = 1.5;
// In seconds
static constexpr double PingInterval = 10;
static constexpr double SocketStateCheckInterval = 2;
static constexpr double HandShakeDelay = 0.1;
// Counted for each message from its own last write: with 5 sends and no acknowledgement, the
// writes fall at about 0, 100, 200, 300 and 400 seconds.
static constexpr double TimeBetweenSend = 100;

static constexpr size_t MaxReceived = 100;

//! A message for the log, by its index and code. What it carries may be a token, cards or private words.
static QString named(const ObjectForSend& message) {
    return u"%1_%2"_s.arg(message.requestIndex).arg(Network::nameOf(message.code()));
}

//! The access token; nothing, and a warning, while there is none.
static std::optional<QString> accessToken() {
    const VelkManager* root = VelkManager::Instance();
    if (root && root->userData && root->userData->token) return root->userData->token->AccessToken;
    VelkLog::Warning(u"User not authenticated!"_s);
    return {};
}

// Closing first raises the generation, so events still queued from an earlier socket are ignored,
// and it resets m_transport, so the new transport must be set afterwards. Messages still buffered
// from before are discarded.
void SocketManager::InitilizeSocketManager(const SocketConnection& connection, Transport transport) {
    SocketClose();
    m_connection = connection;
    m_transport = transport ? std::move(transport) : std::make_unique<Network::QtWebSocketTransport>();
    m_keepConnect = true;
    m_immediateAttemptFailed = false;
    m_reconnectDelay = MinReconnectDelay;
    m_nextPingAt = seconds() + PingInterval;
    m_nextStateCheckAt = seconds() + SocketStateCheckInterval;
    m_sendBuffer.clear();
    m_received.clear();
    TryToConnectImmediate();
}

// The socket is closed before its transport is destroyed. Buffered messages stay until the next
// InitilizeSocketManager, but with m_keepConnect false no frame sends them.
void SocketManager::SocketClose() {
    if (std::exchange(m_keepConnect, false)) VelkLog::Log(u"Send loop terminated gracefully"_s);
    m_reconnecting = false;
    m_reconnectAt.reset();
    m_handShakeAt.reset();
    drop();
    m_transport.reset();
    VelkLog::Log(u"SocketManager closed completely"_s);
}

// Connecting

bool SocketManager::isAlive() const { return m_socket && m_socket->state() == WebSocket::State::Open; }

// The generation goes up before close, so anything the old socket still reports, even while
// closing, no longer matches and is skipped.
void SocketManager::drop() {
    ++m_generation;
    m_isAuthenticate = false;
    if (const auto old = std::exchange(m_socket, nullptr)) old->close();
}

// Allows one attempt without delay after a start or a successful opening. The flag is set before
// the result is known and cleared in onOpened, so a second call before that goes to the delayed
// path.
void SocketManager::TryToConnectImmediate() {
    if (m_reconnecting) return VelkLog::Info(u"Already reconnecting, skipping immediate connect"_s);
    if (!m_keepConnect) return VelkLog::Info(u"keepConnect is false, skipping immediate connect"_s);
    if (isAlive()) return VelkLog::Info(u"Socket is already alive, skipping connect"_s);
    if (std::exchange(m_immediateAttemptFailed, true)) {
        VelkLog::Log(u"Immediate attempt already failed, switching to scheduled reconnect"_s);
        return scheduleReconnect();
    }
    VelkLog::Log(u"Attempting to connect immediately..."_s);
    connectNow();
}

void SocketManager::scheduleReconnect() {
    if (m_reconnecting) return VelkLog::Info(u"Already reconnecting, skipping scheduled reconnect"_s);
    if (!m_keepConnect) return VelkLog::Info(u"keepConnect is false, skipping reconnect"_s);
    if (isAlive()) return VelkLog::Info(u"Socket is already alive, skipping reconnect"_s);
    m_reconnecting = true;
    VelkLog::Log(u"Scheduling reconnect in %1 ms..."_s.arg(m_reconnectDelay));
    m_reconnectAt = seconds() + m_reconnectDelay / 1000.0;
    // The delay just used grows by half for the next time, cut to whole milliseconds: 500, 750,
    // 1125, 1687, 2530, 3795, then 5000 from there on.
    m_reconnectDelay = std::min(MaxReconnectDelay, int(m_reconnectDelay * BackoffMultiplier));
    VelkLog::Log(u"Next reconnect delay will be: %1 ms"_s.arg(m_reconnectDelay));
}

// m_reconnecting is cleared before connecting because connectNow may return early for want of a
// token; left set, it would make scheduleReconnect refuse every later try from checkState.
void SocketManager::ExecuteReconnect() {
    m_reconnectAt.reset();
    m_reconnecting = false;
    if (isAlive()) return VelkLog::Log(u"Socket became alive, aborting reconnect"_s);
    VelkLog::Log(u"Executing scheduled reconnect..."_s);
    connectNow();
}

void SocketManager::connectNow() {
    // Without a token a dead socket stays, so that the state check tries again
    const auto token = accessToken();
    if (!token) return;
    if (m_socket) VelkLog::Log(u"Disposing dead socket, creating new instance"_s);
    // This must precede the capture of m_generation below, or the new socket's events would carry
    // the old number and be ignored.
    drop();
    m_reconnecting = true;
    Network::SocketState state;
    AuthHandler credentials(state);
    credentials.SetCredentials(*token, {}, 0);

    // Wraps a callback's work for the next frame. The generation is compared when the work runs,
    // not when it is queued, since the socket may be replaced in between.
    const auto inFrame = [this, generation = m_generation](std::function<void()> work) {
        m_events.push([this, generation, work = std::move(work)] {
            if (generation == m_generation) work();
        });
    };
    VelkLog::Log(u"Socket connection starting"_s);
    m_socket = m_transport->create(
        credentials.BuildCurrentAuthUrl(m_connection.Url()),
        {.opened = [=, this] { inFrame([this] { onOpened(); }); },
         .failed = [=, this](const QString& error) { inFrame([=, this] { onError(error); }); },
         .closed = [=, this](quint16 code,
                             const QString& why) { inFrame([=, this] { onClosed(code, why); }); },
         .received =
             [=, this](const QString& text, bool) {
                 inFrame([this, text] { receive(text); });
                 return true;
             }});
    VelkLog::Log(u"Connecting async..."_s);
    m_socket->open();
}

void SocketManager::onOpened() {
    m_reconnecting = m_immediateAttemptFailed = false;
    m_reconnectAt.reset();
    m_reconnectDelay = MinReconnectDelay;
    VelkLog::Log(u"Reconnect delay reset to minimum"_s);
    VelkLog::Log(u"Socket opened successfully"_s);
}

// After a working connection is lost, m_immediateAttemptFailed is false and the first retry is
// immediate; if that attempt fails too, the delays begin.
void SocketManager::onClosed(quint16 code, const QString& reason) {
    m_isAuthenticate = false;
    VelkLog::Log(u"Socket closed - Code: %1, Reason: %2"_s.arg(code).arg(reason));
    // The end that follows an error is the same failure: its attempt stands, and the delay grows once
    m_reconnecting = m_reconnectAt.has_value();
    if (m_immediateAttemptFailed) {
        VelkLog::Log(u"Immediate already failed, scheduling reconnect with delay..."_s);
        scheduleReconnect();
    } else {
        VelkLog::Log(u"Connection lost, trying immediate reconnect..."_s);
        TryToConnectImmediate();
    }
}

// An error goes straight to the delayed path. If the attempt under way failed, m_reconnectAt is
// empty, so m_reconnecting becomes false and scheduleReconnect can proceed.
void SocketManager::onError(const QString& error) {
    m_isAuthenticate = false;
    m_reconnecting = m_reconnectAt.has_value();
    VelkLog::Error(u"Socket error: "_s + error);
    VelkLog::Log(u"Socket error occurred, scheduling reconnect with delay..."_s);
    scheduleReconnect();
}

// Queued events run first, so the timers below see the state those events leave. Messages are sent
// last, after a reconnect or a state check may have changed the socket.
void SocketManager::onFrame() {
    while (const auto event = m_events.take())
        (*event)();
    const double now = seconds();
    if (m_handShakeAt && now >= *m_handShakeAt) shakeHands();
    if (!m_keepConnect) return;
    if (m_reconnectAt && now >= *m_reconnectAt) ExecuteReconnect();
    if (now >= m_nextPingAt) ping();
    if (now >= m_nextStateCheckAt) checkState();
    if (isAlive()) sendDue();
}

void SocketManager::ping() {
    m_nextPingAt = seconds() + PingInterval;
    if (!isAlive()) return;
    VelkLog::Log(u"Trying to ping..."_s);
    // The answer is queued like the other socket events, and a late one for a replaced socket is
    // ignored.
    m_socket->ping(std::chrono::seconds(2), [this, generation = m_generation](bool alive) {
        if (alive) return;
        m_events.push([this, generation] {
            if (generation != m_generation) return;
            VelkLog::Error(u"Ping failed, scheduling reconnect"_s);
            // A socket that misses its ping can still report itself open, and scheduleReconnect
            // would then return without doing anything; dropping it first avoids that.
            drop();
            scheduleReconnect();
        });
    });
}

// Catches a dead socket for which no attempt is pending, such as one kept because the token was
// missing. While an attempt is scheduled or under way, scheduleReconnect ignores the call.
void SocketManager::checkState() {
    m_nextStateCheckAt = seconds() + SocketStateCheckInterval;
    if (!m_socket || isAlive()) return;
    VelkLog::Log(u"Socket state check: not alive, scheduling reconnect"_s);
    scheduleReconnect();
}

void SocketManager::HandShake() { m_handShakeAt = seconds() + HandShakeDelay; }

// The appointed time is used up even when the token is missing or the socket is closed, so another
// try needs a new HandShake call. The flag is set once the frame is handed over, without waiting
// for an answer.
void SocketManager::shakeHands() {
    m_handShakeAt.reset();
    const auto token = accessToken();
    if (!token || !PostToSocket(AuthHandler::BuildEnvelope(*token))) return;
    VelkLog::Log(u"User is authenticated."_s);
    m_isAuthenticate = true;
}

// Messages

void SocketManager::SendRequest(ObjectForSend message, int counterDown, bool importantData) {
    message.requestIndex = m_sendDataCounter++;
    message.sendDateTime = host::deviceNow();
    m_sendBuffer.push_back({message.Snapshot(), counterDown, importantData, {}});
    VelkLog::Success(u"AddToSendBuffer=> "_s + named(message));
}

void SocketManager::sendDue() {
    const double now = seconds();
    for (ObjectForSendBuffer& item : m_sendBuffer) {
        if (item.counterDown <= 0 || (item.lastSentAt && now - *item.lastSentAt < TimeBetweenSend)) continue;
        // A failed post means the socket is no longer open, so the rest waits, and this message
        // keeps its count.
        if (!PostToSocket(item.objectForSend)) break;
        --item.counterDown;
        item.lastSentAt = now;
        VelkLog::Success(u"PostToSocket=> "_s + named(item.objectForSend));
    }
    // A message whose sends are used up goes at once, without waiting for its acknowledgement. An
    // important one stays but is not written again.
    std::erase_if(m_sendBuffer,
                  [](const auto& item) { return item.counterDown <= 0 && !item.importantData; });
}

bool SocketManager::PostToSocket(const ObjectForSend& message) {
    if (!isAlive()) {
        VelkLog::Warning(u"PostToSocket called but socket is not open"_s);
        return false;
    }
    // The text is made here, before the work is posted, and the captured pointer keeps the socket
    // alive until the work has run. True means handed over, not delivered.
    m_transport->post([socket = m_socket, text = Serializer::Serialize(message)] {
        socket->send(text, WebSocket::FrameType::Binary);
    });
    return true;
}

void SocketManager::receive(const QString& text) {
    VelkLog::Success(u"ReciveDataOnMessage"_s);
    const auto message = Network::JsonMessageSerializer::Deserialize(text);
    if (!message) return;
    const Network::WireKey key(*message);
    // An acknowledgement ends here and is not itself acknowledged. One for a message already
    // removed from the buffer changes nothing.
    if (message->isAcknowledgement()) {
        const auto acked = std::find_if(m_sendBuffer.begin(), m_sendBuffer.end(), [&](const auto& item) {
            return Network::WireKey(item.objectForSend) == key;
        });
        if (acked != m_sendBuffer.end()) m_sendBuffer.erase(acked);
        return VelkLog::Log(u"ReceiveAck=> "_s + named(*message));
    }
    ObjectForSend acknowledgement(0);
    acknowledgement.sendDateTime = message->sendDateTime;
    acknowledgement.receivedDateTime = host::deviceNow();
    acknowledgement.requestIndex = message->requestIndex;
    // Acknowledged before the duplicate check, because a repeat may mean that the earlier
    // acknowledgement was lost.
    if (PostToSocket(acknowledgement)) VelkLog::Log(u"SendAck=> "_s + named(*message));

    if (std::find(m_received.begin(), m_received.end(), key) != m_received.end())
        return VelkLog::Warning(u"<color=black>ReceiveDuplicate=> %1</color>"_s.arg(named(*message)));
    VelkLog::Success(u"ReceiveNewData=> %1_%2"_s.arg(++m_receiveDataCounter).arg(named(*message)));
    if (AuthHandler::IsAuthResponse(*message)) {
        VelkLog::Success(u"User is authenticated."_s);
        m_isAuthenticate = true;
        return;
    }
    // Remembers the last 100 keys; the 101st pushes out the oldest, whose message would then count
    // as new again.
    m_received.push_back(key);
    if (m_received.size() > MaxReceived) m_received.pop_front();
    m_onMessage.Invoke(*message);
}
