#pragma once

#include "Core/Records/Api/Market.h"
#include "Core/Records/VelkRelease.h"
#include "platform/Server/Server.h"

namespace platform {

struct ServerNow {
    Q_GADGET
    FIELD(::DateTime, Now);
};

//! What the app asks before anyone has logged in: is the server there, what time is it, is there a new
//! release.
class App {
public:
    explicit App(Server& server);

private:
    void ping(const Call&) const {}
    TimeUtcNow getUtcNow(const Call&);
    ServerNow getNow(const Call&) const { return {m_server.clock.now().toLocal()}; }
    QList<VelkRelease> getRelease(const Call& call) const;

    Server& m_server;
};

} // namespace platform
