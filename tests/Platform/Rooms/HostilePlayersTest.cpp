#include "Player.h"

#include "Core/Records/Message.h"

namespace seats = platform::seats;

class HostilePlayersTest : public testing::Test {
protected:
    void step(double seconds) {
        for (; seconds > 0; seconds -= 0.5) {
            world.server.clock.advance(TimeSpan::fromSeconds(0.5));
            world.hall.advance();
        }
    }
    platform::World world{{.accessTokenLife = std::chrono::hours(24), .console = [](const QString&) {}}};
};

TEST_F(HostilePlayersTest, ARoomIsNotFloodedWithStickers) {
    Player sara{world, "sara"}, reza{world, "reza"};
    sara.send(TodoEnum::CreateRoom, ::Room{.GameId = 7, .ChestId = 1}, ::Present{.UserId = sara.id});
    reza.send(TodoEnum::CreatePresent, ::Present{.RoomId = sara.roomId()});
    for (int i = 0; i < 20; ++i)
        sara.send(TodoEnum::GamesSticker, ::StickerAction{.Id = 4});
    EXPECT_EQ(sara.reply(TodoEnum::GamesSticker), "no response");
    reza.received.clear();
    sara.send(TodoEnum::GamesSticker, ::StickerAction{.Id = 4});
    EXPECT_TRUE(sara.reply(TodoEnum::GamesSticker).starts_with("429"));
    EXPECT_FALSE(reza.last(TodoEnum::GamesSticker));
    step(10);
    sara.send(TodoEnum::GamesSticker, ::StickerAction{.Id = 4});
    EXPECT_TRUE(reza.last(TodoEnum::GamesSticker));
}

TEST_F(HostilePlayersTest, ADeviceThatIsTakenOffLosesItsConnection) {
    Player phone{world, "phone"}, other{world, "other"};
    const auto ask = [&](const char* method, const QString& path) {
        platform::Call call{.method = method, .path = path, .bearer = phone.token().toUtf8()};
        return world.server.routes.handle(call);
    };
    const auto devices =
        Serializer::Deserialize<QList<UserDeviceDto>>(ask("GET", u"/api/v2/auth/devices"_s).body);
    ASSERT_EQ(devices.size(), 1);
    EXPECT_EQ(ask("POST", u"/api/v2/auth/devices/%1/unmap"_s.arg(devices[0].id)).status, 204);
    EXPECT_TRUE(phone.isEnded);
    EXPECT_FALSE(other.isEnded);
}

TEST_F(HostilePlayersTest, TheMachinesClockMayBeSetBack) {
    Player sara{world, "sara"}, reza{world, "reza"};
    sara.quickMatch();
    reza.send(TodoEnum::CreateRoom, ::Room{.GameId = 7, .ChestId = 1}, ::Present{.UserId = reza.id});
    reza.disconnect();
    world.server.clock.set(-TimeSpan(TimeSpan::TicksPerDay));
    step(30);
    EXPECT_TRUE(seats::isPlaying(*sara.room()));
    EXPECT_FALSE(reza.room());
    // Also in the middle of a game, for somebody whose time runs out
    sara.received.clear();
    world.server.clock.set(-TimeSpan(2 * TimeSpan::TicksPerDay));
    step(70);
    EXPECT_TRUE(sara.last(TodoEnum::Backgammon_DoneConfirmFromServer));
}

TEST(RegularsTest, HoweverManyComeThereIsNoStandstill) {
    platform::World world{{.hasResidents = true, .console = [](const QString&) {}}};
    std::vector<std::unique_ptr<Player>> crowd;
    for (int i = 0; i < 100; ++i)
        crowd.push_back(std::make_unique<Player>(world, "crowd" + QByteArray::number(i)));
    const auto step = [&] {
        world.server.clock.advance(TimeSpan::fromSeconds(1));
        world.hall.advance();
        for (const auto& player : crowd)
            player->acknowledge();
    };
    for (int round = 0; round < 2; ++round) {
        std::set<qint64> taken;
        for (const auto& player : crowd) {
            step();
            const auto rooms = world.hall.rooms.all();
            const auto free = std::find_if(rooms.begin(), rooms.end(), [&](const auto& entry) {
                return !seats::isStarted(*entry.second) && seats::firstFree(*entry.second) >= 0 &&
                       !taken.contains(entry.first);
            });
            // When the regulars are all busy, people have rooms of their own
            if (free == rooms.end())
                player->send(TodoEnum::CreateRoom, ::Room{.GameId = 7, .ChestId = 1},
                             ::Present{.UserId = player->id});
            else
                player->send(TodoEnum::CreatePresent, ::Present{.RoomId = free->first});
            ASSERT_TRUE(player->room());
            player->send(TodoEnum::PresentSeatTrue, player->place(seats::firstFree(*player->room())));
            taken.insert(player->roomId());
        }
        EXPECT_EQ(taken.size(), crowd.size());
        for (const auto& player : crowd)
            player->send(TodoEnum::PeresentExitRoom, player->place());
        step();
    }
    for (int i = 0; i < 10; ++i)
        step();
    crowd[0]->send(TodoEnum::GetRoomPeresentUser);
    EXPECT_FALSE(crowd[0]->listed<::Room>(TodoEnum::GetRoomPeresentUser, 0).isEmpty());
}
