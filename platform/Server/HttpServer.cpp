#include "platform/Server/HttpServer.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace platform {

static const QString FaultsPath = u"/admin/faults"_s;

HttpServer::HttpServer(Server& server, Faults& faults) : m_server(server), m_faults(faults) {
    if (server.settings.hasAdmin) {
        server.routes.post(FaultsPath, this, &HttpServer::addFault, Access::Anyone);
        server.routes.remove(FaultsPath, this, &HttpServer::clearFaults, Access::Anyone);
    }
    m_bodyMaker.setMaxThreadCount(1);
    connect(&m_listener, &QTcpServer::newConnection, this, &HttpServer::accept);
    connect(&m_timer, &QTimer::timeout, this, &HttpServer::endOverdue);
}

quint16 HttpServer::listen(quint16 port) {
    if (!m_listener.listen(QHostAddress::LocalHost, port)) return 0;
    m_timer.start(std::min(1000ms, requestTime()));
    return m_listener.serverPort();
}

void HttpServer::accept() {
    while (QTcpSocket* socket = m_listener.nextPendingConnection()) {
        if (m_connections.size() >= limits::HttpConnections) {
            // Somebody new always gets in, at the cost of who has kept us waiting longest
            const auto byDeadline = [](auto* a, auto* b) { return a->deadline() < b->deadline(); };
            (*std::min_element(m_connections.begin(), m_connections.end(), byDeadline))->end();
        }
        auto* connection = new HttpConnection(socket, *this);
        m_connections.insert(connection);
        const auto forget = [this, connection] { m_connections.erase(connection); };
        connect(socket, &QTcpSocket::disconnected, this, forget);
        connect(connection, &QObject::destroyed, this, forget);
    }
}

void HttpServer::endOverdue() {
    const auto connections = m_connections; // ending one takes it out
    for (HttpConnection* connection : connections)
        if (connection->deadline().hasExpired()) connection->end();
    // It stops accepting for good when the process has too many files open
    m_listener.resumeAccepting();
}

bool HttpServer::hasRoomFor(qint64 bodySize) const {
    qint64 sum = bodySize;
    for (const HttpConnection* connection : m_connections)
        sum += connection->bodySize();
    return bodySize <= limits::SmallBody || sum <= limits::HttpBodies;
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

void HttpServer::send(HttpConnection& connection, Reply reply) {
    if (!reply.makeBody) return connection.answer(reply);
    m_bodyMaker.start([this, reply, client = QPointer(&connection)]() mutable {
        reply.body = reply.makeBody();
        QMetaObject::invokeMethod(this, [reply, client] {
            if (client) client->answer(reply);
        });
    });
}

void HttpServer::take(HttpConnection& connection, Call& call) {
    const std::optional<Fault> fault = call.path == FaultsPath ? std::nullopt : m_faults.next(call.path);
    if (!fault) return send(connection, answer(call));

    const bool isReplaced = fault->drop || fault->status || !fault->body.isNull();
    Reply reply;
    if (!isReplaced || fault->takesEffect) reply = answer(call);
    if (isReplaced) {
        reply.status = fault->status ? fault->status : 200;
        reply.body = fault->body.toUtf8();
        reply.makeBody = {};
    }
    if (!fault->retryAfter.isNull()) reply.retryAfter = fault->retryAfter.toUtf8();
    m_faults.after(fault->delayMs, &connection, [this, &connection, reply, drop = fault->drop] {
        drop ? connection.end() : send(connection, reply);
    });
}

} // namespace platform
