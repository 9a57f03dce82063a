#pragma once

#include "platform/Server/Faults.h"
#include "platform/Server/Settings.h"
#include "platform/Socket/SocketFaults.h"

#include <QThread>

#include <memory>

namespace platform {

struct World;
class SocketServer;

//! The platform's server on this machine, on a thread of its own: running from construction to destruction.
class Platform {
public:
    explicit Platform(const Settings& settings = {});
    ~Platform();
    Q_DISABLE_COPY_MOVE(Platform)

    //! 0 when the wanted port is taken.
    quint16 port() const { return m_port; }
    //! "http://127.0.0.1:<port>"
    QString address() const;
    Faults& faults() { return m_faults; }
    //! What goes wrong with the real-time connections from now on. End single ones with World::socket.
    void setSocketFaults(const SocketFaults& faults);

    //! Runs a function on the server's thread and waits for it: the way to read or change its state. Include
    //! platform/World.h to use the world.
    void run(const std::function<void(World&)>& function);

private:
    QThread m_thread;
    std::unique_ptr<QObject> m_context; //!< lives on the thread
    Faults m_faults;
    std::unique_ptr<World> m_world;
    std::unique_ptr<QObject> m_http;
    std::unique_ptr<SocketServer> m_sockets;
    quint16 m_port = 0;
};

} // namespace platform
