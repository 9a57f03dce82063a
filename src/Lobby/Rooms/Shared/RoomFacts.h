#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Game.h"

#include <QVariantMap>

//! What the room screens show about a room's settings, ready for `RoomBadges` and `ChestPicture` in QML.
namespace lobby {

//! `turnTime` in seconds, `rounds`, `bots`, `difficulty`, `chat`, `voice`, `show` and `level`. A fact that is
//! not to be shown is missing.
QVariantMap roomFacts(const Room& room, const Game* game);

//! The chests that the game offers, in the catalogue's order.
List<Chest> chestsOf(const Game* game);
//! `id`, `name`, `price` and `position` among the game's chests; empty when the game doesn't offer this one.
QVariantMap chestFacts(std::optional<int> chestId, const Game* game);

} // namespace lobby
