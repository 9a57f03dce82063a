#include "Games/Kit/BotSeats.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Logging/VelkLog.h"

#include <set>

using namespace Qt::StringLiterals;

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

//! In the server's order, but those who look like the user or a bot before them come last.
static List<std::shared_ptr<User>> botsByFace(const VelkManager& root) {
    List<std::shared_ptr<User>> bots, doubles;
    std::set<QString> faces{root.userData->user->Avatar};
    for (const Bot& bot : root.BotList)
        if (bot.user) (faces.insert(bot.user->Avatar).second ? bots : doubles).append(bot.user);
    bots.append(doubles);
    return bots;
}

void Table::seatBots(Room& room, int seats) {
    const VelkManager* root = VelkManager::Instance();
    const List<std::shared_ptr<User>> bots = botsByFace(*root);
    if (bots.isEmpty()) VelkLog::Error(u"List Bot Is Null,Create a Bot Random Or Get List Bot"_s);

    room.Presents = List<std::shared_ptr<Present>>::emptyList();
    std::set<int> ids;
    for (int chair = 0; chair < seats; ++chair) {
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
        room.Presents.append(present);
    }
}
