#include "Analytics/AnalyticsManager.h"

#include "Analytics/GameAnalyticsSdk.h"
#include "Analytics/MetaBaseService.h"
#include "Core/App/VelkManager.h"
#include "Host/Scene/Ref.h"
#include "Logging/VelkLog.h"
#include "Storage/GamesManager.h"

static host::Ref<AnalyticsManager> theAnalyticsManager;

AnalyticsManager* AnalyticsManager::Instance() { return theAnalyticsManager; }

static AnalyticsManager* instanceOrWarning() {
    if (!theAnalyticsManager) VelkLog::Warning("AnalyticsManager not initialized!");
    return theAnalyticsManager;
}

void AnalyticsManager::onCreated() {
    if (!claimSingleton(theAnalyticsManager, this)) return;
    object()->survivesSceneLoads = true;
    if (enableGameAnalytics) {
        GameAnalyticsSdk::current().Initialize();
        VelkLog::Log("Analytics SDK session initialized");
    }
    if (enableMetabase) {
        m_metaBaseService = object()->add<MetaBaseService>();
        m_metaBaseService->Initialize();
    }
}

void AnalyticsManager::LogEvent(const QString& eventName) {
    AnalyticsManager* manager = instanceOrWarning();
    if (!manager) return;
    VelkLog::Log("NewDesignEvent: <color=orange>" + eventName);
    if (manager->enableGameAnalytics) GameAnalyticsSdk::current().NewDesignEvent(eventName);
    if (manager->m_metaBaseService) manager->m_metaBaseService->LogEvent(eventName);
}

void AnalyticsManager::StartIntervalSender(const QString& baseEventName, int maxEvents,
                                           float intervalSeconds) {
    AnalyticsManager* manager = instanceOrWarning();
    if (!manager) return;
    manager->m_activeIntervalSenders.take(baseEventName).stop();
    VelkLog::Log(QString("[IntervalSender] Started: %1 | Every %2s | Max %3 events")
                     .arg(baseEventName)
                     .arg(intervalSeconds)
                     .arg(maxEvents));
    const auto handle = manager->startRoutine([manager, baseEventName, maxEvents, intervalSeconds] {
        return manager->sendAtIntervals(baseEventName, maxEvents, intervalSeconds);
    });
    if (handle.isRunning()) manager->m_activeIntervalSenders.insert(baseEventName, handle);
}

void AnalyticsManager::StopIntervalSender(const QString& baseEventName) {
    if (!theAnalyticsManager || !theAnalyticsManager->m_activeIntervalSenders.contains(baseEventName)) return;
    theAnalyticsManager->m_activeIntervalSenders.take(baseEventName).stop();
    VelkLog::Log("[IntervalSender] Stopped: " + baseEventName);
}

host::Routine AnalyticsManager::sendAtIntervals(QString baseEventName, int maxEvents, float intervalSeconds) {
    for (int i = 1; i <= maxEvents; ++i) {
        co_await host::realSeconds(intervalSeconds);
        const QString name = baseEventName + "Time" + QString::number(i);
        LogEvent(name);
        VelkLog::Log(QString("[IntervalSender] Sent: %1 (%2/%3)").arg(name).arg(i).arg(maxEvents));
    }
    m_activeIntervalSenders.remove(baseEventName);
    VelkLog::Log("[IntervalSender] Completed: " + baseEventName);
}

void GamePlayTimedAnalytics::onShown() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->gamesManager || !root->gamesManager->ActiveGame) return;
    const Game& game = *root->gamesManager->ActiveGame;
    const bool online = game.GameMode == 32;
    m_activeBaseEvent = game.Name + (online ? onlineBaseEvent : offlineBaseEvent);
    AnalyticsManager::StartIntervalSender(m_activeBaseEvent, maxEvents, intervalSeconds);
    VelkLog::Log(QString("[GamePlayTimedAnalytics] Started | Mode: %1 | Event: %2")
                     .arg(online ? "Online" : "Offline", m_activeBaseEvent));
}

void GamePlayTimedAnalytics::onHidden() {
    if (m_activeBaseEvent.isEmpty()) return;
    AnalyticsManager::StopIntervalSender(m_activeBaseEvent);
    VelkLog::Log("[GamePlayTimedAnalytics] Stopped | Event: " + m_activeBaseEvent);
    m_activeBaseEvent.clear();
}
