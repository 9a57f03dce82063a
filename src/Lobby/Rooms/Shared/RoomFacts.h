#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Game.h"
#include "Core/Records/GameFacts.h"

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

//! The facts of a game whose online entry has this id. The room screens follow them, except for the games of
//! GameIds, which they know one by one: null for these.
const GameFacts* addedOnlineGame(int id);

} // namespace lobby
