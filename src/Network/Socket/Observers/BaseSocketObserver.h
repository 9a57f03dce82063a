#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Network/Socket/Observers/Inbox.h"
#include "Network/Socket/Observers/SocketObserverRegistry.h"

namespace Network {

//! A component that observes the connection while it is shown. With `useMessageQueue` it handles one message
//! a frame, otherwise each as it is dispatched. Derived classes override what they need.
class BaseSocketObserver : public host::SceneComponent, public ISocketObserver {
    Q_OBJECT
    Q_PROPERTY(bool useMessageQueue MEMBER useMessageQueue)
    Q_PROPERTY(int bufferCapacity MEMBER bufferCapacity)

public:
    using SceneComponent::SceneComponent;

    bool useMessageQueue = false;
    int bufferCapacity = 100;

    void OnMessageReceived(const ObjectForSend& message) override;
    void OnConnected() override {}
    void OnDisconnected(const QString& /*reason*/) override {}
    void OnAuthenticated() override {}
    void OnReconnecting(int /*attempt*/) override {}
    void OnError(const QString& /*error*/) override {}

protected:
    virtual void HandleMessage(const ObjectForSend& /*message*/) {}

    // Call these when overriding them
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    void tryRegister();

    Inbox m_messageBuffer;
    bool m_isRegistered = false;
};

} // namespace Network
