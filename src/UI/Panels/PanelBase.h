#pragma once

#include "Host/Scene/SceneComponent.h"
#include "UI/Panels/PanelType.h"

class UiManager;

//! Takes the hardware back key before the panels do; found among the components of the loaded scenes.
class IHardwareBackHandler {
public:
    virtual ~IHardwareBackHandler() = default;
    //! Lower is asked first.
    virtual int backOrder() const = 0;
    //! True when the key was consumed.
    virtual bool TryHandleHardwareBack() = 0;
};

//! Base of every full-screen panel: a component on the panel's scene object. Being shown is the object's
//! activity, so a panel works in onShown and stops in onHidden.
class PanelBase : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of all panels")
    Q_PROPERTY(PanelTypes::PanelType typePanel MEMBER typePanel)

public:
    using SceneComponent::SceneComponent;

    //! Called once for each building of the registry, before the panel is registered under its key.
    virtual void InitPanel(UiManager* manager) { uiManager = manager; }
    //! Goes back. Panels that have a state of their own to close do that first.
    Q_INVOKABLE virtual void BackButtonClick();
    //! Whether the panel takes the hardware back key.
    virtual bool AllowHardwareBack() const { return false; }
    //! True when the key was consumed.
    virtual bool TryHandleHardwareBack();

    bool SupportsHardwareBack() const { return AllowHardwareBack(); }
    Q_INVOKABLE QString Translate(const QString& tabelName, const QString& entityText) const;

    PanelType typePanel = PanelType::None;
    UiManager* uiManager = nullptr;
};
