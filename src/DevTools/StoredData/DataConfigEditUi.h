#pragma once

#include "Host/Scene/SceneComponent.h"

//! Deletes what the app has stored on the device. The app goes on, and stores anew.
class DataConfigEditUi : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void ClearUserDataButtonClick();
    Q_INVOKABLE void clearUserLoginDataButtonClick();
    //! All but the preferences.
    Q_INVOKABLE void ClearAllDataButtonClick();
};

//! Opens the log and begins with the base scene again, as after a start.
class VelkConfigPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void VelkStartButtonClick();
};
