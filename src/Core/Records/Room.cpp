#include "Core/Records/Room.h"

#include "Core/Records/Game.h"
#include "Core/Records/UserData.h"

#include <stdexcept>

std::shared_ptr<::Room> Room::CreateRoom(const ::Game& game, const ::UserData& userData) {
    const RoomConfigDefault* defaults = userData.RoomDefaultsOf(game.Id);
    if (!defaults) throw std::out_of_range("no room defaults for game " + std::to_string(game.Id));

    auto room = std::make_shared<::Room>();
    room->GameId = game.Id;
    room->CreatorUserId = userData.user ? userData.user->Id : 0;
    room->RoomLevel = defaults->RoomLevel;
    room->IsPrivate = defaults->IsPrivate;
    room->IsChat = defaults->IsChat;
    room->IsVoice = defaults->IsVoice;
    room->IsShow = defaults->IsShow;
    room->MinPlayerNumber = defaults->MinPlayerNumber;
    room->MaxPlayerNumber = defaults->MaxPlayerNumber;
    room->GameMode = defaults->GameMode;
    room->DifficultyGrade = defaults->DifficultyGrade;
    room->GameType = defaults->GameType;
    room->GameRound = defaults->GameRound;
    room->GameLengthId = defaults->GameLengthId;
    room->ChestId = defaults->ChestId;
    // Bots, quick match and the first chair are settled by whoever opens the room
    return room;
}
