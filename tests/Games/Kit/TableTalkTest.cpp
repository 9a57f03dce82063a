#include "Games/Backgammon/backgamon_manager.h"
#include "Games/InGame/GamesChatManager.h"
#include "Games/InGame/StickerMessage.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Chat/SocialUIManager.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Rooms/Shared/GameStart.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Network/Socket/Services/SocketController.h"
#include "Platform/Rooms/Player.h"
#include "Storage/GamesManager.h"

//! At a table of the platform, with people who play from elsewhere.
class TableTalkTest : public LobbyTest {
protected:
    TableTalkTest() {
        start();
        EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        own = root().userData->user->Id;
        server().run([&](platform::World& world) {
            world.server.settings.quickMatchWait = std::chrono::hours(1); // no bot takes the seat
            for (const char* name : {"rival", "other"})
                people.push_back(std::make_unique<Player>(world, name));
        });
    }
    ~TableTalkTest() override {
        if (isServerThere) server().run([&](platform::World&) { people.clear(); });
    }

    void play() {
        server().run([&](platform::World&) { people[0]->quickMatch(); });
        ASSERT_TRUE(user().click("game0"));
        ASSERT_NO_FATAL_FAILURE(playOnline());
        ASSERT_TRUE(user().waitFor("InGamePanel/chatButton", 30));
    }
    //! Two others play; the user only looks on.
    void watch() {
        auto room = std::make_shared<Room>();
        server().run([&](platform::World&) {
            people[0]->quickMatch();
            people[1]->quickMatch();
            room->Id = people[0]->roomId();
            room->GameId = people[0]->game;
        });
        user().wait(2); // until it has begun
        root().socketController->JoinRunningGameAsViewer(room);
        ASSERT_TRUE(user().waitFor([&] { return isInRoom(); }));
        server().run([&](platform::World&) {
            *room = Serializer::Deserialize<Room>(Serializer::Serialize(*people[0]->room()));
        });
        const auto game = std::make_shared<Game>();
        game->Name = QStringLiteral("Backgammon");
        game->GameMode = room->GameMode;
        lobby::beginMatch(game, room);
        host::detach(lobby::loadTable(game), QStringLiteral("table"));
        ASSERT_TRUE(user().waitFor([] { return backgamon_manager::head != nullptr; }));
        user().wait(5);
    }
    bool isInRoom() {
        bool found = false;
        server().run([&](platform::World& world) { found = world.hall.rooms.roomOf(own) != nullptr; });
        return found;
    }
    //! By the menu, with an impatient finger.
    void leave() {
        ASSERT_TRUE(user().click("menuButton"));
        user().wait(0.2);
        ASSERT_TRUE(user().click("exitButton"));
        user().wait(0.2);
        ASSERT_TRUE(user().click("PopupCanvasRoot/خروج"));
        user().click("PopupCanvasRoot/خروج");
        EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        EXPECT_EQ(host::Scenes::instance()->count(), 1);
    }
    static QString bubble(int chair, const char* property) {
        return StickerMessage::ofChair(chair).front()->property(property).toString();
    }

    int own = 0;
    bool isServerThere = true;
    std::vector<std::unique_ptr<Player>> people;
};

TEST_F(TableTalkTest, WhatIsSaidReachesTheOthersAndCanBeReported) {
    play();
    const int chair = GamesChatManager::ResolveChairNumber(own);
    ASSERT_TRUE(user().click("chatButton"));
    user().wait(0.3);
    user().click("chatField");
    user().type(QStringLiteral("سلام"));
    user().key(Qt::Key_Return);
    ASSERT_TRUE(sees(QStringLiteral("سلام"))) << "it comes back";
    server().run([&](platform::World&) {
        people[0]->acknowledge();
        const ObjectForSend* heard = people[0]->last(TodoEnum::AddMessage);
        ASSERT_TRUE(heard);
        EXPECT_EQ(Serializer::Deserialize<Message>(heard->objectData[0]).Body, u"سلام"_s);
        people[0]->send(TodoEnum::AddMessage,
                        Message{.RoomId = people[0]->roomId(), .Body = u"درود بر تو"_s});
    });
    ASSERT_TRUE(sees(QStringLiteral("درود بر تو")));
    shot("talk-chat");
    EXPECT_EQ(bubble(1 - chair, "text"), u"درود بر تو"_s);

    user().key(Qt::Key_Escape);
    ASSERT_TRUE(user().click("stickerButton"));
    user().wait(0.3);
    ASSERT_TRUE(user().click("sticker0"));
    EXPECT_EQ(bubble(chair, "sticker"), u"stickers/laugh"_s);
    user().wait(0.5);
    server().run([&](platform::World&) {
        const ObjectForSend* seen = people[0]->last(TodoEnum::GamesSticker);
        ASSERT_TRUE(seen);
        EXPECT_EQ(Serializer::Deserialize<StickerAction>(seen->objectData[0]).ChairNumber, chair);
        people[0]->send(TodoEnum::GamesSticker, StickerAction{.Name = u"tea"_s});
    });
    EXPECT_TRUE(user().waitFor([&] { return bubble(1 - chair, "sticker") == u"stickers/tea"_s; }));
    user().wait(0.6);
    shot("talk-sticker");

    // One of the catalogue comes back twice, as the reply and as everybody's message
    GamesChatManager& chat = *host::Scenes::instance()->find<GamesChatManager>(true);
    const ChatRows& rows = *chat.chatscene->rows();
    ASSERT_TRUE(user().click("chatButton"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("InGamePanel/openStickers"));
    ASSERT_TRUE(user().waitFor("InGamePanel/stickerTab1"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("InGamePanel/stickerTab1"));
    ASSERT_TRUE(user().waitFor("InGamePanel/sticker101"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("InGamePanel/sticker101"));
    ASSERT_TRUE(user().waitFor([&] { return rows.rowCount() == 3; }));
    ASSERT_TRUE(user().waitFor([&] {
        const QQuickItem* sticker =
            user().find(QStringLiteral("message%1/sticker").arg(rows.at(0).messageID));
        return sticker && !sticker->property("source").toString().isEmpty();
    }));
    user().wait(0.5);
    shot("talk-catalogue");
    EXPECT_EQ(rows.rowCount(), 3);
    EXPECT_TRUE(rows.at(0).isMine);

    ASSERT_TRUE(user().click(QStringLiteral("message%1/bubble").arg(rows.at(1).messageID)));
    ASSERT_TRUE(user().click("reportButton"));
    EXPECT_TRUE(sees(QStringLiteral("گزارش شما ثبت شد.")));

    user().key(Qt::Key_Escape);
    leave();
    EXPECT_FALSE(isInRoom());
}

TEST_F(TableTalkTest, APrivateMessageWaitsInItsConversation) {
    qint64 conversation = 0;
    host::detach([&]() -> QCoro::Task<> {
        SocialFeaturesApi api(VelkManager::Instance());
        const std::optional<qint64> none;
        const auto opened = co_await api.CreateInstantConversation(none, none, people[0]->id);
        conversation = opened ? opened->Id : -1;
    });
    ASSERT_TRUE(user().waitFor([&] { return conversation != 0; }));
    play();
    ASSERT_TRUE(user().click("chatButton"));
    server().run([&](platform::World& world) {
        world.conversations.say(people[0]->id, conversation, u"بین خودمان بماند"_s);
        world.conversations.sayInRoom(people[0]->id, people[0]->roomId(), u"سلام به همه"_s);
    });
    ASSERT_TRUE(sees(u"سلام به همه"_s));
    EXPECT_FALSE(user().findText(u"بین خودمان بماند"_s));

    user().key(Qt::Key_Escape);
    leave();
    panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Social);
    EXPECT_TRUE(sees(u"بین خودمان بماند"_s));
    const auto* list = host::Scenes::instance()->find<SocialUIManager>(true);
    EXPECT_TRUE(user().waitFor([&] { return list->property("badges").value<QList<int>>().value(1) == 1; }));
}

TEST_F(TableTalkTest, AWatcherLeavesTheRoomToo) {
    watch();
    shot("talk-watching");
    leave();
    EXPECT_FALSE(isInRoom());
}

TEST_F(TableTalkTest, TheWayOutNeedsNoConnection) {
    play();
    server().run([&](platform::World&) { people.clear(); });
    isServerThere = false;
    stopPlatform();
    leave();
}
