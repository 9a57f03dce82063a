#include "Lobby/Rooms/Shared/RoomFacts.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/Helper.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace lobby {

const GameFacts* addedOnlineGame(int id) {
    using namespace GameIds;
    constexpr int known[] = {TicTacToe, SnakesAndLadders, Mensch, Backgammon, Hokm,
                             Shelem,    Spades,           BeDel,  Uno,        Mafia};
    const GameFacts* game = std::ranges::count(known, id) ? nullptr : GameFacts::find(id);
    return game && game->onlineId == id && game->isOnline ? game : nullptr;
}

QVariantMap roomFacts(const Room& room, const Game* game) {
    QVariantMap facts;
    if (game && room.GameLengthId) {
        const auto length = std::find_if(game->gameLengths.begin(), game->gameLengths.end(),
                                         [&room](const auto& row) { return row.Id == room.GameLengthId; });
        if (length != game->gameLengths.end()) facts[u"turnTime"_s] = length->LengthTime / 1000;
    }
    if (room.GameRound.value_or(0) != 0) facts[u"rounds"_s] = *room.GameRound;
    if (room.IsBot.value_or(false)) {
        facts[u"bots"_s] = true;
        if (room.DifficultyGrade) facts[u"difficulty"_s] = *room.DifficultyGrade;
    }
    for (const auto& [name, value] :
         {std::pair(u"chat"_s, room.IsChat), {u"voice"_s, room.IsVoice}, {u"show"_s, room.IsShow}})
        if (value.value_or(false)) facts[name] = true;
    if (room.RoomLevel) facts[u"level"_s] = u"+%1"_s.arg(*room.RoomLevel);
    return facts;
}

List<Chest> chestsOf(const Game* game) {
    const UserData& data = *VelkManager::Instance()->userData;
    return Helper::GetChestListFromChestGameList(Helper::GetChestGameListFromGame(game, data.chestGame),
                                                 data.chest);
}

QVariantMap chestFacts(std::optional<int> chestId, const Game* game) {
    const List<Chest> chests = chestsOf(game);
    for (int position = 0; position < chests.size(); ++position) {
        const Chest& chest = chests[position];
        if (chest.Id != chestId.value_or(0)) continue;
        return {{u"id"_s, chest.Id},
                {u"name"_s, chest.Name},
                {u"price"_s, chest.Price ? QVariant(*chest.Price) : QVariant()},
                {u"position"_s, position}};
    }
    return {};
}

} // namespace lobby
