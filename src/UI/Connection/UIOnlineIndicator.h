#pragma once

#include "Host/Scene/SceneComponent.h"

#include <optional>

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

//! Covers a real-time online game while the connection is lost. After a connection that lasted but a moment,
//! the next one has to hold for some seconds first: the cover doesn't come and go with each attempt.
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
    void noteOffline();
    void noteOnline();
    host::Routine hideOnceItHolds();
    void AnimateChildren();

    host::SceneObject* reconnectPanel = nullptr;
    bool isAnimating = false;
    bool m_isWanted = false;             //!< what the cover follows when its fade ends
    std::optional<double> m_onlineSince; //!< none for a connection that was there from the start
    bool m_wasShort = false;             //!< the connection before this one
    host::RoutineHandle m_hiding;
};
