#include "platform/Server/HttpServer.h"

#include <QHttpServerRequest>
#include <QPointer>
#include <QTcpSocket>

using namespace Qt::StringLiterals;

namespace platform {

static QByteArray nameOf(QHttpServerRequest::Method method) {
    switch (method) {
    case QHttpServerRequest::Method::Get:
        return "GET";
    case QHttpServerRequest::Method::Post:
        return "POST";
    case QHttpServerRequest::Method::Put:
        return "PUT";
    case QHttpServerRequest::Method::Delete:
        return "DELETE";
    default:
        return "";
    }
}

static Call readCall(const QHttpServerRequest& request) {
    Call call;
    call.method = nameOf(request.method());
    call.path = request.url().path();
    call.query = request.query();
    call.contentType = request.value("Content-Type");
    call.body = request.body();
    const QByteArray authorization = request.value("Authorization");
    if (authorization.startsWith("Bearer ")) call.bearer = authorization.mid(7).trimmed();
    return call;
}

static void write(QTcpSocket& socket, const Reply& reply) {
    QByteArray head = "HTTP/1.1 " + QByteArray::number(reply.status) + " -\r\n";
    if (reply.status != 204) head += "Content-Length: " + QByteArray::number(reply.body.size()) + "\r\n";
    if (!reply.contentType.isEmpty()) head += "Content-Type: " + reply.contentType + "\r\n";
    if (!reply.retryAfter.isNull()) head += "Retry-After: " + reply.retryAfter + "\r\n";
    socket.write(head + "\r\n" + reply.body);
}

static const QString FaultsPath = u"/admin/faults"_s;

HttpServer::HttpServer(Server& server, Faults& faults) : m_server(server), m_faults(faults) {
    server.routes.post(FaultsPath, this, &HttpServer::addFault, Access::Anyone);
    server.routes.remove(FaultsPath, this, &HttpServer::clearFaults, Access::Anyone);
}

void HttpServer::addFault(const Call& call, const Fault& fault) {
    // Pages of other origins can't send this type unasked
    if (!call.contentType.startsWith("application/json")) throw Refusal{400, 0, u"JSON expected"_s};
    m_faults.add(fault);
}

Reply HttpServer::answer(Call& call) {
    const Reply reply = m_server.routes.handle(call);
    if (call.method != "GET") m_server.store.touch();
    return reply;
}

bool HttpServer::handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) {
    if (request.value("Upgrade").compare("websocket", Qt::CaseInsensitive) == 0)
        return takesWebSocket && takesWebSocket(request.url().path(), socket);
    Call call = readCall(request);
    const std::optional<Fault> fault = call.path == FaultsPath ? std::nullopt : m_faults.next(call.path);
    if (!fault) {
        write(*socket, answer(call));
        return true;
    }

    const bool isReplaced = fault->drop || fault->status || !fault->body.isNull();
    Reply reply;
    if (!isReplaced || fault->takesEffect) reply = answer(call);
    if (isReplaced) {
        reply.status = fault->status ? fault->status : 200;
        reply.body = fault->body.toUtf8();
    }
    if (!fault->retryAfter.isNull()) reply.retryAfter = fault->retryAfter.toUtf8();
    const auto finish = [socket = QPointer(socket), reply, drop = fault->drop] {
        if (!socket) return;
        drop ? socket->abort() : write(*socket, reply);
    };
    // Also without a delay: the connection must not end within its own event
    QTimer::singleShot(fault->delayMs, this, finish);
    return true;
}

} // namespace platform
