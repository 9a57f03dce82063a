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

static void keep(QStringList& list, const QString& entry) {
    constexpr int kept = 1000;
    if (list.size() >= kept) list.removeFirst();
    list.append(entry);
}

void RecordingGameAnalytics::NewDesignEvent(const QString& name, const QVariantMap& fields) {
    keep(events, name);
    lastFields = fields;
}

void RecordingGameAnalytics::NewValuedDesignEvent(const QString& name, float value) {
    NewDesignEvent(name, {{QStringLiteral("value"), value}});
}

void RecordingGameAnalytics::NewProgressionEvent(ProgressionStatus status, const QStringList& progression) {
    const char* step = status == ProgressionStatus::Start      ? "Start:"
                       : status == ProgressionStatus::Complete ? "Complete:"
                                                               : "Fail:";
    keep(progressions, step + progression.join(':'));
}

void RecordingGameAnalytics::NewBusinessEvent(const QString& currency, int amount, const QString& itemType,
                                              const QString& itemId, const QString& cartType) {
    keep(purchases, QStringList{currency, QString::number(amount), itemType, itemId, cartType}.join(' '));
}
