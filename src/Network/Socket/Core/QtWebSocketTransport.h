#pragma once

#include "Network/Socket/Core/WebSocket.h"

#include <QThread>

namespace Network {

class QtWebSocket;

//! Sockets of Qt, on a thread of their own. TLS is version 1.2 with a valid certificate, always. Without TLS
//! it connects to this machine and to private networks only, because the address carries the access token.
class QtWebSocketTransport final : public WebSocketTransport {
public:
    //! Larger frames end the connection.
    static constexpr quint64 MaxFrameBytes = 8 << 20;

    QtWebSocketTransport();
    ~QtWebSocketTransport() override;

    std::shared_ptr<WebSocket> create(const QString& url, WebSocketEvents events) override;
    void post(std::function<void()> work) override;

private:
    QThread m_thread;
    std::unique_ptr<QObject> m_context; //!< lives on the thread
    std::vector<std::weak_ptr<QtWebSocket>> m_sockets;
};

} // namespace Network
