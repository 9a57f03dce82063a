#pragma once

#include <QObject>

namespace Network {

enum class ConnectionState : int {
    Disconnected = 0,
    Connecting = 1,
    Connected = 2,
    Authenticating = 3,
    Authenticated = 4,
    Reconnecting = 5,
};

//! The name as it stands in the enumeration.
QString nameOf(ConnectionState state);

//! How the connection stands. Written by the socket service and its connection manager only.
class SocketState : public QObject {
    Q_OBJECT

public:
    ConnectionState CurrentState() const { return m_state; }
    bool IsConnected() const;
    bool IsConnecting() const;
    bool IsReconnecting() const { return m_state == ConnectionState::Reconnecting; }
    bool IsAuthenticated() const { return m_state == ConnectionState::Authenticated; }

    void SetState(ConnectionState state);
    //! True makes the state Authenticated; false takes only that state back, to Connected.
    void SetAuthenticated(bool authenticated);
    void Reset() { SetState(ConnectionState::Disconnected); }

signals:
    void OnStateChanged(Network::ConnectionState before, Network::ConnectionState now);

private:
    ConnectionState m_state = ConnectionState::Disconnected;
};

} // namespace Network
