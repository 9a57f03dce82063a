#pragma once

#include "Host/Scene/SceneComponent.h"

//! Whether the app is online: whether the real-time socket is authenticated, as seen twice a second.
//! Listeners hear of changes only.
class NetworkConnectionCheck : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    static NetworkConnectionCheck* Instance();
    //! False without an instance.
    static bool isAppOnline() { return Instance() && Instance()->IsOnline(); }

    bool IsOnline() const { return m_isOnline; }
    double checkInterval = 0.5; //!< in seconds

signals:
    void OnOnline();
    void OnOffline();

protected:
    void onCreated() override;
    void onStarted() override;
    //! The state of the socket; offline as long as there is none.
    virtual bool isSocketAuthenticated() const;

private:
    host::Routine watch();

    bool m_isOnline = false;
};
