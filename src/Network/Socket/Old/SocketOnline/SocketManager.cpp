#include "Network/Socket/Old/SocketOnline/SocketManager.h"

#include "Core/App/VelkManager.h"
#include "Host/Frame/DeviceTime.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Auth/AuthHandler.h"
#include "Network/Socket/Core/QtWebSocketTransport.h"
#include "Network/Socket/Core/SocketState.h"
#include "Network/Socket/Core/SocketTime.h"
#include "Network/Socket/Protocol/JsonMessageSerializer.h"

using Network::WebSocket;
using Network::SocketTime::seconds;

// All in seconds
static constexpr double MinReconnectDelay = 0.5;
static constexpr double MaxReconnectDelay = 5;
static constexpr double BackoffMultiplier = 1.5;
static constexpr double PingInterval = 10;
static constexpr double TimeBetweenSend = 100;
static constexpr size_t MaxReceived = 100;

void SocketManager::InitilizeSocketManager(const SocketConnection& connection, Transport transport) {
    SocketClose();
    m_connection = connection;
    m_transport = transport ? std::move(transport) : std::make_unique<Network::QtWebSocketTransport>();
    m_keepConnect = true;
    m_immediateAttemptFailed = false;
    m_reconnectDelay = MinReconnectDelay;
    m_nextPingAt = seconds() + PingInterval;
    m_sendBuffer.clear();
    m_received.clear();
    connectNow();
}

void SocketManager::SocketClose() {
    m_keepConnect = false;
    m_reconnectAt.reset();
    drop();
    m_transport.reset();
    VelkLog::Log(QStringLiteral("SocketManager closed completely"));
}

bool SocketManager::isAlive() const { return m_socket && m_socket->state() == WebSocket::State::Open; }

void SocketManager::drop() {
    ++m_generation;
    m_isAuthenticate = false;
    if (const auto old = std::exchange(m_socket, nullptr)) old->close();
}

void SocketManager::connectNow() {
    if (!m_keepConnect || isAlive()) return;
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData || !root->userData->token) {
        VelkLog::Warning(QStringLiteral("User not authenticated!"));
        return;
    }
    drop();
    Network::SocketState state;
    Network::AuthHandler credentials(state);
    credentials.SetCredentials(root->userData->token->AccessToken, {}, 0);

    const auto inFrame = [this, generation = m_generation](std::function<void()> work) {
        m_events.push([this, generation, work = std::move(work)] {
            if (generation == m_generation) work();
        });
    };
    VelkLog::Log(QStringLiteral("Socket connection starting"));
    m_socket = m_transport->create(
        credentials.BuildCurrentAuthUrl(m_connection.Url()),
        {.opened = [=, this] { inFrame([this] { onOpened(); }); },
         .failed = [=, this](const QString&) { inFrame([this] { onEnded(true); }); },
         .closed = [=, this](quint16, const QString&) { inFrame([this] { onEnded(false); }); },
         .received =
             [=, this](const QString& text, bool) {
                 inFrame([this, text] { receive(text); });
                 return true;
             }});
    m_socket->open();
}

void SocketManager::scheduleReconnect() {
    if (m_reconnectAt || !m_keepConnect || isAlive()) return;
    m_reconnectAt = seconds() + m_reconnectDelay;
    m_reconnectDelay = std::min(MaxReconnectDelay, m_reconnectDelay * BackoffMultiplier);
}

void SocketManager::onOpened() {
    VelkLog::Log(QStringLiteral("Socket opened successfully"));
    m_immediateAttemptFailed = false;
    m_reconnectAt.reset();
    m_reconnectDelay = MinReconnectDelay;
}

void SocketManager::onEnded(bool isError) {
    m_isAuthenticate = false;
    if (isError || std::exchange(m_immediateAttemptFailed, true))
        scheduleReconnect();
    else if (!m_reconnectAt)
        connectNow();
}

void SocketManager::onFrame() {
    while (const auto event = m_events.take())
        (*event)();
    if (!m_keepConnect) return;
    const double now = seconds();
    if (m_reconnectAt && now >= *m_reconnectAt) {
        m_reconnectAt.reset();
        connectNow();
    }
    if (now >= m_nextPingAt) {
        m_nextPingAt = now + PingInterval;
        if (isAlive())
            m_socket->ping(std::chrono::seconds(2), [this, generation = m_generation](bool alive) {
                if (!alive)
                    m_events.push([this, generation] {
                        if (generation != m_generation) return;
                        VelkLog::Error(QStringLiteral("Ping failed, scheduling reconnect"));
                        drop();
                        scheduleReconnect();
                    });
            });
    }
    if (isAlive()) sendDue();
}

void SocketManager::SendRequest(ObjectForSend message, int counterDown, bool importantData) {
    message.requestIndex = m_sendDataCounter++;
    message.sendDateTime = host::deviceNow();
    m_sendBuffer.push_back({message.Snapshot(), counterDown, importantData, {}});
}

void SocketManager::sendDue() {
    const double now = seconds();
    for (ObjectForSendBuffer& item : m_sendBuffer) {
        if (item.counterDown <= 0 || (item.lastSentAt && now - *item.lastSentAt < TimeBetweenSend)) continue;
        --item.counterDown;
        item.lastSentAt = now;
        post(item.objectForSend);
    }
    std::erase_if(m_sendBuffer,
                  [](const auto& item) { return item.counterDown <= 0 && !item.importantData; });
}

void SocketManager::post(const ObjectForSend& message) {
    m_transport->post([socket = m_socket, text = Serializer::Serialize(message)] {
        socket->send(text, WebSocket::FrameType::Binary);
    });
}

void SocketManager::receive(const QString& text) {
    const auto message = Network::JsonMessageSerializer::Deserialize(text);
    if (!message) return;
    const Network::WireKey key(*message);
    if (message->isAcknowledgement()) {
        const auto acked = std::find_if(m_sendBuffer.begin(), m_sendBuffer.end(), [&](const auto& item) {
            return Network::WireKey(item.objectForSend) == key;
        });
        if (acked != m_sendBuffer.end()) m_sendBuffer.erase(acked);
        return;
    }
    ObjectForSend acknowledgement(0);
    acknowledgement.sendDateTime = message->sendDateTime;
    acknowledgement.receivedDateTime = host::deviceNow();
    acknowledgement.requestIndex = message->requestIndex;
    post(acknowledgement);

    if (Network::AuthHandler::IsAuthResponse(*message)) {
        m_isAuthenticate = true;
        return;
    }
    if (std::find(m_received.begin(), m_received.end(), key) != m_received.end()) return;
    m_received.push_back(key);
    if (m_received.size() > MaxReceived) m_received.pop_front();
    m_onMessage.Invoke(*message);
}
