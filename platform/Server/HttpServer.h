#pragma once

#include "platform/Server/Faults.h"
#include "platform/Server/HttpConnection.h"
#include "platform/Server/Server.h"

#include <QTcpServer>
#include <QThreadPool>

#include <set>

namespace platform {

//! Takes requests from this machine only, hands them to the routes and lets the faults have their way.
//!
//! With Settings::hasAdmin, POST /admin/faults with a Fault switches one on, DELETE /admin/faults ends them
//! all.
class HttpServer : public QObject {
public:
    HttpServer(Server& server, Faults& faults);
    ~HttpServer() override { m_bodyMaker.clear(); }

    //! Listens on this port, or with 0 on a free one. Gives the port; 0 when it is taken.
    quint16 listen(quint16 port);

    //! Whether a WebSocket may be opened under this path.
    std::function<bool(const QString& path)> hasWebSocket;
    //! Takes over a connection whose client asks to open one: that request is still to be read.
    std::function<void(QTcpSocket* connection)> openWebSocket;

    // For the connections
    std::chrono::milliseconds requestTime() const { return m_server.settings.requestTime; }
    //! Whether a body of this size may come beside the others that are on their way.
    bool hasRoomFor(qint64 bodySize) const;
    //! Answers the request, now or later.
    void take(HttpConnection& connection, Call& call);

private:
    void accept();
    void endOverdue();
    Reply answer(Call& call);
    void send(HttpConnection& connection, Reply reply);
    void addFault(const Call& call, const Fault& fault);
    void clearFaults(const Call&) { m_faults.clear(); }

    Server& m_server;
    Faults& m_faults;
    QTcpServer m_listener;
    QTimer m_timer;
    std::set<HttpConnection*> m_connections;
    QThreadPool m_bodyMaker; //!< a single thread
};

} // namespace platform
