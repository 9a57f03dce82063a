#pragma once

#include "Core/Records/Game.h"
#include "Core/Records/Room.h"

// Bodies of the requests about the signed-in user, the game catalogue and rooms.

//! Changes the members that are present.
struct UpdateMeRequest {
    Q_GADGET
    FIELD(QString, username);
    FIELD(QString, name);
    FIELD(std::optional<DateTime>, birthDate);
    FIELD(std::optional<quint8>, gender);
    FIELD(QString, avatar);
    FIELD(std::optional<int>, gameContentId);
    FIELD(QString, description);
    FIELD(std::optional<int>, profilePictureId);
};

struct UpdateSettingsRequest {
    Q_GADGET
    FIELD(std::optional<bool>, soundEffect);
    FIELD(std::optional<bool>, music);
};

struct AddSessionV2Request {
    Q_GADGET
    FIELD(std::optional<int>, bundleVersionCode);
};

struct GameConfigResponse {
    Q_GADGET
    FIELD(List<std::shared_ptr<::Game>>, Games);
    FIELD(List<::RoomConfigDefault>, RoomConfigDefaults);
    FIELD(List<::QuickMatchConfig>, QuickMatchConfigs);
};

//! Where the signed-in user is.
struct CurrentRoomResponse {
    Q_GADGET
    FIELD(bool, InRoom) = false;
    FIELD(QString, Phase); //!< "playing" and "closed" have a meaning here; any other one waits
    FIELD(std::shared_ptr<::Room>, Room);
    FIELD(std::shared_ptr<::Present>, Present);
};
