/*
 * Picks out the messages that concern the waiting room and fills in the users its places lack.
 * Recognising bots and naming them both rest on the manager's current bot list.
 */
#include "Lobby/Rooms/Waiting/WaitingRoomNews.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"

#include <algorithm>

namespace lobby {

bool isWaitingRoomNews(const ObjectForSend& message) {
    return isRoomNews(message) || message.code() == TodoEnum::RoomGameStart;
}

// Points into the manager's own list, so the result holds only until that list changes.
static const Bot* findBot(int userId) {
    const List<Bot>& bots = VelkManager::Instance()->BotList;
    const auto found = std::find_if(bots.begin(), bots.end(), [=](const Bot& bot) {
        return bot.UserId == userId || (bot.user && bot.user->Id == userId);
    });
    return found == bots.end() ? nullptr : &*found;
}

bool isBot(int userId) { return findBot(userId) != nullptr; }

static std::shared_ptr<User> knownUser(const Room* before, int userId) {
    if (userId == ownUserId()) return VelkManager::Instance()->userData->user;
    if (before)
        for (const auto& present : before->Presents)
            if (present && present->UserId == userId && present->user) return present->user;
    const Bot* bot = findBot(userId);
    return bot ? bot->user : nullptr;
}

// A place that has a user keeps it, and one that nobody knows stays without. The room is const,
// but its places are held by pointer and do change.
void keepUsers(const Room* before, const Room& now) {
    for (const auto& present : now.Presents)
        if (present && !present->user) present->user = knownUser(before, present->UserId);
}

} // namespace lobby
