#pragma once

#include <QByteArray>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include <functional>

struct ReceivedRequest {
    QByteArray method;
    QByteArray path;
    QByteArray head;
    QByteArray body;

    //! Empty without such a header.
    QByteArray header(const QByteArray& name) const;
};

//! A web server that answers each request with the bytes that the test gives, or otherwise misbehaves. It
//! runs in the test's own event loop.
class ScriptedServer : public QTcpServer {
public:
    ScriptedServer();

    QString address() const { return QStringLiteral("http://127.0.0.1:%1").arg(serverPort()); }

    //! Handles a request: writes to the socket, closes it, or leaves it waiting.
    std::function<void(const ReceivedRequest&, QTcpSocket&)> handle;
    //! Answers every request with these bytes.
    void answer(const QByteArray& response);
    static QByteArray response(const QByteArray& status, const QByteArray& body = {},
                               const QByteArray& headers = {});

    QList<ReceivedRequest> requests;

private:
    void read(QTcpSocket& socket);
};
