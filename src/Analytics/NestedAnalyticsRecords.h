#pragma once

// A batch of analytics events in its nested form. The app sends the flat one, see AnalyticsRecords.h.

#include "Core/Records/Field.h"

struct UserContextDto {
    Q_GADGET
    FIELD(QString, DeviceGuid);
    FIELD(QString, AccountId);
    FIELD(QString, Country);
    FIELD(QString, Language);
    FIELD(QString, Timezone);
};

struct SessionContextDto {
    Q_GADGET
    FIELD(QString, AppSessionId);
};

struct AppContextDto {
    Q_GADGET
    FIELD(QString, AppId);
    FIELD(QString, BundleId);
    FIELD(QString, AppVersion);
    FIELD(QString, AppBuild);
    FIELD(QString, InstallStore);
    FIELD(QString, Environment);
};

struct DeviceDto {
    Q_GADGET
    FIELD(QString, Platform);
    FIELD(QString, OsVersion);
    FIELD(QString, Manufacturer);
    FIELD(QString, Model);
    FIELD(QString, ConnectionType);
    FIELD(QString, Carrier);
    FIELD(QString, ScreenSize);
};

struct DeviceContextDto {
    Q_GADGET
    FIELD(std::optional<::DeviceDto>, Device);
};

struct EventSourceDto {
    Q_GADGET
    FIELD(QString, EventSource);
    FIELD(QString, EventOrigin);
};

struct StaticContextDto {
    Q_GADGET
    FIELD(std::optional<::UserContextDto>, UserContext);
    FIELD(std::optional<::SessionContextDto>, SessionContext);
    FIELD(std::optional<::AppContextDto>, AppContext);
    FIELD(std::optional<::DeviceContextDto>, DeviceContext);
    FIELD(std::optional<::EventSourceDto>, EventSource);
};

struct EventIdentityDto {
    Q_GADGET
    FIELD(int, SchemaVersion) = 0;
    FIELD(QString, EventUuid);
    FIELD(QString, EventCategory);
    FIELD(QString, EventType);
    FIELD(QString, EventAction);
};

struct TimestampDto {
    Q_GADGET
    FIELD(qint64, ClientTsMs) = 0;
    FIELD(QString, ServerTs);
    FIELD(int, TimezoneOffsetMin) = 0;
};

struct EventPropertiesGeneralDto {
    Q_GADGET
    FIELD(QString, GameId);
    FIELD(QString, RoomId);
    FIELD(QString, PresentId);
};

struct EventPropertiesSpecificDto {
    Q_GADGET
    FIELD(QString, EventString);
};

struct EventDto {
    Q_GADGET
    FIELD(std::optional<::EventIdentityDto>, EventIdentity);
    FIELD(std::optional<::TimestampDto>, Timestamp);
    FIELD(std::optional<::EventPropertiesGeneralDto>, EventPropertiesGeneral);
    FIELD(std::optional<::EventPropertiesSpecificDto>, EventPropertiesSpecific);
};

struct DynamicPayloadDto {
    Q_GADGET
    FIELD(List<::EventDto>, Events);
};

struct AnalyticsRequestDto {
    Q_GADGET
    FIELD(std::optional<::StaticContextDto>, StaticContext);
    FIELD(std::optional<::DynamicPayloadDto>, DynamicPayload);
};
