#include "Network/Socket/Services/LobbyRequests.h"
#include "Core/Records/Game.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

using namespace Network;

namespace {

class Requests : public LobbyRequests {
public:
    using LobbyRequests::LobbyRequests;
    QStringList sent;

protected:
    void post(const ObjectForSend& message) override {
        QStringList line{QString::number(message.todo), QString::number(message.state[0])};
        for (qsizetype i = 0; i < message.objectData.size(); ++i)
            line << message.objectDataType[i] + message.objectData[i];
        sent << line.join(' ');
    }
};

TEST(LobbyRequests, CarryCodePlaceAndPayloads) {
    const auto data = std::make_shared<UserData>();
    data->user = std::make_shared<User>();
    data->user->Id = 7;
    RoomConfigDefault defaults;
    defaults.GameId = 13;
    data->roomConfigDefault = {defaults};
    Requests requests([&] { return data; });

    const auto room = std::make_shared<Room>();
    room->Id = 5;
    room->GameId = 13;
    room->CreatorUser = data->user;
    const auto present = std::make_shared<Present>();
    present->Id = 9;
    const auto game = std::make_shared<Game>();
    game->Id = 13;
    Message chat;

    requests.GetRoom(20);
    requests.GetRunningGameRoom(7);
    requests.AddBot(room, present, 42);
    requests.ExitRoom(room);
    requests.QuickMatch(game);
    requests.ChatInGameAction(chat, room);
    requests.CreateRoom(nullptr);
    requests.CreateRoom(room);
    const QStringList expected{
        R"(112 3000)",
        R"(120 2002)",
        R"(180 2401 Present{"Id":9,"RoomId":0,"UserId":0} int42)",
        R"(173 2401 Present{"Id":0,"RoomId":5,"UserId":7})",
        R"(161 2401 Room{"Id":0,"GameId":13,"CreatorUserId":7,"ChestId":0} Present{"Id":0,"RoomId":0,"UserId":7})",
    };
    EXPECT_EQ(requests.sent.first(5), expected);
    EXPECT_TRUE(requests.sent[5].startsWith("100101 2410 Message{")) << requests.sent[5].toStdString();
    EXPECT_TRUE(requests.sent[5].contains(R"("RoomId":5)"));
    EXPECT_EQ(
        requests.sent.mid(6),
        QStringList{
            R"(151 2401 Room{"Id":0,"GameId":13,"CreatorUserId":0} )"
            R"(Present{"Id":0,"RoomId":0,"UserId":7,"ChairNumber":255,"IsSeat":false,"IsReady":false})"});
    EXPECT_FALSE(room->CreatorUser);
}

} // namespace
