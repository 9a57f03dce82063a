#include "platform/Rooms/RoomRules.h"

#include "platform/Games/Catalogue.h"
#include "platform/Rooms/Seats.h"
#include "platform/Server/Reply.h"

using namespace Qt::StringLiterals;

namespace platform::roomrules {

static const GameFacts* facts(int game) {
    for (const GameFacts& known : catalogue::games())
        if (known.onlineId == game && known.isOnline) return &known;
    return nullptr;
}

static List<GameLength> lengths(int game) {
    for (const auto& known : catalogue::gameConfig().Games)
        if (known->Id == game) return known->gameLengths;
    return {};
}

bool isPlayable(int game) { return facts(game); }

::Room usual(int game) {
    ::Room room;
    room.GameId = game;
    for (const RoomConfigDefault& defaults : catalogue::gameConfig().RoomConfigDefaults) {
        if (defaults.GameId != game) continue;
        room.TakeDefaults(defaults);
        room.IsBot = defaults.IsBot;
        room.IsQuickMatch = false;
    }
    return room;
}

const Chest* chest(int id) {
    for (const Chest& known : catalogue::chests().Chests)
        if (known.Id == id) return &known;
    return nullptr;
}

static bool isOffered(int chest, int game) {
    for (const ChestGame& offer : catalogue::chests().ChestGames)
        if (offer.ChestId == chest && offer.GameId == game) return true;
    return false;
}

::Room chosen(const ::Room& wanted) {
    const GameFacts* game = facts(wanted.GameId);
    if (!game) throw Refusal{400, 0, u"Unknown Game"_s};
    const int stake = wanted.ChestId.value_or(0);
    if (stake && !isOffered(stake, wanted.GameId)) throw Refusal{400, 0, u"Unknown Chest"_s};

    ::Room room = usual(wanted.GameId);
    room.ChestId = stake;
    if (game->players.contains(seats::count(wanted))) room.MaxPlayerNumber = 1 << seats::count(wanted);
    if (game->rounds.contains(wanted.GameRound.value_or(0))) room.GameRound = wanted.GameRound;
    for (const GameLength& length : lengths(wanted.GameId))
        if (length.Id == wanted.GameLengthId) room.GameLengthId = wanted.GameLengthId;
    if (wanted.RoomLevel >= 0) room.RoomLevel = wanted.RoomLevel;
    for (const auto flag :
         {&::Room::IsPrivate, &::Room::IsChat, &::Room::IsVoice, &::Room::IsShow, &::Room::IsBot})
        if (wanted.*flag) room.*flag = wanted.*flag;
    return room;
}

int turnLength(const ::Room& room) {
    for (const GameLength& length : lengths(room.GameId))
        if (length.Id == room.GameLengthId && length.LengthTime > 0) return length.LengthTime;
    return 30000;
}

} // namespace platform::roomrules
