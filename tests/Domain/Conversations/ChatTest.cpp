/*
 * Plays chats between the app's user and other people who talk to the same test server through
 * their own clients. The user's side goes through the real interface or straight to the page
 * controller, the others' side through HTTP calls or the server's world. What a test expects is
 * compared on both sides, the page and the server. Since answers and pushes arrive later, the
 * tests wait for a condition before they compare.
 */
#include "Core/App/AppDevice.h"
#include "Domain/Conversations/ChatPageController.h"
#include "Domain/Conversations/SocialUIManager.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Shared/Client.h"

#include <QJsonDocument>
#include <QJsonObject>

#include <random>
#include <set>

using namespace Velk::Model::Social;

namespace {

class ChatTest : public LobbyTest {
protected:
    // Negar gets her name and picture before the app starts, so the app does not meet the old
    // ones. The user's id can be read only once the main menu is up, and the conversation needs
    // both people.
    void SetUp() override {
        negar = phone.logIn("negar");
        server().run([this](platform::World& world) {
            User& user = world.accounts.get(negar).user;
            user.Name = QStringLiteral("نگار ستوده");
            user.Avatar = QStringLiteral("staticimage/avatars/avatar-02.png");
        });
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        own = root().userData->user->Id;
        chat = phone.post("/api/v2/conversations/instant", json({{"targetUserId", own}}))
                   .as<ConversationDto>()
                   .Id;
    }
    static QByteArray json(const QJsonObject& object) { return QJsonDocument(object).toJson(); }
    QString path(const QString& rest = {}) const {
        return QStringLiteral("/api/v2/conversations/%1/messages").arg(chat) + rest;
    }
    // Sends as Negar from her phone, so to the app it is a message that comes in. Returns the id
    // the server gave it.
    qint64 say(const QString& text, std::optional<qint64> reply = {}) {
        QJsonObject body{{"typeId", 1}, {"body", text}};
        if (reply) body["replyToMessageId"] = *reply;
        return phone.post(path(), json(body)).as<MessageDto>().Id;
    }
    // The newest message comes first, so place 0 is the one sent last. The page keeps the same
    // order.
    QList<MessageDto> stored() {
        return phone.get(path("?before=0&size=150")).as<MessageListResponse>().Messages;
    }
    ChatPageController& page() { return *host::Scenes::instance()->find<ChatPageController>(true); }
    SocialUIManager& hub() { return *host::Scenes::instance()->find<SocialUIManager>(true); }
    void openList() {
        panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Social);
        ASSERT_TRUE(user().waitFor("searchChats"));
        user().wait(0.8);
    }
    // Needs the list on the screen and at least one message in the chat, because an empty page
    // counts as not loaded yet.
    void openChat() {
        ASSERT_TRUE(user().waitFor(QStringLiteral("chat%1").arg(chat)));
        user().wait(0.6);
        ASSERT_TRUE(user().click(QStringLiteral("chat%1").arg(chat)));
        ASSERT_TRUE(user().waitFor([&] { return !page().messages().isEmpty(); }));
        user().wait(0.3);
    }
    void write(const QString& text) {
        ASSERT_TRUE(user().click("messageField"));
        user().type(text);
        ASSERT_TRUE(user().click("sendMessage"));
    }
    QString cell(qint64 message, const char* part) const {
        return QStringLiteral("message%1/%2").arg(message).arg(QLatin1String(part));
    }
    // Touches a message to open its actions and then picks one. The touch needs a part that is on
    // the screen, and stickers or other cells may name another one than the bubble.
    void choose(qint64 message, const char* action, const char* part = "bubble") {
        ASSERT_TRUE(user().click(cell(message, part)));
        ASSERT_TRUE(user().waitFor(QStringLiteral("action-") + action));
        user().wait(0.1);
        if (QLatin1String(action) == "edit") shot("33-actions");
        ASSERT_TRUE(user().click(QStringLiteral("action-") + action));
    }

    Client phone{server()};
    int negar = 0, own = 0;
    qint64 chat = 0;
};

TEST_F(ChatTest, TwoPeopleTalk) {
    const qint64 first = say("سلام آرش! دیشب عجب دست حکمی شد");
    // Wherever the user is, a touch on the notice leads to the list
    ASSERT_TRUE(sees("یک پیام جدید از نگار ستوده"));
    ASSERT_TRUE(tap("یک پیام جدید از نگار ستوده"));
    ASSERT_TRUE(user().waitFor("searchChats"));
    user().wait(1.2);
    shot("32-chats");
    EXPECT_EQ(hub().property("badges").value<QList<int>>(), (QList<int>{1, 1, 0}));
    openChat();
    EXPECT_TRUE(sees("نگار ستوده"));

    // An answer with a quote; a second press before the server's word changes nothing
    choose(first, "reply");
    ASSERT_TRUE(user().click("messageField"));
    user().type("هفت به شش! هنوز باورم نمی‌شود.");
    shot("33-reply");
    ASSERT_TRUE(user().click("sendMessage"));
    // Called directly right after the click, so it comes before the answer to the first one. The
    // count of 2 further down shows that only one message was sent.
    page().OnClickSend();
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 2; }));
    user().wait(0.3);
    ASSERT_EQ(stored().size(), 2);
    const qint64 mine = stored()[0].Id;
    EXPECT_EQ(stored()[0].ReplyToMessageId, first);
    EXPECT_TRUE(page().property("input").toString().isEmpty());
    // The quote is a shortened form of the first message, so it cannot be taken for the message
    // itself.
    EXPECT_TRUE(sees("سلام آرش! دیشب عجب د..."));

    phone.post(path(), json({{"typeId", 10}, {"stickerId", 101}}));
    const qint64 last = say("امشب ساعت نه یک تخته نرد بزنیم؟ بازنده باید یک گنجینه باز کند.", mine);
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 4; }));
    user().wait(1);
    shot("33-conversation");

    choose(mine, "edit");
    // Four messages stand newest first: last, the sticker, mine and first. So place 2 is the one
    // being edited, and its text is put into the field, where typing adds to the end.
    EXPECT_EQ(page().property("input").toString(), stored()[2].Body);
    user().type(" باشد");
    ASSERT_TRUE(user().click("sendMessage"));
    // The server has the new text first; the page leaves editing when the answer arrives, and only
    // then is its own list compared.
    ASSERT_TRUE(user().waitFor([&] { return stored()[2].Body.endsWith("باشد"); }));
    ASSERT_TRUE(user().waitFor([&] { return !page().isEditing(); }));
    EXPECT_TRUE(page().messages()[2].Body.endsWith("باشد"));

    choose(last, "copy");
    EXPECT_EQ(appDevice().clipboard->text(), stored()[0].Body);
    choose(last, "report");
    EXPECT_TRUE(sees("گزارش شما ثبت شد."));

    // What she changes and deletes; open actions name a place, so they go
    phone.put(path(QStringLiteral("/%1").arg(last)), json({{"newBody", "ده بهتر است"}}));
    EXPECT_TRUE(sees("ده بهتر است"));
    ASSERT_TRUE(user().waitFor(cell(last, "editedTag")));
    // The actions are open for place 2 when the message at place 0 is deleted. Every later message
    // moves up by one, so an open choice would now point at another message.
    page().ShowActionPanelForMessage(2);
    phone.remove(path(QStringLiteral("/%1").arg(last)));
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 3; }));
    EXPECT_EQ(page().property("selected"), -1);
    choose(mine, "delete");
    EXPECT_TRUE(sees("پیام با موفقیت حذف شد!"));
    // The sticker and the very first message remain.
    ASSERT_TRUE(user().waitFor([&] { return stored().size() == 2; }));

    // Blocked: nothing appears, and the text is still there
    phone.post("/api/v2/friends/blocks", json({{"targetUserId", own}}));
    write("هستی؟");
    user().wait(1);
    EXPECT_EQ(page().messages().size(), 2);
    // The text stays in the field for another try, and the send further down uses it without
    // typing it again.
    EXPECT_EQ(page().property("input").toString(), "هستی؟");
    phone.remove(QStringLiteral("/api/v2/friends/blocks/%1").arg(own));

    // The block is lifted first, so the next refusal can come only from her having left the
    // conversation.
    phone.remove(QStringLiteral("/api/v2/conversations/%1").arg(chat));
    ASSERT_TRUE(user().click("sendMessage"));
    ASSERT_TRUE(user().waitFor("peerLeftNote"));
    shot("33-left");
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(user().waitFor([&] { return !page().HasOpenConversation(); }));

    ASSERT_TRUE(user().click(QStringLiteral("chat%1/chatMenu").arg(chat)));
    user().wait(0.2);
    shot("32-menu");
    ASSERT_TRUE(user().click("deleteChat"));
    ASSERT_TRUE(tap("حذف"));
    // Waited for and not read at once, since the row goes only after the server has answered.
    EXPECT_TRUE(user().waitFor([&] { return hub().rows()->rowCount() == 0; }));
}

TEST_F(ChatTest, OneHundredAndFiftyMessagesAndTheWayBackToTheNewest) {
    server().run([this](platform::World& world) {
        // Numbers 0 to 150 make 151 messages, one more than the page loads. So 0 is left out and
        // the oldest one shown is 1. Every third message is the user's own.
        for (int i = 0; i < 151; ++i)
            world.conversations.say(i % 3 ? negar : own, chat, QStringLiteral("پیام %1").arg(i));
    });
    openList();
    openChat();
    EXPECT_EQ(page().messages().size(), 150);
    EXPECT_TRUE(sees("پیام 150"));
    // The last in the list is the oldest, at the far end from the newest.
    page().ScrollToMessage(page().messages().last().Id, 0);
    EXPECT_TRUE(sees("پیام 1"));
    ASSERT_TRUE(user().waitFor("newest"));
    say("تازه");
    // While the user reads old messages a new one must not pull the page down; it is counted
    // instead.
    ASSERT_TRUE(user().waitFor([&] { return page().property("unread") == 1; }));
    shot("33-below");
    ASSERT_TRUE(user().click("newest"));
    EXPECT_TRUE(sees("تازه"));
    // Going to the newest message counts as having read it.
    EXPECT_EQ(page().property("unread"), 0);
}

//! Pushes, answers and switches of conversation in any order: in the end the page shows what the server has.
TEST_F(ChatTest, NothingIsDoubledLostOrInTheWrongPlace) {
    openList();
    Client other(server());
    const int reza = other.logIn("reza");
    const qint64 second =
        other.post("/api/v2/conversations/instant", json({{"targetUserId", own}})).as<ConversationDto>().Id;
    const qint64 chats[] = {chat, second};
    const int people[] = {negar, reza};
    // Fixed seeds give the same steps each time, so a failure can be repeated by its number.
    for (const unsigned seed : {1u, 2u, 3u}) {
        std::mt19937 random(seed);
        server().faults().add(
            {.route = "/api/v2/conversations", .times = 30, .delayMs = int(50 + 60 * seed)});
        int at = 0;
        for (int step = 0; step < 60; ++step) {
            const int which = int(random() % 2);
            // One case in six each opens a chat, sends or deletes; the remaining three let
            // somebody else speak.
            switch (random() % 6) {
            case 0:
                at = which;
                page().OpenConversation(chats[at], QString::number(at), {}, people[at]);
                break;
            case 1:
                page().setInput(QStringLiteral("own %1").arg(step));
                page().OnClickSend();
                break;
            case 2:
                if (!page().messages().isEmpty()) {
                    page().ShowActionPanelForMessage(0);
                    page().DeleteSelectedMessage();
                }
                break;
            default:
                // The speaker may be in the chat that is not open, and such a message must not
                // turn up on the page.
                server().run([&](platform::World& world) {
                    world.conversations.say(people[which], chats[which], QStringLiteral("%1").arg(step));
                });
            }
            // Pauses of 0 to 60 ms are shorter than the smallest delay, so several requests are
            // under way together.
            user().wait(0.02 * double(random() % 4));
        }
        server().faults().clear();
        // Opened again without delays, so the page has a last full answer to settle on.
        page().OpenConversation(chats[at], QString::number(at), {}, people[at]);
        const auto ids = [](const QList<MessageDto>& messages) {
            // A multiset keeps repeated ids, so a message shown twice makes the comparison fail.
            std::multiset<qint64> all;
            for (const MessageDto& message : messages)
                all.insert(message.Id);
            return all;
        };
        // path() builds its address from chat, so this has to change before kept() asks. The
        // question goes through the client of the person who belongs to that conversation.
        chat = chats[at];
        Client& peer = at ? other : phone;
        // Asked anew at each check, because messages sent in the last steps may still be reaching
        // the server.
        const auto kept = [&] {
            return ids(peer.get(path("?before=0&size=150")).as<MessageListResponse>().Messages);
        };
        EXPECT_TRUE(user().waitFor([&] { return ids(page().messages()) == kept(); })) << "seed " << seed;
        for (const MessageDto& message : page().messages())
            EXPECT_EQ(message.ConversationId, chats[at]);
    }
}

} // namespace
