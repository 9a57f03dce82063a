#pragma once

#include "Host/Scene/SceneComponent.h"

//! Keeps the frame-rate policy in force whenever the app comes back to the foreground.
class MobileFrameRateController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int targetFrameRate MEMBER targetFrameRate)

public:
    using SceneComponent::SceneComponent;
    qint32 targetFrameRate = 60;

protected:
    void onCreated() override;
    void onFocus(bool focused) override;
    void onPause(bool paused) override;

private:
    void apply();
};

//! Tells the device's identifier in the log, for support. The identifier is a login credential, so only a
//! short hash of it is written.
class PrintUniqueId : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;

protected:
    void onStarted() override;
};
