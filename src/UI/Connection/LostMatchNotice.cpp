#include "UI/Connection/LostMatchNotice.h"

#include "Network/Socket/Services/SocketBootstrap.h"
#include "UI/Popups/PopupManager.h"

using Network::SocketBootstrap;

void LostMatchNotice::onStarted() {
    if (const auto* socket = qobject_cast<SocketBootstrap*>(m_socket))
        connect(socket, &SocketBootstrap::matchLost, this,
                [] { PopupManager::Instance()->ShowErrorToast(QStringLiteral("ارتباط با سرور قطع شد")); });
}
