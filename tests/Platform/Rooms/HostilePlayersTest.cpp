#include "Player.h"

#include "Core/Records/GameIds.h"
#include "Core/Records/Message.h"
#include "Core/Records/Model/Referral.h"
#include "GameLogic/Mafia/MafiaAction.h"

namespace seats = platform::seats;

class HostilePlayersTest : public testing::Test {
protected:
    void step(double seconds) {
        for (; seconds > 0; seconds -= 0.5) {
            world.server.clock.advance(TimeSpan::fromSeconds(0.5));
            world.hall.advance();
        }
    }
    platform::World world{{.accessTokenLife = std::chrono::hours(72), .console = [](const QString&) {}}};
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
    sara.send(TodoEnum::GamesSticker,
              ::StickerAction{.Id = 4, .Name = QString(900, u'x'), .IdGameContent = 7});
    ASSERT_TRUE(reza.last(TodoEnum::GamesSticker));
    const auto shown =
        Serializer::Deserialize<::StickerAction>(reza.last(TodoEnum::GamesSticker)->objectData[0]);
    EXPECT_EQ(shown.Name, u"love"_s);
    EXPECT_FALSE(shown.IdGameContent);
    for (const qint64 id : {0, 13}) {
        sara.send(TodoEnum::GamesSticker, ::StickerAction{.Id = id, .Name = u"unheard of"_s});
        EXPECT_EQ(sara.reply(TodoEnum::GamesSticker), "400 Unknown Sticker");
    }
}

// What is written at a table reaches everybody
TEST_F(HostilePlayersTest, AtAMafiaTableNobodyWritesAtNightNorAfterHisDeath) {
    Player sara{world, "sara"}, reza{world, "reza"};
    QString phase;
    world.hall.matches.onVoiceRule([&](qint64, const QString& now, const auto&) { phase = now; });
    const auto begin = [&] {
        phase.clear();
        for (Player* player : {&sara, &reza}) {
            player->game = GameIds::Mafia;
            player->quickMatch(0);
        }
        sara.send(TodoEnum::FillFullRobot, sara.place());
        step(1);
        ASSERT_TRUE(sara.room() && seats::isPlaying(*sara.room()));
        ASSERT_EQ(sara.room(), reza.room());
    };
    const auto mayWrite = [&](Player& who) {
        who.send(TodoEnum::AddMessage, ::Message{.RoomId = who.roomId(), .Body = u"من"_s});
        const bool writes = who.reply(TodoEnum::AddMessage) == "no response";
        who.send(TodoEnum::GamesSticker, ::StickerAction{.Id = 4});
        EXPECT_EQ(who.reply(TodoEnum::GamesSticker) == "no response", writes);
        platform::Call call{.method = "POST",
                            .path = u"/api/v2/rooms/%1/messages"_s.arg(who.roomId()),
                            .bearer = who.token().toUtf8()};
        call.contentType = "application/json";
        call.body = R"({"typeId":11,"stickerId":101})";
        EXPECT_EQ(world.server.routes.handle(call).status, writes ? 200 : 403);
        return writes;
    };
    const auto passTo = [&](const QString& next) {
        for (int steps = 0; steps < 20'000 && phase != next && phase != u"FinishGame"; ++steps) {
            step(0.5);
            sara.acknowledge();
            reza.acknowledge();
        }
        return phase == next;
    };
    const auto isDead = [](const Player& player) {
        const ObjectForSend* turn = player.last(TodoEnum::Mafia_Server_TalkTurnedPlayer);
        if (!turn) return false;
        const auto seats =
            Serializer::Deserialize<gamelogic::MafiaAction>(turn->objectData[0]).PlayersSnapshot;
        return seats[*player.present()->ChairNumber].Health ==
               gamelogic::Mafia_PlayerTypes::PlayerHealthState::Dead;
    };
    bool isSaraDead = false, isRezaDead = false;
    for (int days = 0; !isSaraDead && !isRezaDead; ++days) {
        ASSERT_LT(days, 100);
        if (phase.isEmpty() || phase == u"FinishGame") { // both may survive
            ASSERT_NO_FATAL_FAILURE(begin());
        }
        if (!passTo(u"DayTalking"_s)) continue;
        isSaraDead = isDead(sara);
        isRezaDead = isDead(reza);
        EXPECT_EQ(mayWrite(sara), !isSaraDead);
        EXPECT_EQ(mayWrite(reza), !isRezaDead);
        EXPECT_FALSE(passTo(u"Night"_s) && mayWrite(sara));
    }
    ASSERT_TRUE(passTo(u"FinishGame"_s));
    EXPECT_TRUE(mayWrite(sara) && mayWrite(reza));
    world.hall.matches.onVoiceRule({});
}

TEST_F(HostilePlayersTest, NobodyCountsTheirWayIntoAPrivateRoom) {
    Player sara{world, "sara"}, reza{world, "reza"};
    sara.send(TodoEnum::CreateRoom, ::Room{.GameId = 7, .IsPrivate = true, .IsShow = true, .ChestId = 1},
              ::Present{.UserId = sara.id});
    const ::Present there{.RoomId = sara.roomId()};
    reza.send(TodoEnum::CreatePresent, there);
    EXPECT_EQ(reza.reply(TodoEnum::CreatePresent), "400 Private Room");
    sara.send(TodoEnum::PresentSeatTrue, sara.place(0));
    sara.send(TodoEnum::PresentReadyTrue, sara.place(0));
    sara.send(TodoEnum::FillFullRobot, sara.place());
    step(1);
    ASSERT_TRUE(seats::isPlaying(*sara.room()));
    reza.send(TodoEnum::GetRoomPeresentUserViewer);
    EXPECT_TRUE(reza.listed<::Room>(TodoEnum::GetRoomPeresentUserViewer, 0).isEmpty());
    reza.send(TodoEnum::EnterViewerPresent, there);
    EXPECT_EQ(reza.reply(TodoEnum::EnterViewerPresent), "400 Not Shown");
    EXPECT_FALSE(reza.room());
    sara.send(TodoEnum::EnterViewerPresent, there); // after a restart of the app
    EXPECT_EQ(sara.reply(TodoEnum::EnterViewerPresent), "200");
}

// Guests cost nothing to invent
TEST_F(HostilePlayersTest, OnlyGuestsWhoPlayToTheEndEarnTheirInviterCoins) {
    Player sara{world, "sara"};
    const auto ask = [&](const char* method, const char* path) {
        platform::Call call{.method = method, .path = QLatin1String(path), .bearer = sara.token().toUtf8()};
        return world.server.routes.handle(call);
    };
    const auto claim = [&] { return ask("POST", "/api/v2/invites/claim"); };
    const auto claimed = [&] {
        return Serializer::Deserialize<Velk::Model::Referral::InviteClaimResultDto>(claim().body)
            .claimedCount;
    };
    std::vector<std::unique_ptr<Player>> guests;
    for (int i = 0; i < 12; ++i) {
        guests.push_back(std::make_unique<Player>(world, "guest" + QByteArray::number(i)));
        world.accounts.get(guests.back()->id).invitedBy = sara.id;
    }
    const auto begin = [&](Player& guest) {
        guest.quickMatch(0);
        guest.send(TodoEnum::FillFullRobot, guest.place());
        step(0.5);
        ASSERT_TRUE(seats::isPlaying(*guest.room()));
    };
    for (const auto& guest : guests) {
        begin(*guest);
        guest->send(TodoEnum::PeresentExitRoom, guest->place());
        ASSERT_EQ(world.games.progress(guest->id, 7).Played, 1); // it is lost all the same
    }
    EXPECT_EQ(claimed(), 0);

    // The first one plays on
    begin(*guests[0]);
    for (int seconds = 0; seconds < 100'000 && !guests[0]->room()->EndGameDateTime; ++seconds) {
        step(1);
        guests[0]->acknowledge();
    }
    EXPECT_EQ(claimed(), 1);
    // Ten a day; the others can wait
    for (const auto& guest : guests)
        world.games.addResult(guest->id, 7, true, 10, 10);
    EXPECT_EQ(claimed(), 9);
    EXPECT_EQ(claim().status, 409);
    step(1);
    world.server.clock.advance(TimeSpan::fromSeconds(24 * 3600 - 60));
    EXPECT_EQ(claim().status, 409);
    world.server.clock.advance(TimeSpan::fromSeconds(120));
    EXPECT_EQ(claimed(), 2);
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
