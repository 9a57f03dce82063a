#include "platform/App/App.h"

using namespace Qt::StringLiterals;

namespace platform {

App::App(Server& server) : m_server(server) {
    server.routes.get(u"/api/v2/tools/ping"_s, this, &App::ping, Access::Anyone);
    server.routes.get(u"/api/v2/tools/utc-now"_s, this, &App::getUtcNow, Access::Anyone);
    server.routes.get(u"/api/v2/tools/now"_s, this, &App::getNow, Access::Anyone);
    server.routes.get(u"/api/v2/release"_s, this, &App::getRelease, Access::Anyone);
}

//! Clients count on from what they are told here.
TimeUtcNow App::getUtcNow(const Call&) {
    if (m_server.webSockets.areNone()) m_server.clock.catchUp();
    return {m_server.clock.steadyNow()};
}

QList<VelkRelease> App::getRelease(const Call&) const {
    return {{.Id = 1,
             .Name = u"Velk"_s,
             .BundleVersionCode = 1'000'000,
             .Version = u"1.0.0"_s,
             .ShowUpdate = true,
             .LastForceUpdateVersion = 0,
             .UserDescription = u"نخستین نسخه"_s}};
}

} // namespace platform
