#pragma once

#include "Host/Scene/SceneComponent.h"

//! Shows one of two icons, with a little movement whenever that changes.
class UIOnlineIndicator : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneObject* iconOnline MEMBER iconOnline)
    Q_PROPERTY(host::SceneObject* iconOffline MEMBER iconOffline)

public:
    using SceneComponent::SceneComponent;
    void HandleOnline();
    void HandleOffline();

protected:
    void onShown() override;
    void onHidden() override;

private:
    void swap(host::SceneObject* shown, host::SceneObject* hidden);

    host::SceneObject* iconOnline = nullptr;
    host::SceneObject* iconOffline = nullptr;
};

//! Covers a real-time online game while the connection is lost.
class OnlineModeGame : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneObject* reconnectPanel MEMBER reconnectPanel)

public:
    using SceneComponent::SceneComponent;
    void ShowReconnect();
    void HideReconnect();

protected:
    void onStarted() override;
    void onHidden() override;

private:
    host::Routine begin();
    void AnimateChildren();

    host::SceneObject* reconnectPanel = nullptr;
    bool isAnimating = false;
    bool m_isWanted = false; //!< what the cover follows when its fade ends
};
