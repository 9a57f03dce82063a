#include "Platform/Shared/Client.h"

#include "Core/Records/Api/ApiV2ErrorBody.h"
#include "Core/Records/Api/Auth.h"

#include <QTcpSocket>

int HttpAnswer::code() const {
    const auto error = Serializer::TryDeserialize<ApiV2ErrorBody>(body);
    return error && error->status == status ? error->code : -1;
}

HttpAnswer Client::send(const QByteArray& method, const QString& path, const QByteArray& body,
                        const QByteArray& type) const {
    QTcpSocket socket;
    if (!from.isNull()) socket.bind(from);
    socket.connectToHost("127.0.0.1", m_port);
    if (!socket.waitForConnected(5000)) return {};
    QByteArray request = method + ' ' + path.toUtf8() + " HTTP/1.1\r\nHost: localhost\r\n";
    if (!token.isEmpty()) request += "Authorization: Bearer " + token + "\r\n";
    if (!body.isEmpty()) request += "Content-Type: " + type + "\r\n";
    request += "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n";
    socket.write(request + body);

    QByteArray received;
    while (true) {
        const qsizetype headEnd = received.indexOf("\r\n\r\n");
        if (headEnd >= 0) {
            const QByteArray head = received.left(headEnd);
            const qsizetype length = head.indexOf("Content-Length: ");
            const qsizetype size = length < 0 ? 0 : head.mid(length + 16).split('\r').first().toInt();
            if (received.size() >= headEnd + 4 + size)
                return {head.mid(9, 3).toInt(), head, received.mid(headEnd + 4, size)};
        }
        if (!socket.waitForReadyRead(30'000)) return {};
        received += socket.readAll();
    }
}

int Client::logIn(const QByteArray& device) {
    const auto login =
        post("/api/v2/auth/authenticate", R"({"deviceGuid":")" + device + "\"}").as<LoginResponseV2>();
    token = login.accessToken.toUtf8();
    refreshToken = login.refreshToken.toUtf8();
    return login.userId;
}
