#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"

class UiManager;

//! What the services below ask of the lobby's panels. UiManager is the one there is.
class LobbyUi : public host::SceneComponent {
    Q_OBJECT
    QML_ANONYMOUS

public:
    using SceneComponent::SceneComponent;

    //! Starts over with the first panel.
    virtual void InitializeUi() = 0;
    virtual void ShowMainMenu() = 0;
};

//! Refers to the lobby's panels: as LobbyUi by get(), otherwise as the UiManager that those above know. Null
//! as soon as they are gone.
class LobbyUiRef {
public:
    LobbyUiRef() = default;
    LobbyUiRef(LobbyUi* target) : m_target(target) {}

    LobbyUi* get() const { return m_target.get(); }
    explicit operator bool() const { return get() != nullptr; }
    // Templates, since the type is complete only for those above
    template <class Panels = UiManager>
    Panels* operator->() const {
        return static_cast<Panels*>(get());
    }
    template <class Panels>
    requires std::is_same_v<Panels, UiManager>
    operator Panels*() const { return static_cast<Panels*>(get()); }

private:
    host::Ref<LobbyUi> m_target;
};
