#pragma once

#include "Host/Scene/SceneComponent.h"

//! Fans each analytics event out to the sinks that are switched on.
class AnalyticsManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    int executionOrder() const override { return -200; }
    static AnalyticsManager* Instance();
    static void LogEvent(const QString& eventName);

protected:
    void onCreated() override;
};
