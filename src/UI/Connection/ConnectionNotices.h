#pragma once

#include "Host/Scene/SceneComponent.h"

//! Tells the user what the socket's troubles mean to him: that his account is in use on another device, until
//! he takes it back or signs in with another; and why an online match is gone, which its table cannot tell
//! any more.
class ConnectionNotices : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneComponent* socket MEMBER m_socket)

public:
    using SceneComponent::SceneComponent;

    //! Whether something that needs the server can begin; if not, the user is told why.
    static bool checkOnline();
    //! Why a list is empty that only the server knows. `entries` is what is in it, as in «دوستانت».
    static QString whyUnknown(const QString& entries);

protected:
    void onStarted() override;
    void onFrame() override;

private:
    void continueHere();
    static void signIn();

    QPointer<host::SceneComponent> m_socket; //!< the SocketBootstrap
};
