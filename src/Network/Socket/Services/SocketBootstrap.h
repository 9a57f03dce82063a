#pragma once

#include "Host/Scene/SceneComponent.h"

namespace Network {

//! Creates the socket service from the active server environment and drives it once a frame, as long as the
//! app runs. It does not connect: that takes a signed-in user.
class SocketBootstrap : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    //! After the app root, whose settings it reads, and before everything that sends.
    int executionOrder() const override { return -250; }

protected:
    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;
    void onFocus(bool focused) override;
    void onQuit() override { shutDown(); }
    void onDestroyed() override { shutDown(); }

private:
    void initialise();
    void probe();
    void shutDown();

    bool m_isShutDown = false;
};

} // namespace Network
