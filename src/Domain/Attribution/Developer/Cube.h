#pragma once

#include "Domain/Attribution/Adapters/AdTraceSdk.h"

//! A test object: when it starts, it hands one event to the service's SDK, past the app's own tracking.
class Cube : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Six characters, as the service names an event.
    Q_PROPERTY(QString eventToken MEMBER eventToken)

public:
    using SceneComponent::SceneComponent;
    QString eventToken = QStringLiteral("cube01");

protected:
    void onStarted() override { AdTraceSdk::current().TrackEvent({.token = eventToken}); }
};
