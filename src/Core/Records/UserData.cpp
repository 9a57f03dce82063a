/*
 * Finds a game's row among the room defaults, and copies the user data without its token.
 */
#include "Core/Records/UserData.h"

const ::RoomConfigDefault* UserData::RoomDefaultsOf(int gameId) const {
    for (const ::RoomConfigDefault& row : roomConfigDefault)
        if (row.GameId == gameId) return &row;
    return nullptr;
}

::UserData UserData::CloneForCatalogSave() const {
    ::UserData copy = *this;
    copy.token.reset();
    return copy;
}
