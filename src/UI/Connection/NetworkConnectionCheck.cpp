#include "UI/Connection/NetworkConnectionCheck.h"

#include "Host/Scene/Ref.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Services/SocketService.h"

static host::Ref<NetworkConnectionCheck> theNetworkConnectionCheck;

NetworkConnectionCheck* NetworkConnectionCheck::Instance() { return theNetworkConnectionCheck; }

void NetworkConnectionCheck::onCreated() { host::claimSingleton(theNetworkConnectionCheck, this); }

void NetworkConnectionCheck::onStarted() { startRoutine(watch()); }

bool NetworkConnectionCheck::isSocketAuthenticated() const {
    return Network::SocketService::IsInitialized() &&
           Network::SocketService::Instance().State().IsAuthenticated();
}

host::Routine NetworkConnectionCheck::watch() {
    while (true) {
        if (const bool isOnline = isSocketAuthenticated(); isOnline != m_isOnline) {
            m_isOnline = isOnline;
            VelkLog::Log(QString("[NetworkCheck] Status Changed → ") + (isOnline ? "ONLINE" : "OFFLINE"));
            VelkLog::Log(QString("[NetworkCheck] Event Fired: ") + (isOnline ? "OnOnline" : "OnOffline"));
            if (isOnline)
                emit OnOnline();
            else
                emit OnOffline();
        }
        co_await host::seconds(checkInterval);
    }
}
