#include "Games/Backgammon/OnlineFixture.h"

#include "DevTools/Menu/DeveloperMenu.h"
#include "Games/Backgammon/Panels/backgamon_victory.h"
#include "Games/InGame/GamesChatManager.h"
#include "Games/InGame/GamesChatNotification.h"
#include "Games/InGame/StickerMessage.h"
#include "Games/InGame/VelkPanelInGamesNetwork.h"
#include "Games/Kit/Table.h"

//! At an online table, seated on chair 0; user 2 sits opposite.
class InGamePanelTest : public OnlineBackgammonTest {
protected:
    InGamePanelTest() {
        openOnline(0, 3);
        user.wait(4);
    }
    template <class T>
    T& part() {
        return *app.scenes().find<T>(true);
    }
    StickerMessage& bubble(int chair) { return *StickerMessage::ofChair(chair).front(); }
    static Message said(qint64 id, int sender, const QString& text) {
        return {
            .Id = id, .SenderId = sender, .TypeId = 1, .Body = text, .SentAt = DateTime(2024, 5, 6, 7, 8, 9)};
    }
};

TEST_F(InGamePanelTest, AMessageShowsInTheListAndOverTheSeatOrTheBoard) {
    GamesChatManager& chat = part<GamesChatManager>();
    const int watcher = 77;
    const auto present = std::make_shared<Present>(Present{.UserId = watcher, .IsSeat = false});
    present->user = std::make_shared<User>();
    present->user->Id = watcher;
    present->user->Name = "نگار";
    Table::room()->Presents.append(present);
    const auto notices = [this] { return app.scenes().findAll<ChatInAllGames>(); };
    chat.SendMessage(said(100, 2, "زود آمدی"));
    ASSERT_EQ(notices().size(), 1) << "the choice of who begins covers the seats";
    user.wait(1);
    shoot("backgammon-notice-early");
    ASSERT_TRUE(stepUntil([&] { return manager().Panel_game && notices().empty(); }));

    chat.SendMessage(said(1, 2, "<b>سلام</b> این پیام از سی نویسه بلندتر است"));
    chat.SendMessage(said(1, 2, "دوباره"));
    user.wait(1);
    ASSERT_EQ(chat.chatscene->rows()->rowCount(), 2);
    const QModelIndex row = chat.chatscene->rows()->index(0);
    EXPECT_EQ(row.data(ChatRows::Time).toString(), "02/17  10:38");
    EXPECT_EQ(row.data(ChatRows::UserName).toString(), "نگار ستوده");
    EXPECT_TRUE(bubble(1).object()->isActive());
    EXPECT_EQ(bubble(1).property("text").toString(), "<b>سلام</b> این پیام از سی نوی...");
    EXPECT_FALSE(bubble(0).object()->isActive());
    shoot("backgammon-bubble");

    EXPECT_TRUE(notices().empty()) << "the seat has said it";
    chat.SendMessage(said(2, 1, "از خودم"));
    EXPECT_TRUE(notices().empty()) << "one's own messages are no news";
    for (const int id : {3, 4, 5})
        chat.SendMessage(said(id, watcher, id == 5 ? "سه" : "دو"));
    ASSERT_EQ(notices().size(), 2);
    EXPECT_EQ(notices().back()->property("body").toString(), "نگار : سه");
    user.wait(1);
    shoot("backgammon-notices");
    user.wait(4.7);
    EXPECT_TRUE(notices().empty());

    user.click("chatButton");
    user.wait(0.5);
    shoot("backgammon-chat");
    EXPECT_EQ(chat.property("unread").toInt(), 0);
    user.click("sendButton");
    EXPECT_TRUE(user.find("chatField")->isAncestorOf(app.window().activeFocusItem()))
        << "nothing to send yet";
}

TEST_F(InGamePanelTest, OldIdsAreForgottenAfterAHundred) {
    GamesChatManager& chat = part<GamesChatManager>();
    for (int id = 1; id <= 101; ++id)
        chat.SendMessage(said(id, 2, "x"));
    chat.SendMessage(said(2, 2, "x"));
    chat.SendMessage(said(1, 2, "x"));
    EXPECT_EQ(chat.chatscene->rows()->rowCount(), 102);
}

TEST_F(InGamePanelTest, TheListFollowsWhoeverReadsItsEnd) {
    GamesChatManager& chat = part<GamesChatManager>();
    for (int id = 1; id <= 20; ++id)
        chat.SendMessage(said(id, 2, "x"));
    user.click("chatButton");
    user.wait(0.5);
    QQuickItem* list = user.find("chatList");
    ASSERT_TRUE(list);
    const auto isAtEndAfter = [&](double scrolled, const Message& message) {
        list->setProperty("contentY", list->property("contentY").toDouble() - scrolled);
        chat.SendMessage(message);
        user.wait(0.2);
        return list->property("atYEnd").toBool();
    };
    EXPECT_TRUE(isAtEndAfter(40, said(21, 2, "x")));
    EXPECT_FALSE(isAtEndAfter(900, said(22, 2, "x"))) << "who reads older messages is left there";
    EXPECT_TRUE(isAtEndAfter(0, said(23, 1, "x"))) << "one sees what one has said";
}

TEST_F(InGamePanelTest, AStickerIsThrownAtOnceAndTheOthersAreSeen) {
    user.click("stickerButton");
    user.wait(0.4);
    shoot("backgammon-stickers");
    user.click("sticker4");
    user.wait(0.6);
    EXPECT_EQ(bubble(0).property("sticker").toString(), "stickers/cool");
    EXPECT_FALSE(user.find("sticker4")) << "the panel closes";

    ObjectForSend message(ObjectForSend::TodoEnum::GamesSticker);
    message.addData(StickerAction{.Name = "tea", .IdUser = 2, .ChairNumber = 1});
    for (auto* intake : app.scenes().findAll<Network::MessageIntake>())
        intake->ReceiveMessage(message);
    user.wait(0.6);
    EXPECT_EQ(bubble(1).property("sticker").toString(), "stickers/tea");
}

TEST_F(InGamePanelTest, AMessageThatTheServerRefusesIsNotSwallowed) {
    ObjectForSend refusal(ObjectForSend::TodoEnum::AddMessage);
    refusal.response = std::make_shared<Response>();
    for (const auto& [status, text] :
         {std::pair{400, "پیامت فرستاده نشد."},
          {429, "پیام‌های زیادی فرستاده‌ای. کمی صبر کن."}}) {
        refusal.response->id = status;
        part<VelkPanelInGamesNetwork>().HandleData(refusal);
        user.wait(0.5);
        EXPECT_TRUE(user.findText(text)) << status;
    }
}

TEST_F(InGamePanelTest, ARoomWithoutChatHasStickersOnly) {
    const auto room = Table::room();
    room->IsChat = false;
    app.scenes().unloadLast();
    user.wait(0.1);
    enter("Backgammon", room);
    ASSERT_TRUE(user.waitFor("chatButton"));
    user.click("chatButton");
    user.wait(0.5);
    shoot("backgammon-chat-stickers-only");
    EXPECT_TRUE(user.find("openStickers"));
    EXPECT_FALSE(user.find("chatField"));
    EXPECT_FALSE(user.find("sendButton"));
}

TEST_F(InGamePanelTest, OnlyTheUsersOwnExitFromThisRoomEndsTheGame) {
    VelkPanelInGamesNetwork& network = part<VelkPanelInGamesNetwork>();
    const auto exitOf = [](int status, QList<Present> presents) {
        ObjectForSend message(ObjectForSend::TodoEnum::PeresentExitRoom);
        message.response = std::make_shared<Response>();
        message.response->id = status;
        message.addPayload("[]", "List");
        message.addPayload(Serializer::Serialize(presents), "List");
        return message;
    };
    network.HandleData(exitOf(400, {}));
    network.HandleData(exitOf(200, {{.RoomId = 99, .UserId = 1}}));
    EXPECT_EQ(app.scenes().count(), 2);
    network.HandleData(exitOf(200, {{.RoomId = 1, .UserId = 1}}));
    EXPECT_EQ(app.scenes().count(), 1);
    user.wait(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(InGamePanelTest, BackClosesTheDeveloperMenuAndNothingElse) {
    app.scenes().find<DeveloperMenu>()->setOpen(true);
    ASSERT_TRUE(user.find("Popup bench"));
    user.key(Qt::Key_Escape);
    EXPECT_FALSE(user.find("Popup bench"));
    EXPECT_FALSE(user.find("exitButton"));
}

TEST_F(InGamePanelTest, LeavingIsAskedFor) {
    user.key(Qt::Key_Escape);
    ASSERT_TRUE(user.find("exitButton"));
    shoot("backgammon-menu");
    user.click("exitButton");
    user.wait(0.6);
    shoot("backgammon-leave");
    EXPECT_TRUE(user.findText("خروج به منزله تسلیم شدن است\nآیا می خواهید از بازی خارج شوید؟"));
    EXPECT_EQ(app.scenes().count(), 2);
    ASSERT_TRUE(user.click("PopupCanvasRoot/خروج"));
    user.wait(0.6);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(InGamePanelTest, AMessageOfAnotherPlayerCanBeReported) {
    GamesChatManager& chat = part<GamesChatManager>();
    chat.SendMessage(said(5, 1, "از خودم"));
    chat.SendMessage(said(6, 2, "بد"));
    user.click("chatButton");
    user.wait(0.4);
    ASSERT_TRUE(user.click("message6/bubble"));
    user.wait(0.1);
    shoot("backgammon-report");
    ASSERT_TRUE(user.click("reportButton"));
    user.wait(0.1);
    EXPECT_FALSE(user.find("reportButton"));
}
