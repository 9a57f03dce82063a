#include "Network/Api/ScriptedServer.h"

#include <QHostAddress>

QByteArray ReceivedRequest::header(const QByteArray& name) const {
    for (const QByteArray& line : head.split('\n'))
        if (line.toLower().startsWith(name.toLower() + ':')) return line.mid(name.size() + 1).trimmed();
    return {};
}

ScriptedServer::ScriptedServer() {
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket* socket = nextPendingConnection())
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(*socket); });
    });
}

void ScriptedServer::answer(const QByteArray& response) {
    handle = [response](const ReceivedRequest&, QTcpSocket& socket) {
        socket.write(response);
        socket.disconnectFromHost();
    };
}

QByteArray ScriptedServer::response(const QByteArray& status, const QByteArray& body,
                                    const QByteArray& headers) {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\n" + headers +
           (status.startsWith("204") ? QByteArray()
                                     : "Content-Length: " + QByteArray::number(body.size()) + "\r\n") +
           "\r\n" + body;
}

void ScriptedServer::read(QTcpSocket& socket) {
    const QByteArray all = socket.peek(1 << 20);
    const auto headEnd = all.indexOf("\r\n\r\n");
    if (headEnd < 0) return;
    ReceivedRequest request;
    request.head = all.left(headEnd);
    const auto length = request.header("Content-Length").toLongLong();
    if (all.size() < headEnd + 4 + length) return;
    socket.readAll();
    request.body = all.mid(headEnd + 4, length);
    const auto words = request.head.left(request.head.indexOf("\r\n")).split(' ');
    request.method = words.value(0);
    request.path = words.value(1);
    requests.append(request);
    if (handle) handle(request, socket);
}
