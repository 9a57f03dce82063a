#include "Host/Frame/FrameLoop.h"
#include "Lobby/Rooms/RoomList/RoomCreators.h"
#include "Lobby/Rooms/RoomList/RoomPanel.h"
#include "Lobby/Rooms/RoomMessages.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Popups/PopupManager.h"

using TodoEnum = ObjectForSend::TodoEnum;

namespace {

class RoomListTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        openRooms(9);
    }
    void showRooms(int gameId) {
        for (const auto& game : root().userData->ServerGames)
            if (game->Id == gameId) root().gamesManager->ActiveGame = game;
        UiManager::Instance()->ShowPanel(PanelType::PanelRoom100);
        list = panel<RoomPanel>(PanelType::PanelRoom100);
    }
    void openRooms(int gameId) {
        showRooms(gameId);
        ASSERT_TRUE(user().waitFor([&] { return list->isLoaded(); }));
    }
    QStringList cards() {
        QStringList names;
        for (int row = 0; row < list->rooms()->count(); ++row)
            names.append(list->rooms()->at(row)->objectName());
        return names;
    }
    int me() { return root().userData->user->Id; }

    RoomPanel* list = nullptr;
};

TEST_F(RoomListTest, ACreatorCanEnterHisEmptyRoomsAfterwards) {
    QList<qint64> entered;
    server().run([&](platform::World& world) {
        world.socket.on(TodoEnum::CreatePresent, [&](const platform::SocketCall& call) {
            entered << Serializer::Deserialize<Present>(call.message.objectData[0]).RoomId;
        });
    });
    list->HandleData(
        roomMessage(TodoEnum::GetRoomPeresentUser,
                    {roomOf({.Id = 1, .CreatorUserId = me() + 1}),
                     roomOf({.Id = 2, .CreatorUserId = me(), .CloseRoomDateTime = DateTime()}),
                     roomOf({.Id = 3, .CreatorUserId = me()}), roomOf({.Id = 4, .CreatorUserId = me()})},
                    {presentOf({.RoomId = 3, .UserId = me() + 1})}));
    list->CreatePresentAfterCreateRoom();
    QList<qint64> seen;
    EXPECT_TRUE(user().waitFor([&] {
        server().run([&](platform::World&) { seen = entered; });
        return seen.contains(4);
    }));
    EXPECT_EQ(seen, QList<qint64>{4});
}

TEST_F(RoomListTest, ReachedByTapsFromTheMenu) {
    server().run([](platform::World& world) { world.server.settings.hasResidents = true; });
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    ASSERT_TRUE(sees("اتاق‌ها"));
    user().wait(1);
    shot("rooms-menu");
    ASSERT_TRUE(tap("اتاق‌ها"));
    ASSERT_TRUE(waitFor(PanelType::GameChoice));
    user().wait(0.6);
    shot("rooms-game-choice");
    user().click(QPointF(380, 340)); // the second game
    ASSERT_TRUE(waitFor(PanelType::PanelRoom100));
    ASSERT_TRUE(sees("حکم"));
    EXPECT_TRUE(user().waitFor([&] { return list->rooms()->count() > 0; }));
    user().wait(2);
    shot("rooms-list");
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
}

TEST_F(RoomListTest, ShowsOpenRoomsByLevelWithTheirSeats) {
    const auto viewer = [](int id) {
        return presentOf({.Id = id, .RoomId = 2, .UserId = id, .IsSeat = false});
    };
    const auto seated = [](int id) {
        return presentOf({.Id = id, .RoomId = 2, .UserId = id, .IsSeat = true});
    };
    const int bot = root().BotList.isEmpty() ? 0 : root().BotList.first().UserId;
    const List<std::shared_ptr<Room>> rooms = {
        roomOf({.Id = 1,
                .GameId = 9,
                .CreatorUserId = me(),
                .RoomLevel = 5,
                .IsPrivate = false,
                .IsChat = true,
                .IsVoice = true,
                .IsShow = true,
                .MaxPlayerNumber = 1 << 4,
                .DifficultyGrade = 3,
                .GameRound = 7,
                .ChestId = 2,
                .GameLengthId = 1,
                .IsBot = true}),
        roomOf({.Id = 2,
                .GameId = 9,
                .CreatorUserId = me(),
                .IsPrivate = false,
                .MaxPlayerNumber = 1 << 4,
                .ChestId = 1,
                .IsBot = true}),
        roomOf({.Id = 3, .GameId = 9, .RoomLevel = 2, .IsPrivate = false}),
        roomOf({.Id = 4, .GameId = 9, .IsPrivate = true}),
        roomOf({.Id = 5, .GameId = 9}),
        roomOf({.Id = 6, .GameId = 9, .IsPrivate = false, .IsQuickMatch = true}),
    };
    list->HandleData(roomMessage(TodoEnum::GetRoomPeresentUser, rooms,
                                 {viewer(901), seated(bot), viewer(902), seated(903), seated(904)}));
    EXPECT_EQ(cards(), QStringList({"Room: 2", "Room: 3", "Room: 1"}));
    const RoomItem* second = list->rooms()->at(0);
    // Four chairs, so only the first four people count
    const int botSeat = bot ? RoomItem::BotSeat : RoomItem::IsSeat;
    EXPECT_EQ(second->seats(),
              QList<int>({botSeat, RoomItem::IsSeat, RoomItem::EmptySeat, RoomItem::EmptySeat}));
    EXPECT_EQ(second->creator(), root().userData->user);
    EXPECT_EQ(list->rooms()->at(2)->facts()["level"], "+5");
    // A room that is gone takes only its own card with it
    const RoomItem* kept = list->rooms()->at(2);
    list->HandleData(roomMessage(TodoEnum::UpdateRoom, {rooms[0], rooms[2]}));
    EXPECT_EQ(cards(), QStringList({"Room: 3", "Room: 1"}));
    EXPECT_EQ(list->rooms()->at(1), kept);
    // Other messages, and those that cannot be read, leave the list alone
    list->HandleData(roomMessage(TodoEnum::RoomGameStart, {}));
    list->HandleData(ObjectForSend(TodoEnum::UpdateRoom));
    EXPECT_EQ(cards().size(), 2);
    list->HandleData(roomMessage(TodoEnum::GetRoomPeresentUser, List<std::shared_ptr<Room>>::emptyList()));
    EXPECT_TRUE(sees("اینجا خلوت است", 0.5));
    expectFits("rooms-list-empty", {{412, 915}, {540, 960}});
}

TEST_F(RoomListTest, TenSeatsEndBeforeTheChest) {
    window().resize(412, 915);
    openRooms(33);
    list->HandleData(roomMessage(
        TodoEnum::GetRoomPeresentUser,
        {roomOf({.Id = 1, .GameId = 33, .IsPrivate = false, .MaxPlayerNumber = 1 << 10, .ChestId = 1})}));
    ASSERT_TRUE(user().waitFor("Seat:9 Room1"));
    user().wait(0.5);
    shot("rooms-list-ten");
    const auto place = [&](const char* path) {
        const QQuickItem* item = user().find(path);
        return item->mapRectToScene(item->boundingRect());
    };
    EXPECT_GT(place("Seat:9 Room1").left(), place("Room: 1/stake").right());
}

TEST_F(RoomListTest, ATapOnARoomLeadsIntoIt) {
    server().run([](platform::World& world) { world.server.settings.hasResidents = true; });
    ASSERT_TRUE(user().waitFor([&] { return list->rooms()->count() == 3; }));
    user().wait(0.3);
    const qint64 chosen = list->rooms()->at(1)->room->Id;
    ASSERT_TRUE(user().click(list->rooms()->at(1)->objectName()));
    ASSERT_TRUE(waitFor(PanelType::PanelPresentRoom103));
    EXPECT_FALSE(isShown(PanelType::PanelRoom100));
    EXPECT_EQ(root().gamesManager->ActiveRoom->Id, chosen);
    user().wait(0.5);
    shot("rooms-joined");
    // Out again, and not back in by what the server says of the room that was left
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelRoom100));
    user().wait(1.5);
    EXPECT_TRUE(isShown(PanelType::PanelRoom100));
    EXPECT_GE(list->rooms()->count(), 3); // the regulars may have opened another one

    // A room that is gone says so
    root().socketController->CreatePresent(roomOf({.Id = 999'999, .GameId = 9}));
    EXPECT_TRUE(sees("این اتاق دیگر باز نیست"));
}

TEST_F(RoomListTest, ARoomThatGoesUnderTheFingerTakesNoTap) {
    const auto room = [this](qint64 id) {
        return roomOf({.Id = id, .GameId = 9, .CreatorUserId = me(), .IsPrivate = false});
    };
    server().setSocketFaults({.drop = true}); // the list is the test's
    list->rooms()->CreateRoomObject({room(1), room(2)});
    ASSERT_TRUE(user().waitFor("Room: 1"));
    user().wait(0.3);
    const QQuickItem* card = user().find("Room: 1");
    ASSERT_TRUE(card);
    const QPointF finger = card->mapToScene(card->boundingRect().center());
    user().press(finger);
    list->rooms()->CreateRoomObject({room(2)});
    user().release(finger);
    EXPECT_TRUE(isShown(PanelType::PanelRoom100));
    EXPECT_EQ(cards(), QStringList("Room: 2"));
}

TEST_F(RoomListTest, SaysThatThereIsNoConnectionAndLoadsOnceItIsBack) {
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
    server().setSocketFaults({.refuse = true});
    server().run([](platform::World& world) { world.socket.disconnect(0, {}); });
    ASSERT_TRUE(user().waitFor([] { return !NetworkConnectionCheck::isAppOnline(); }));
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    showRooms(9);
    EXPECT_TRUE(sees("به سرور وصل نیستیم. با برگشتن اتصال، اتاق‌ها را "
                     "می‌آوریم."));
    shot("rooms-list-offline");
    EXPECT_FALSE(list->isLoaded());
    server().setSocketFaults({});
    EXPECT_TRUE(user().waitFor([&] { return list->isLoaded(); }, 60));
}

TEST_F(RoomListTest, AfterAStartWithoutAServerTheRoomsComeWithIt) {
    stopPlatform();
    start();
    ASSERT_TRUE(tap("آفلاین"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    showRooms(9);
    const auto isTold = [this] {
        const QString why = "دسترسی به سرور ولک ندارم!";
        const auto isClosed = [] { return !PopupManager::Instance()->HasActiveDialog(); };
        return sees(why) && tap("OK") && user().waitFor(isClosed);
    };
    ASSERT_TRUE(user().click("quickMatch"));
    EXPECT_TRUE(isTold());
    ASSERT_TRUE(user().click("createRoom"));
    ASSERT_TRUE(user().waitFor("confirm"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("confirm"));
    EXPECT_TRUE(isTold());
    EXPECT_TRUE(isShown(PanelType::PanelRoomConfig102)) << "he may try again";
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelRoom100));

    startPlatformAgain();
    EXPECT_TRUE(user().waitFor([&] { return list->isShown() && list->isLoaded(); }, 30));
    EXPECT_TRUE(sees("حکم"));
}

TEST_F(RoomListTest, QuickMatchForAChosenChest) {
    ASSERT_TRUE(user().click("quickMatch"));
    ASSERT_TRUE(user().waitFor("chest1"));
    user().wait(0.5);
    shot("rooms-list-chests");
    user().key(Qt::Key_Escape);
    user().wait(0.4);
    EXPECT_TRUE(isShown(PanelType::PanelRoom100)) << "back closes the chests first";
    ASSERT_TRUE(user().click("quickMatch"));
    user().wait(0.6);
    ASSERT_TRUE(user().click("chest1"));
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    EXPECT_TRUE(user().waitFor([&] {
        const auto room = root().gamesManager->ActiveRoom;
        return room && room->GameId == 9 && room->ChestId == 1;
    }));
}

TEST(RoomCreatorsTest, CardsShareRequestsForSomeSeconds) {
    host::SteppedRealTime time;
    QList<int> asked;
    RoomCreators creators([&asked](int id) -> QCoro::Task<std::shared_ptr<User>> {
        asked.append(id);
        auto user = std::make_shared<User>();
        user->Id = id;
        co_return user;
    });
    creators.find(1);
    creators.find(1);
    creators.find(2);
    EXPECT_EQ(asked, QList<int>({1, 2}));
    time.advance(RoomCreators::goodFor + std::chrono::seconds(1));
    creators.find(1);
    EXPECT_EQ(asked, QList<int>({1, 2, 1}));
}

} // namespace
