/*
 * Ties a component's registration to its being shown and passes messages on, either within the
 * dispatch or through a buffer that gives up one a frame. Registration is tried on showing, then
 * again each frame until there is a registry.
 */
#include "Network/Socket/Observers/BaseSocketObserver.h"

#include "Logging/VelkLog.h"
#include "Network/Socket/Services/SocketServiceLocator.h"

namespace Network {

void BaseSocketObserver::OnMessageReceived(const ObjectForSend& message) {
    if (!isShown()) return;
    if (!useMessageQueue) return HandleMessage(message);
    if (!m_messageBuffer.add(message, bufferCapacity))
        VelkLog::Warning(
            QStringLiteral("[%1] Buffer full, oldest message dropped.").arg(object()->objectName()));
}

void BaseSocketObserver::onShown() {
    m_messageBuffer.clear();
    tryRegister();
}

void BaseSocketObserver::onHidden() {
    if (SocketObserverRegistry* registry = SocketServiceLocator::TryGetObserverRegistry())
        registry->Unregister(this);
    m_isRegistered = false;
    m_messageBuffer.clear();
}

void BaseSocketObserver::onFrame() {
    if (!m_isRegistered) tryRegister();
    // Not tied to useMessageQueue: what was buffered before the flag was switched off still comes
    // out.
    if (const auto message = m_messageBuffer.take()) HandleMessage(*message);
}

void BaseSocketObserver::tryRegister() {
    SocketObserverRegistry* registry = SocketServiceLocator::TryGetObserverRegistry();
    if (!registry) return;
    registry->Register(this);
    m_isRegistered = true;
}

} // namespace Network
