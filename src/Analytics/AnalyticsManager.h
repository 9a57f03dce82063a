#pragma once

#include "Host/Scene/SceneComponent.h"

//! Fans each analytics event out to the sinks that are switched on.
class AnalyticsManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    static AnalyticsManager* Instance();
    static void LogEvent(const QString& eventName);

protected:
    void onCreated() override;
};
