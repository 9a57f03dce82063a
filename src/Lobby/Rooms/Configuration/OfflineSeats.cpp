/*
 * Seats bots around the user in an offline game's room and copies the seating into the game's
 * player list.
 */
#include "Lobby/Rooms/Configuration/OfflineSeats.h"

#include "Core/App/VelkManager.h"
#include "Games/Kit/BotSeats.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Network/Api/WebApiClient/BotApi.h"

#include <algorithm>

namespace lobby {

static QCoro::Task<> CheckBotList() {
    VelkManager* root = VelkManager::Instance();
    if (!root->BotList.isEmpty()) co_return;
    const auto bots = co_await root->botApi->GetAllBot();
    // An empty answer is not stored, so the next game asks again.
    if (!bots.isEmpty()) root->BotList = bots;
}

// The shared pointer is taken by value and keeps the game alive while the coroutine waits.
QCoro::Task<> seatOfflinePlayers(std::shared_ptr<Game> game) {
    static constexpr int SeatedInLobby[] = {2, 4, 6, 8, 10, 12, 14, 26};
    if (std::ranges::count(SeatedInLobby, game->Id) == 0) co_return;
    co_await CheckBotList();
    Table::seatBots(*game->room, std::max(1, seatCount(*game->room)));
    // Cleared first, or a second start would list everyone twice.
    game->players.clear();
    for (const auto& present : game->room->Presents)
        game->players.append(present->user);
}

} // namespace lobby
