#pragma once

#include "Host/Scene/SceneComponent.h"

//! Tells the user that his account is in use on another device, until he takes it back.
class TakenOverNotice : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneComponent* socket MEMBER m_socket)

public:
    using SceneComponent::SceneComponent;

protected:
    void onFrame() override;

private:
    void continueHere();

    QPointer<host::SceneComponent> m_socket; //!< the SocketBootstrap
};
