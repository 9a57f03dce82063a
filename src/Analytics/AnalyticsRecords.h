#pragma once

#include "Core/Records/Field.h"

//! One analytics event, as the outbox file and the server know it. Its name travels in EventString.
struct EventFlatDto {
    Q_GADGET
    FIELD(int, SchemaVersion) = 1;
    FIELD(QString, EventUuid) = QStringLiteral("");
    FIELD(QString, EventCategory) = QStringLiteral("");
    FIELD(QString, EventType) = QStringLiteral("");
    FIELD(QString, EventAction) = QStringLiteral("");
    FIELD(DateTime, ClientTsMs) = DateTime::utcNow(); //!< a date-time, whatever its name says
    FIELD(std::optional<DateTime>, ServerTs);
    FIELD(std::optional<int>, TimezoneOffsetMin) = 0;
    FIELD(std::optional<qint16>, GameId);
    FIELD(std::optional<qint64>, RoomId);
    FIELD(std::optional<qint64>, PresentId);
    FIELD(QString, EventString) = QStringLiteral("");
};

//! A batch of events with what holds for all of them.
struct AnalyticsRequestFlatDto {
    Q_GADGET
    FIELD(QString, DeviceGuid) = QStringLiteral("");
    FIELD(int, AccountId) = 0;
    FIELD(QString, Country) = QStringLiteral("");
    FIELD(QString, Language) = QStringLiteral("");
    FIELD(QString, Timezone) = QStringLiteral("");
    FIELD(QString, AppSessionId) = QStringLiteral("");
    FIELD(QString, AppId) = QStringLiteral("");
    FIELD(QString, BundleId) = QStringLiteral("");
    FIELD(QString, AppVersion) = QStringLiteral("");
    FIELD(QString, AppBuild) = QStringLiteral("");
    FIELD(QString, InstallStore) = QStringLiteral("");
    FIELD(QString, Environment) = QStringLiteral("");
    FIELD(QString, Platform) = QStringLiteral("");
    FIELD(QString, OsVersion) = QStringLiteral("");
    FIELD(QString, Manufacturer) = QStringLiteral("");
    FIELD(QString, Model) = QStringLiteral("");
    FIELD(QString, ConnectionType) = QStringLiteral("");
    FIELD(QString, Carrier) = QStringLiteral("");
    FIELD(QString, ScreenSize) = QStringLiteral("");
    FIELD(QString, EventSource) = QStringLiteral("");
    FIELD(QString, EventOrigin) = QStringLiteral("");
    FIELD(QList<::EventFlatDto>, Events);
};
