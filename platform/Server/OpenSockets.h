#pragma once

#include "platform/Server/Limits.h"

#include <QTimer>

#include <memory>

namespace platform {

//! Watches the web sockets of all kinds, which may be open for days. Each is a file to the system.
class OpenSockets {
public:
    //! Counts this one until it is deleted, and ends it when its client doesn't read: a web socket answers
    //! pings by itself all the same.
    template <class Socket>
    void add(Socket* socket) {
        ++*m_count;
        // By a child of it, since web sockets undo all connections of what carries them
        auto* watch = new QTimer(socket);
        QObject::connect(watch, &QObject::destroyed, [count = m_count] { --*count; });
        QObject::connect(watch, &QTimer::timeout, [socket] {
            if (socket->bytesToWrite() > MostUnread) socket->abort();
        });
        watch->start(250);
    }
    bool areNone() const { return *m_count == 0; }
    bool areFull() const { return *m_count >= limits::WebSockets; }

private:
    //! Whoever is read to may have one long message on the way.
    static constexpr qint64 MostUnread = limits::SocketUnread + qint64(limits::SocketOutbox);

    std::shared_ptr<int> m_count = std::make_shared<int>(0);
};

} // namespace platform
