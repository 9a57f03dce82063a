#include "Analytics/AnalyticsManager.h"

#include "Analytics/GameAnalyticsSdk.h"
#include "Host/Scene/Ref.h"
#include "Logging/VelkLog.h"

static host::Ref<AnalyticsManager> s_instance;

AnalyticsManager* AnalyticsManager::Instance() { return s_instance; }

void AnalyticsManager::onCreated() {
    if (claimSingleton(s_instance, this)) object()->survivesSceneLoads = true;
}

void AnalyticsManager::LogEvent(const QString& eventName) {
    if (!s_instance) {
        VelkLog::Warning("AnalyticsManager not initialized!");
        return;
    }
    VelkLog::Log("NewDesignEvent: <color=orange>" + eventName);
    GameAnalyticsSdk::current().NewDesignEvent(eventName);
}
