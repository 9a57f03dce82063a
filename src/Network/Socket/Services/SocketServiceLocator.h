#pragma once

#include "Network/Socket/Observers/SocketObserverRegistry.h"

namespace Network {

class SocketService;

//! Finds the socket service and its registry; both are null before the service exists and after its end.
class SocketServiceLocator {
public:
    static void Register(SocketService* service, SocketObserverRegistry* observerRegistry);
    static void Clear();
    static bool IsRegistered();

    // These two log an error when there is none
    static SocketService* Service();
    static SocketObserverRegistry* GetObserverRegistry();

    static SocketObserverRegistry* TryGetObserverRegistry();
};

} // namespace Network
