/*
 * Holds two plain pointers for the whole process, set and cleared together through Register and
 * owned by neither. The getters hand them out as they are, so Clear must run before the registered
 * objects are destroyed.
 */
#include "Network/Socket/Services/SocketServiceLocator.h"

#include "Logging/VelkLog.h"

namespace Network {

static SocketService* s_service = nullptr;
static SocketObserverRegistry* s_registry = nullptr;

void SocketServiceLocator::Register(SocketService* service, SocketObserverRegistry* observerRegistry) {
    s_service = service;
    s_registry = observerRegistry;
}

void SocketServiceLocator::Clear() { Register(nullptr, nullptr); }

// A service registered without its registry, or the reverse, does not count.
bool SocketServiceLocator::IsRegistered() { return s_service && s_registry; }

SocketService* SocketServiceLocator::Service() {
    if (!s_service) VelkLog::Error(QStringLiteral("SocketService not registered. Call Register() first."));
    return s_service;
}

SocketObserverRegistry* SocketServiceLocator::GetObserverRegistry() {
    if (!s_registry) VelkLog::Error(QStringLiteral("ObserverRegistry not registered."));
    return s_registry;
}

SocketObserverRegistry* SocketServiceLocator::TryGetObserverRegistry() { return s_registry; }

} // namespace Network
