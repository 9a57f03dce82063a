#pragma once

#include "Host/Scene/SceneComponent.h"

//! Tells the user why an online match is gone. The table itself cannot: it is gone with it.
class LostMatchNotice : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneComponent* socket MEMBER m_socket)

public:
    using SceneComponent::SceneComponent;

protected:
    void onStarted() override;

private:
    QPointer<host::SceneComponent> m_socket; //!< the SocketBootstrap
};
