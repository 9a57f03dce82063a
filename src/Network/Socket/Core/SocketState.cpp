/*
 * Keeps one connection state, from which the yes-or-no questions are answered, and announces its
 * changes. Writes end in SetState, which stays silent unless the value really differs.
 */
#include "Network/Socket/Core/SocketState.h"

#include "Logging/VelkLog.h"

namespace Network {

QString nameOf(ConnectionState state) {
    switch (state) {
    case ConnectionState::Disconnected:
        return QStringLiteral("Disconnected");
    case ConnectionState::Connecting:
        return QStringLiteral("Connecting");
    case ConnectionState::Connected:
        return QStringLiteral("Connected");
    case ConnectionState::Authenticating:
        return QStringLiteral("Authenticating");
    case ConnectionState::Authenticated:
        return QStringLiteral("Authenticated");
    case ConnectionState::Reconnecting:
        return QStringLiteral("Reconnecting");
    }
    // Reached only by a value outside the enumeration: 9 gives "9".
    return QString::number(int(state));
}

// Authenticating counts here and in IsConnecting too, so the two aren't opposites.
bool SocketState::IsConnected() const {
    return m_state == ConnectionState::Connected || m_state == ConnectionState::Authenticating ||
           m_state == ConnectionState::Authenticated;
}

bool SocketState::IsConnecting() const {
    return m_state == ConnectionState::Connecting || m_state == ConnectionState::Authenticating ||
           m_state == ConnectionState::Reconnecting;
}

void SocketState::SetState(ConnectionState state) {
    if (state == m_state) return;
    // Stored before the signal goes out, so a slot that asks CurrentState() already gets the new
    // state.
    const ConnectionState before = std::exchange(m_state, state);
    VelkLog::Log(QStringLiteral("[SocketState] %1 -> %2").arg(nameOf(before), nameOf(state)));
    emit OnStateChanged(before, state);
}

// False while Connecting or Reconnecting changes nothing.
void SocketState::SetAuthenticated(bool authenticated) {
    if (authenticated)
        SetState(ConnectionState::Authenticated);
    else if (IsAuthenticated())
        SetState(ConnectionState::Connected);
}

} // namespace Network
