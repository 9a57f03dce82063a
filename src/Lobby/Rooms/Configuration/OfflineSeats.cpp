#include "Lobby/Rooms/Configuration/OfflineSeats.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/BotApi.h"

#include <algorithm>
#include <set>

using namespace Qt::StringLiterals;

namespace lobby {

//! Ids of people and places that the server knows nothing of.
static int madeUpId() { return Utility::RandomNumber(2147482647, 2147483647); }

static std::shared_ptr<User> CreateUserBot() {
    auto bot = std::make_shared<User>();
    bot->Id = madeUpId();
    bot->Username = bot->Name = u"Bot%1"_s.arg(bot->Id);
    bot->Description = u"VelkBot"_s;
    bot->UserCoin = Utility::RandomNumber(0, 1300000);
    bot->UserLevel = Utility::RandomNumber(0, 200000);
    bot->UserGem = Utility::RandomNumber(0, 200000);
    return bot;
}

static QCoro::Task<> CheckBotList() {
    VelkManager* root = VelkManager::Instance();
    if (!root->BotList.isEmpty()) co_return;
    const auto bots = co_await root->botApi->GetAllBot();
    if (!bots.isEmpty()) root->BotList = bots;
}

QCoro::Task<> seatOfflinePlayers(std::shared_ptr<Game> game) {
    static constexpr int SeatedInLobby[] = {2, 4, 6, 8, 10, 12, 14, 26};
    if (std::ranges::count(SeatedInLobby, game->Id) == 0) co_return;
    co_await CheckBotList();
    const VelkManager* root = VelkManager::Instance();
    List<std::shared_ptr<User>> bots;
    for (const Bot& bot : root->BotList)
        if (bot.user) bots.append(bot.user);
    if (bots.isEmpty()) VelkLog::Error(u"List Bot Is Null,Create a Bot Random Or Get List Bot"_s);

    Room& room = *game->room;
    room.Presents = List<std::shared_ptr<Present>>::emptyList();
    game->players.clear();
    std::set<int> ids;
    for (int chair = 0; chair < std::max(1, seatCount(room)); ++chair) {
        const auto player = chair == 0       ? root->userData->user
                            : bots.isEmpty() ? CreateUserBot()
                                             : bots[(chair - 1) % bots.size()];
        auto present = std::make_shared<Present>();
        do
            present->Id = madeUpId();
        while (!ids.insert(int(present->Id)).second);
        present->RoomId = room.Id;
        present->UserId = player->Id;
        present->ChairNumber = quint8(chair);
        present->IsSeat = present->IsReady = true;
        present->user = player;
        game->players.append(player);
        room.Presents.append(present);
    }
}

} // namespace lobby
