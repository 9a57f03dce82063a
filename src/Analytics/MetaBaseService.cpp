#include "Analytics/MetaBaseService.h"

#include "Analytics/AnalyticsApi.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Json.h"
#include "Core/Records/Serializer.h"
#include "Host/Files/AppFolders.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/WorkerPool.h"
#include "Logging/VelkLog.h"
#include "Storage/GamesManager.h"

#include <QCryptographicHash>
#include <QUuid>

#include <algorithm>
#include <limits>

static QString newGuid() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

static QString connectionType() {
    switch (appDevice().info->reachability()) {
    case host::Reachability::Wifi:
        return "wifi";
    case host::Reachability::Mobile:
        return "cellular";
    case host::Reachability::None:
        break;
    }
    return "none";
}

void MetaBaseService::Initialize() {
    const host::DeviceInfo& device = *appDevice().info;
    const host::DeviceFacts& facts = device.facts();
    const QSize screen = device.screenPixels();
    m_baseRequest.DeviceGuid = facts.deviceId;
    m_baseRequest.Country = "IR";
    m_baseRequest.Language = facts.language;
    m_baseRequest.Timezone = device.timeZone();
    m_baseRequest.AppSessionId = newGuid();
    m_baseRequest.AppId = m_baseRequest.BundleId = facts.app.packageId;
    m_baseRequest.AppVersion = facts.app.version;
    m_baseRequest.AppBuild = facts.buildCode;
    m_baseRequest.InstallStore = "CafeBazaar";
    m_baseRequest.Environment = facts.debugBuild ? "development" : "production";
    m_baseRequest.Platform = facts.platform;
    m_baseRequest.OsVersion = facts.system;
    m_baseRequest.Manufacturer = facts.model.isEmpty() ? QString("unknown") : facts.model.section(' ', 0, 0);
    m_baseRequest.Model = facts.model;
    m_baseRequest.Carrier = "unknown";
    m_baseRequest.ScreenSize = QString("%1x%2").arg(screen.width()).arg(screen.height());
    m_baseRequest.EventSource = "client";
    m_baseRequest.EventOrigin = "qt";

    m_outbox =
        std::make_unique<EventOutbox>(host::persistentFolder() + "/analytics_events.json", maxStoredEvents);
    startRoutine([this] { return sendInTurn(); });
    VelkLog::Log("[MetaBaseService] Initialized");
}

host::Routine MetaBaseService::sendInTurn() {
    while (true) {
        co_await host::seconds(flushInterval);
        tick();
    }
}

void MetaBaseService::tick() {
    if (m_isSending) return;
    host::detach(m_outbox->save(), "analytics outbox");
    if (appDevice().info->reachability() == host::Reachability::None || m_outbox->count() == 0) return;
    host::detach(SendBatch(CreatePayload(m_outbox->oldest(maxBatchSize))), "analytics upload");
}

void MetaBaseService::LogEvent(const QString& eventType, const QString& category, const QString& action) {
    if (m_outbox) m_outbox->add(CreateEvent(eventType, category, action));
}

EventFlatDto MetaBaseService::CreateEvent(const QString& eventType, const QString& category,
                                          const QString& action) const {
    EventFlatDto event;
    event.EventUuid = newGuid();
    event.EventCategory = category;
    event.EventType = QString();
    event.EventAction = action;
    event.TimezoneOffsetMin = appDevice().info->utcOffsetMinutes();
    event.EventString = eventType;
    const VelkManager* root = VelkManager::Instance();
    const GamesManager* games = root ? root->gamesManager.get() : nullptr;
    if (games && games->ActiveGame && games->ActiveGame->Id <= std::numeric_limits<qint16>::max())
        event.GameId = qint16(games->ActiveGame->Id);
    if (games && games->ActiveRoom) {
        event.RoomId = games->ActiveRoom->Id;
        const auto& presents = games->ActiveRoom->Presents;
        if (!presents.isEmpty() && presents.first()) event.PresentId = presents.first()->Id;
    }
    return event;
}

AnalyticsRequestFlatDto MetaBaseService::CreatePayload(const QList<EventFlatDto>& events) const {
    AnalyticsRequestFlatDto payload = m_baseRequest;
    payload.AccountId = ownUserId();
    payload.ConnectionType = connectionType();
    payload.Events = events;
    return payload;
}

//! The batch as people read it, for the log.
static QString formatted(AnalyticsRequestFlatDto payload) {
    // The device's id is a login credential
    payload.DeviceGuid =
        QCryptographicHash::hash(payload.DeviceGuid.toUtf8(), QCryptographicHash::Sha256).toHex().left(8);
    const auto json = Json::parse(Serializer::SerializeUtf8(payload).toStdString());
    return QString::fromStdString(json.dump(2));
}

QCoro::Task<> MetaBaseService::SendBatch(AnalyticsRequestFlatDto payload) {
    const QPointer<MetaBaseService> self(this);
    m_isSending = true;
    bool accepted = false;
    try {
        if (VelkLog::ShouldEmit(VelkLogLevel::Verbose)) {
            // Without a server the same events go out every few seconds: the log holds each of them once
            AnalyticsRequestFlatDto news = payload;
            const auto last = std::ranges::find(news.Events, m_lastLogged, &EventFlatDto::EventUuid);
            const auto known = last == news.Events.end() ? 0 : last - news.Events.begin() + 1;
            news.Events.remove(0, known);
            if (known > 0)
                VelkLog::Log(QString("[MetaBaseService] PREPARING TO SEND %1 events again").arg(known));
            if (!news.Events.isEmpty()) {
                m_lastLogged = news.Events.last().EventUuid;
                auto formatting = host::onWorker([news] { return formatted(news); });
                const QString text = co_await std::move(formatting);
                VelkLog::Log("[MetaBaseService] PREPARING TO SEND:\n" + text);
            }
        }
        AnalyticsApi api{ApiContext(VelkManager::Instance())};
        auto posting = api.PostEvents(payload);
        accepted = co_await std::move(posting);
    } catch (const std::exception& error) {
        VelkLog::Error(QString("[MetaBaseService] Request Exception: ") + error.what());
    }
    if (!self) co_return;
    m_isSending = false;
    if (!accepted) {
        VelkLog::Warning("[MetaBaseService] Send failed. Retrying in next interval.");
        co_return;
    }
    m_outbox->remove(payload.Events);
    VelkLog::Log(QString("[MetaBaseService] Successfully sent %1 events.").arg(payload.Events.size()));
    auto saving = m_outbox->save();
    co_await std::move(saving);
}

void MetaBaseService::onPause(bool paused) {
    if (paused && m_outbox) m_outbox->saveNow();
}

void MetaBaseService::onQuit() {
    if (m_outbox) m_outbox->saveNow();
}
