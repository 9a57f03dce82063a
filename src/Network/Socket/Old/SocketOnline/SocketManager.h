#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/SafeEvent.h"
#include "Host/Scene/SceneComponent.h"
#include "Network/Socket/Core/LockedQueue.h"
#include "Network/Socket/Core/WebSocket.h"
#include "Network/Socket/Old/SocketOnline/SocketConnection.h"
#include "Network/Socket/Reliability/SendBuffer.h"

#include <deque>

//! The older connection to the socket server, with binary frames. Nothing starts it; the app uses
//! Network::SocketService.
class SocketManager : public host::SceneComponent {
    Q_OBJECT

public:
    using Transport = std::unique_ptr<Network::WebSocketTransport>;
    using Handler = SafeEvent<ObjectForSend>::Listener;

    using SceneComponent::SceneComponent;

    void InitilizeSocketManager(const SocketConnection& connection, Transport transport = {});
    //! Sends the message up to `counterDown` times until it is acknowledged.
    void SendRequest(ObjectForSend message, int counterDown = 5, bool importantData = false);
    //! A moment later, sends the credentials as a frame on the open socket and counts as authenticated.
    void HandShake();
    void SocketClose();
    bool IsAuthenticated() const { return m_isAuthenticate; }

    void Subscribe(const Handler& handler) { m_onMessage.Subscribe(handler); }
    void UnSubscribe(const Handler& handler) { m_onMessage.Unsubscribe(handler); }

protected:
    void onFrame() override;
    void onQuit() override { SocketClose(); }
    void onDestroyed() override { SocketClose(); }

private:
    struct ObjectForSendBuffer {
        ObjectForSend objectForSend;
        int counterDown;    //!< sends left
        bool importantData; //!< stays after the last one
        std::optional<double> lastSentAt;
    };

    void TryToConnectImmediate();
    void ExecuteReconnect();
    void connectNow();
    void scheduleReconnect();
    void drop();
    bool isAlive() const;
    void onOpened();
    void onClosed(quint16 code, const QString& reason);
    void onError(const QString& error);
    void ping();
    void checkState();
    void shakeHands();
    void receive(const QString& text);
    void sendDue();
    //! False when the socket is not open.
    bool PostToSocket(const ObjectForSend& message);

    SocketConnection m_connection;
    std::shared_ptr<Network::WebSocket> m_socket;
    int m_generation = 0; //!< of the socket; events of earlier ones are ignored
    Network::LockedQueue<std::function<void()>> m_events; //!< from the socket's thread, for the next frame
    Transport m_transport;
    SafeEvent<ObjectForSend> m_onMessage;

    bool m_keepConnect = false;
    bool m_isAuthenticate = false;
    bool m_reconnecting = false; //!< an attempt is scheduled or under way
    bool m_immediateAttemptFailed = false;
    int m_reconnectDelay = 0; //!< in milliseconds
    std::optional<double> m_reconnectAt, m_handShakeAt;
    double m_nextPingAt = 0, m_nextStateCheckAt = 0;
    int m_sendDataCounter = 1, m_receiveDataCounter = 1;
    std::deque<ObjectForSendBuffer> m_sendBuffer;
    std::deque<Network::WireKey> m_received; //!< of the last messages
};
