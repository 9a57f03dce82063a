#pragma once

#include "platform/Server/Limits.h"

#include <QObject>

#include <memory>

namespace platform {

//! Counts the web sockets of all kinds, which may be open for days. Each is a file to the system.
class OpenSockets {
public:
    //! Counts this one until it is deleted.
    void add(QObject* socket) {
        ++*m_count;
        // By a child of it, since web sockets undo all connections of what carries them
        QObject::connect(new QObject(socket), &QObject::destroyed, [count = m_count] { --*count; });
    }
    bool areFull() const { return *m_count >= limits::WebSockets; }

private:
    std::shared_ptr<int> m_count = std::make_shared<int>(0);
};

} // namespace platform
