/*
 * Builds a room from a game's default settings and the signed-in user, and compiles the JSON
 * shapes of Room and Present.
 */
#include "Core/Records/Room.h"

#include "Core/Records/Game.h"
#include "Core/Records/Shape.h"
#include "Core/Records/UserData.h"

#include <stdexcept>

std::shared_ptr<::Room> Room::CreateRoom(const ::Game& game, const ::UserData& userData) {
    const RoomConfigDefault* defaults = userData.RoomDefaultsOf(game.Id);
    if (!defaults) throw std::out_of_range("no room defaults for game " + std::to_string(game.Id));

    auto room = std::make_shared<::Room>();
    room->GameId = game.Id;
    // Without a user the creator is 0. CreatorUser stays null either way.
    room->CreatorUserId = userData.user ? userData.user->Id : 0;
    room->TakeDefaults(*defaults);
    // Bots, quick match and the first chair are settled by whoever opens the room
    return room;
}

// Empty optionals are copied too, so a default without a value clears what the room had before.
void Room::TakeDefaults(const RoomConfigDefault& defaults) {
    RoomLevel = defaults.RoomLevel;
    IsPrivate = defaults.IsPrivate;
    IsChat = defaults.IsChat;
    IsVoice = defaults.IsVoice;
    IsShow = defaults.IsShow;
    MinPlayerNumber = defaults.MinPlayerNumber;
    MaxPlayerNumber = defaults.MaxPlayerNumber;
    GameMode = defaults.GameMode;
    DifficultyGrade = defaults.DifficultyGrade;
    GameType = defaults.GameType;
    GameRound = defaults.GameRound;
    GameLengthId = defaults.GameLengthId;
    ChestId = defaults.ChestId;
}

// Shape.h declares these four as extern templates, so sources that include it do not instantiate
// them; without these lines, linking their uses would fail.
template const records::Shape* records::shapeOf<Room>();
template const records::Shape* records::shapeOf<std::shared_ptr<Room>>();
template const records::Shape* records::shapeOf<Present>();
template const records::Shape* records::shapeOf<std::shared_ptr<Present>>();
