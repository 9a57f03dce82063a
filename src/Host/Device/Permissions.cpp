/*
 * Makes a request that reports no answer awaitable, by looking at isGranted() again and again.
 */
#include "Host/Device/Permissions.h"

#include "Host/Tasks/Detach.h"

using namespace std::chrono_literals;

namespace host {

QCoro::Task<bool> Permissions::ask(Permission permission, CancellationToken token) {
    if (isGranted(permission)) co_return true;
    request(permission);
    const auto end = RealTime::now() + 30s;
    while (!isGranted(permission)) {
        // The loop checks the grant before the time, so one given during the last wait still
        // counts.
        if (RealTime::now() >= end) co_return false;
        co_await delay(16ms, token);
    }
    co_return true;
}

} // namespace host
