#pragma once

#include <QString>

//! Where the older stack finds the socket server.
class SocketConnection {
public:
    QString Ip; //!< with its scheme
    QString Port;
    QString Url() const { return Ip + u':' + Port + QStringLiteral("/Echo"); }
};
