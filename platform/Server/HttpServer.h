#pragma once

#include "platform/Server/Faults.h"
#include "platform/Server/Server.h"

#include <QAbstractHttpServer>

namespace platform {

//! Takes requests from this machine only, hands them to the routes and lets the faults have their way.
//!
//! POST /admin/faults with a Fault switches one on, DELETE /admin/faults ends them all.
class HttpServer : public QAbstractHttpServer {
public:
    HttpServer(Server& server, Faults& faults);

    //! Whether a request to open a WebSocket is let through. Those that are come with the signal
    //! newWebSocketConnection; `carrier` is then the connection below.
    std::function<bool(const QString& path, QTcpSocket* carrier)> takesWebSocket;

protected:
    bool handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) override;
    void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {}

private:
    Reply answer(Call& call);
    void addFault(const Call& call, const Fault& fault);
    void clearFaults(const Call&) { m_faults.clear(); }

    Server& m_server;
    Faults& m_faults;
};

} // namespace platform
