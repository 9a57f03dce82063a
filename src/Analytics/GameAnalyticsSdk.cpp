#include "Analytics/GameAnalyticsSdk.h"

#include "Logging/VelkLog.h"

static std::shared_ptr<GameAnalyticsSdk>& inUse() {
    static std::shared_ptr<GameAnalyticsSdk> sdk = std::make_shared<RecordingGameAnalytics>();
    return sdk;
}

GameAnalyticsSdk& GameAnalyticsSdk::current() { return *inUse(); }
void GameAnalyticsSdk::use(std::shared_ptr<GameAnalyticsSdk> sdk) { inUse() = std::move(sdk); }

void RecordingGameAnalytics::Initialize() {
    if (initialized++ == 0)
        VelkLog::Info("[Analytics] Local recorder: game-analytics events stay on this device");
}

void RecordingGameAnalytics::NewDesignEvent(const QString& name) {
    constexpr int kept = 1000;
    if (events.size() >= kept) events.removeFirst();
    events.append(name);
}
