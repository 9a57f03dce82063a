#pragma once

#include "platform/Server/HttpServer.h"
#include "platform/Socket/SocketFaults.h"
#include "platform/Socket/SocketHub.h"

#include <QPointer>
#include <QTcpSocket>
#include <QTimer>
#include <QWebSocketServer>

#include <set>

namespace platform {

class WebSocketLink;

//! Takes the WebSocket connections that arrive at the HTTP server's port, under /Echo, and lets the faults
//! have their way with them.
//!
//! With Settings::hasAdmin, POST /admin/socket/faults with a SocketFaults puts those in force, in place of
//! earlier ones; POST /admin/socket/end with a SocketEnd ends connections.
class SocketServer : public QObject {
public:
    //! Who plays (`isPlaying`) is the last to make room for others.
    SocketServer(HttpServer& http, Server& server, SocketHub& hub, std::function<bool(int user)> isPlaying);
    ~SocketServer() override;

    const SocketFaults& faults() const { return m_faults; }
    void setFaults(const SocketFaults& faults);

private:
    //! Ends the connection from which nothing has come for the longest time, if there is one. Those who are
    //! in the middle of a match stay as long as there are others.
    bool makeRoom();
    void accept();
    void postFaults(const Call& call, const SocketFaults& faults);
    void postEnd(const Call& call, const SocketEnd& end);

    OpenSockets& m_open;
    SocketHub& m_hub;
    const std::function<bool(int user)> m_isPlaying;
    QWebSocketServer m_listener;
    SocketFaults m_faults;
    QHash<quint16, QPointer<QTcpSocket>>
        m_carriers; //!< of connections that are about to open, by the client's port
    std::set<WebSocketLink*> m_links;
    QTimer m_timer;
};

} // namespace platform
