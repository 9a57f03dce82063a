#pragma once

#include <QString>

//! Where the older stack finds the socket server.
class SocketConnection {
public:
    SocketConnection() = default;
    SocketConnection(const QString& ip, const QString& port) : Ip(ip), Port(port) {}

    QString Ip; //!< with its scheme
    QString Port;
    QString Url() const { return Ip + u':' + Port + QStringLiteral("/Echo"); }
};
