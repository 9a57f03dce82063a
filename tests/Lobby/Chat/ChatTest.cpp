/*
 * Drives the lobby's chat list and conversation page by touches, keys and direct controller calls,
 * then compares what they show with what the test server holds. The fixture signs one account in
 * on the app and another in through a plain HTTP client, and opens a conversation between them
 * before a test body runs. Messages travel from that client, from a second phone or straight from
 * the server's world to the page, while tests delay, drop or replace answers to see what the page
 * makes of them. The shared conversation id steers the helpers that build routes, so a test that
 * changes it redirects them all. Message lists run from the newest to the oldest, on the page as
 * on the server, which is why index 0 is the latest one throughout.
 */
#include "Core/Device/AppDevice.h"
#include "Core/Records/GameIds.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Chat/ChatPageController.h"
#include "Lobby/Chat/SecondPhone.h"
#include "Lobby/Chat/SocialUIManager.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Menu/PanelGameInfo.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Network/Socket/Services/SocketService.h"
#include "Platform/Shared/Client.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Profile/ProfileImage.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <random>
#include <set>

using namespace Velk::Model::Social;

namespace {

// Fixture with two sides of one conversation: the app under test, signed in as `own`, and `phone`,
// an API client signed in as `negar`. What `phone` does reaches the app through the server alone,
// so the page has to learn of it by a push or by reading.
class ChatTest : public LobbyTest {
protected:
    void SetUp() override {
        // Her account is made, named and given a picture before start(), so the app can't have met
        // her under another name. Several tests look for a notice or title that contains exactly
        // this name.
        negar = phone.logIn("negar");
        server().run([this](platform::World& world) {
            User& user = world.accounts.get(negar).user;
            user.Name = QStringLiteral("نگار ستوده");
            user.Avatar = QStringLiteral("staticimage/avatars/avatar-02.png");
        });
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        // The app's own id is known once the main menu has come up. The conversation is then
        // opened from her side, with `own` as its target, and without the app having asked for it.
        own = root().userData->user->Id;
        chat = phone.post("/api/v2/conversations/instant", json({{"targetUserId", own}}))
                   .as<ConversationDto>()
                   .Id;
    }
    static QByteArray json(const QJsonObject& object) { return QJsonDocument(object).toJson(); }
    // Reads `chat` at each call, so say(), stored() and the fault rules made from path() follow a
    // test that assigns another id. With chat 7 and the rest "/12" the result is
    // "/api/v2/conversations/7/messages/12".
    QString path(const QString& rest = {}) const {
        return QStringLiteral("/api/v2/conversations/%1/messages").arg(chat) + rest;
    }
    // Speaks as her, not as the app's user, and returns the id the server gave the message. The
    // reply field is left out of the body altogether when there is no message to answer.
    qint64 say(const QString& text, std::optional<qint64> reply = {}) {
        QJsonObject body{{"typeId", 1}, {"body", text}};
        if (reply) body["replyToMessageId"] = *reply;
        return phone.post(path(), json(body)).as<MessageDto>().Id;
    }
    // A real request of `phone` to the messages route. A fault on path() that is still set can hit
    // it too, so tests clear such faults before they call this or storedBodies().
    QList<MessageDto> stored() {
        return phone.get(path("?before=0&size=150")).as<MessageListResponse>().Messages;
    }
    ChatPageController& page() { return *host::Scenes::instance()->find<ChatPageController>(true); }
    SocialUIManager& hub() { return *host::Scenes::instance()->find<SocialUIManager>(true); }
    // Returns void because ASSERT_TRUE needs that. A failure in here ends the helper and not the
    // calling test, which goes on to its next line with the failure recorded; the same holds for
    // openChat(), write() and choose().
    void openList() {
        panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Social);
        ASSERT_TRUE(user().waitFor("searchChats"));
        user().wait(0.8);
    }
    // Needs the list on screen and at least one message in the conversation, since loaded messages
    // are the sign that it has opened. Tests with an empty conversation call OpenConversation()
    // and wait for the field instead.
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
    // Names one part of one message on screen: message 12 and "bubble" give "message12/bubble".
    // The id is the server's, so the same name finds the same message on both phones.
    QString cell(qint64 message, const char* part) const {
        return QStringLiteral("message%1/%2").arg(message).arg(QLatin1String(part));
    }
    // Goes the whole way by touch: press the message, wait for the action to appear, press that.
    // The message must be in view and the page must offer the action for it.
    void choose(qint64 message, const char* action, const char* part = "bubble") {
        ASSERT_TRUE(user().click(cell(message, part)));
        ASSERT_TRUE(user().waitFor(QStringLiteral("action-") + action));
        user().wait(0.1);
        if (QLatin1String(action) == "edit") shot("33-actions");
        ASSERT_TRUE(user().click(QStringLiteral("action-") + action));
    }

    //! What the server has, the oldest first.
    QStringList storedBodies() {
        QStringList bodies;
        for (const MessageDto& message : stored())
            bodies.prepend(message.Body);
        return bodies;
    }
    // The text in the visible field, so a conversation has to be open. Other tests read the page's
    // "input" property, which doesn't need the field to be found.
    QString field() { return user().find("messageField")->property("text").toString(); }

    Client phone{server()};
    int negar = 0, own = 0;
    qint64 chat = 0;
};

//! Each with an app, and all of it by touch.
TEST_F(ChatTest, TwoPeopleTalk) {
    SecondPhone her(user());
    ASSERT_NE(her.userId(), 0);
    server().run([&](platform::World& world) {
        User& user = world.accounts.get(her.userId()).user;
        user.Name = QStringLiteral("نگار ستوده");
        user.Avatar = QStringLiteral("staticimage/avatars/avatar-02.png");
        world.accounts.get(own).user.Name = QStringLiteral("آرش");
    });
    // Zero means "no answer yet". The detached coroutine writes a real id or, when the call gives
    // nothing, -1, so the wait below ends in both cases; -1 then fails at the search for its row.
    chat = 0;
    host::detach([&]() -> QCoro::Task<> {
        SocialFeaturesApi api(VelkManager::Instance());
        const std::optional<qint64> none;
        const auto opened = co_await api.CreateInstantConversation(none, none, her.userId());
        chat = opened ? opened->Id : -1;
    });
    ASSERT_TRUE(user().waitFor([&] { return chat != 0; }));
    const QString row = QStringLiteral("chat%1").arg(chat);
    // Waits for an exact number, which finds a doubled message only once it is there. A late
    // double shows at the next step: after the reply there would be three messages and count(2)
    // would fail.
    const auto count = [&](int messages) {
        return user().waitFor([&] { return page().messages().size() == messages; });
    };

    openList();
    ASSERT_TRUE(user().waitFor(row));
    user().wait(0.6);
    ASSERT_TRUE(user().click(row));
    ASSERT_TRUE(user().waitFor("messageField"));
    write("سلام نگار! دیشب عجب دست حکمی شد");
    page().OnClickSend(); // an impatient finger
    ASSERT_TRUE(count(1));
    const qint64 first = page().messages()[0].Id;
    // Wherever she is, a touch on the notice leads to the conversation
    ASSERT_TRUE(her.tap("یک پیام جدید از آرش"));
    ASSERT_TRUE(her.tap(cell(first, "bubble")));
    ASSERT_TRUE(her.tap("action-reply"));
    ASSERT_TRUE(her.tap("messageField"));
    her.type("هفت به شش! هنوز باورم نمی‌شود.");
    her.shot("33-reply");
    ASSERT_TRUE(her.tap("sendMessage"));
    ASSERT_TRUE(count(2)) << "the impatient finger has sent nothing twice";
    const qint64 second = page().messages()[0].Id;
    EXPECT_EQ(page().messages()[0].ReplyToMessageId, first);
    // The bubble of the first message has the full sentence. The shortened form with dots tells
    // the quote above her reply apart from it.
    EXPECT_TRUE(sees("سلام نگار! دیشب عجب ..."));

    ASSERT_TRUE(user().click("openStickers"));
    ASSERT_TRUE(user().waitFor("stickerTab1"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("stickerTab1"));
    ASSERT_TRUE(user().waitFor("sticker101"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("sticker101"));
    ASSERT_TRUE(count(3));
    EXPECT_TRUE(her.sees(cell(page().messages()[0].Id, "sticker")));
    user().wait(0.5); // the sheet closes
    write("امشب ساعت نه یک تخته نرد بزنیم؟ بازنده باید یک گنجینه باز کند.");
    ASSERT_TRUE(count(4));
    const qint64 last = page().messages()[0].Id;
    user().wait(0.8);

    // Both see the pencil, and only who has edited is told that it worked
    const QString edited = "پیام با موفقیت ویرایش شد!";
    ASSERT_TRUE(her.tap(cell(second, "bubble")));
    ASSERT_TRUE(her.tap("action-edit"));
    her.type(" 😄");
    ASSERT_TRUE(her.tap("sendMessage"));
    EXPECT_TRUE(user().waitFor(cell(second, "editedTag")));
    // Has to be asked before this user edits something too, for then the same words appear here
    // rightly.
    EXPECT_FALSE(user().findText(edited));
    // Editing puts the old body into the field and the keys add to its end. That is why the text
    // expected on her phone is the whole first sentence followed by the typed word.
    choose(last, "edit");
    user().type(" قبول؟");
    ASSERT_TRUE(user().click("sendMessage"));
    EXPECT_TRUE(sees(edited));
    EXPECT_TRUE(user().find(cell(last, "editedTag")));
    EXPECT_TRUE(her.sees(cell(last, "editedTag")));
    EXPECT_TRUE(her.sees("امشب ساعت نه یک تخته نرد بزنیم؟ بازنده باید یک گنجینه باز کند. قبول؟"));
    her.shot("33-conversation");
    shot("33-conversation-own");
    EXPECT_TRUE(page().messages()[0].Body.endsWith("قبول؟"));
    EXPECT_FALSE(page().isEditing());

    choose(second, "copy");
    // The four messages are now, by index, 0 the last text, 1 the sticker, 2 her reply and 3 the
    // first text. The copy must therefore match index 2, with what she added to it in her edit.
    EXPECT_EQ(appDevice().clipboard->text(), page().messages()[2].Body);
    choose(second, "report");
    EXPECT_TRUE(sees("گزارش شما ثبت شد."));
    // Open actions name a place, so they go when a message does
    page().ShowActionPanelForMessage(3);
    // Index 3 is open here while she deletes index 2. Three messages remain, so 3 no longer names
    // one and the first text has moved to 2; a selection that was kept would point at the wrong
    // place.
    ASSERT_TRUE(her.tap(cell(second, "bubble")));
    ASSERT_TRUE(her.tap("action-delete"));
    ASSERT_TRUE(count(3));
    EXPECT_EQ(page().property("selected"), -1);
    choose(first, "delete");
    EXPECT_TRUE(her.misses(cell(first, "bubble")));

    // Blocked: nothing appears, and the text is still there
    ASSERT_TRUE(her.tap("peer"));
    ASSERT_TRUE(her.tap("cardMenu"));
    ASSERT_TRUE(her.tap("مسدود کردن"));
    ASSERT_TRUE(her.tap("بله، مسدود کن"));
    ASSERT_TRUE(her.sees("کاربر مسدود شد."));
    write("هستی؟");
    // There is no event to wait for when nothing should happen, so time has to pass before the
    // count is read. Two messages are left of four, after one deletion on each side.
    user().wait(1);
    EXPECT_EQ(page().messages().size(), 2);
    EXPECT_EQ(page().property("input").toString(), "هستی؟");

    // She relents, and leaves for good
    ASSERT_TRUE(her.tap("cardMenu"));
    ASSERT_TRUE(her.tap("رفع مسدودی"));
    ASSERT_TRUE(her.sees("کاربر از مسدودیت خارج شد."));
    ASSERT_TRUE(her.tap("closeCard"));
    ASSERT_TRUE(her.tap("closeConversation"));
    ASSERT_TRUE(her.tap(row + "/chatMenu"));
    ASSERT_TRUE(her.tap("deleteChat"));
    ASSERT_TRUE(her.tap("حذف"));
    ASSERT_TRUE(her.misses(row));
    // Nothing is typed before this press. It sends the text that stayed in the field when she had
    // blocked him, and the answer now is that she has left.
    ASSERT_TRUE(user().click("sendMessage"));
    ASSERT_TRUE(user().waitFor("peerLeftNote"));
    shot("33-left");
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(user().waitFor([&] { return !page().HasOpenConversation(); }));

    ASSERT_TRUE(user().click(row + "/chatMenu"));
    user().wait(0.2);
    shot("32-menu");
    ASSERT_TRUE(user().click("deleteChat"));
    ASSERT_TRUE(tap("حذف"));
    EXPECT_TRUE(user().waitFor([&] { return !user().find(row); }));
}

//! Two people and a second device of one of them, while answers and connections are lost at any moment: in
//! the end all show what the server has, and nothing was said twice or not at all.
TEST_F(ChatTest, WhateverIsCutAllDevicesAgree) {
    SecondPhone her(user());
    ASSERT_NE(her.userId(), 0);
    Client mine(server());
    // With the app's own token this client acts as the app's user. The conversation is thus made
    // by the right account, but behind the app's back.
    mine.token = root().userData->token->AccessToken.toUtf8();
    chat = mine.post("/api/v2/conversations/instant", json({{"targetUserId", her.userId()}}))
               .as<ConversationDto>()
               .Id;
    const QString row = QStringLiteral("chat%1").arg(chat);
    // Nobody has to sign in again after an hour
    server().run([&](platform::World& world) {
        world.server.clock.advance(TimeSpan::fromSeconds(3 * 3600));
        world.accounts.get(own).user.Name = QStringLiteral("آرش");
        world.accounts.get(her.userId()).user.Name = QStringLiteral("نگار");
    });
    page().OpenConversation(chat, "او", {}, her.userId());
    // Asks for nothing: a request of the test's own would be cut in place of a phone's
    const auto stored = std::make_shared<QList<MessageDto>>(); // the newest first
    server().run([&](platform::World& world) {
        world.conversations.onMessage([stored, id = chat](const MessageDto& message, const QList<int>&) {
            if (message.ConversationId == id) stored->prepend(message);
        });
    });
    const auto kept = [&] {
        QList<MessageDto> messages;
        server().run([&](platform::World&) { messages = *stored; });
        return messages;
    };
    // Turns the newest-first list round while it filters, so the result can be compared directly
    // with `said` and `answered`, which grow in the order of speaking.
    const auto bodiesOf = [&](int user) {
        QStringList bodies;
        for (const MessageDto& message : kept())
            if (message.SenderId == user) bodies.prepend(message.Body);
        return bodies;
    };
    page().setInput("سلام");
    page().OnClickSend();
    ASSERT_TRUE(her.tap("یک پیام جدید از آرش"));
    ASSERT_TRUE(her.sees("messageField"));

    // A fixed seed gives the same sequence of cuts in each run. How they meet the requests on
    // their way still depends on timing.
    std::mt19937 random(34);
    const auto cutSomething = [&] {
        // The wait before a cut is 0 to 0.399 s, its length 0.3 to 1.799 s. Both are drawn even
        // where the length isn't used, so a call takes three numbers from the generator whatever
        // the case, and the later steps don't shift.
        const double moment = 0.001 * double(random() % 400), length = 0.3 + 0.001 * double(random() % 1500);
        user().wait(moment);
        switch (random() % 4) {
        case 0: // a moment without connection
            server().run([](platform::World& world) { world.socket.disconnect(0, {}); });
            break;
        case 1: // a dead one
            server().setSocketFaults({.drop = true});
            user().wait(length);
            server().setSocketFaults({});
            break;
        case 2: // an answer that never comes
            // The server does what was asked and only the answer is lost, so the sender can't tell
            // it from a request that never arrived. Sending again must not make a second message.
            // The rule is used up by one request on this route, whichever phone makes it.
            server().faults().add({.route = path(), .times = 1, .drop = true, .takesEffect = true});
            break;
        default: // and one that comes late
            server().faults().add({.route = path(), .times = 1, .delayMs = int(1000 * length)});
        }
    };
    // Starts with the greeting sent before the loop, because bodiesOf(own) contains that too.
    QStringList said{"سلام"}, answered;
    for (int step = 0; step < 10; ++step) {
        const QString first = QStringLiteral("من %1").arg(step),
                      rest = QStringLiteral("و باز من %1").arg(step);
        page().setInput(first);
        page().OnClickSend();
        cutSomething();
        // Written on and pressed again while the first part is on its way, or just after it
        page().setInput(page().property("input").toString() + ' ' + rest);
        // The field now holds either "first rest" or, if the first part has already been taken
        // out, " rest". In both cases the server must end up with two messages, "first" and
        // "rest", the second without the space in front.
        page().OnClickSend();
        answered << QStringLiteral("او %1").arg(step);
        ASSERT_TRUE(her.tap("messageField"));
        her.type(answered.last());
        cutSomething();
        ASSERT_TRUE(her.tap("sendMessage"));
        // An empty field is the sign that the text has been delivered. Until then the press is
        // repeated at each look, which would show as extra entries in `said`'s comparison if a
        // repetition counted as something new.
        ASSERT_TRUE(user().waitFor(
            [&] {
                page().OnClickSend(); // impatiently
                return page().property("input").toString().isEmpty();
            },
            20))
            << step;
        said << first << rest;
        const auto hasArrived = [&] { return bodiesOf(her.userId()) == answered; };
        // Her phone may have lost the request itself, so she presses again up to three times, each
        // after a wait in vain. The comparison is with the whole list of her answers, so a press
        // too many that doubled one would fail as well.
        for (int i = 0; i < 3 && !user().waitFor(hasArrived, 6); ++i)
            ASSERT_TRUE(her.tap("sendMessage"));
        EXPECT_EQ(bodiesOf(her.userId()), answered) << step;
    }
    // One greeting and two messages in each of ten steps make 21, in the order they were written.
    EXPECT_EQ(bodiesOf(own), said);
    // Joins the ids in list order, for example "9,7,4", so a comparison catches a wrong order
    // besides a missing or doubled message. It reads the server's list anew at each call and stays
    // valid for what is said later.
    const auto all = [&] {
        QByteArrayList ids;
        for (const MessageDto& message : kept())
            ids << QByteArray::number(message.Id);
        return ids.join(',');
    };
    const auto shownHere = [&] {
        QByteArrayList ids;
        for (const MessageDto& message : page().messages())
            ids << QByteArray::number(message.Id);
        return ids.join(',');
    };
    EXPECT_TRUE(user().waitFor([&] { return shownHere() == all(); }));
    EXPECT_TRUE(user().waitFor([&] { return her.messages() == all(); }));

    // The same account on a second device: this one gives way, and doesn't come back by itself
    mine.post("/api/v2/auth/password/change", json({{"pass", "secret"}}));
    Client tablet(server());
    tablet.post(
        "/api/v2/auth/login/user",
        json({{"deviceGuid", "tablet"}, {"user", root().userData->user->Username}, {"pass", "secret"}}));
    // Takes the same device name as the login just made with the new password. The check of the
    // user id makes sure that it came up as this account and not as a new one.
    SecondPhone second(user(), "tablet");
    ASSERT_EQ(second.userId(), root().userData->user->Id);
    const QString elsewhere = "حسابت جای دیگری باز است";
    ASSERT_TRUE(sees(elsewhere));
    user().wait(0.5);
    shot("65-dialog-elsewhere");
    auto& socket = Network::SocketService::Instance();
    // A probe, the back key and four seconds of waiting are three chances to reconnect or to lose
    // the dialog. None may work, or the two devices would keep pushing each other out.
    socket.ProbeConnectionAfterResume();
    user().key(Qt::Key_Escape);
    user().wait(4);
    EXPECT_TRUE(sees(elsewhere, 0));
    EXPECT_FALSE(socket.State().IsAuthenticated());
    EXPECT_TRUE(second.misses(elsewhere));
    // Said while this device is signed off and the other one has the connection. It can be found
    // here later only if the app reads the conversation again after it is taken back.
    ASSERT_TRUE(her.tap("messageField"));
    her.type("کجایی؟");
    ASSERT_TRUE(her.tap("sendMessage"));
    ASSERT_TRUE(second.tap("یک پیام جدید از نگار"));

    // Taken back, it reads everything anew
    ASSERT_TRUE(tap("همین‌جا ادامه بده"));
    EXPECT_TRUE(second.sees(elsewhere));
    ASSERT_TRUE(user().waitFor(
        [&] { return socket.State().IsAuthenticated() && isShown(PanelType::PanelMainMenu20); }, 30));
    openList();
    ASSERT_TRUE(user().waitFor(row));
    EXPECT_TRUE(sees("کجایی؟"));
    openChat();
    EXPECT_TRUE(user().waitFor([&] { return shownHere() == all(); }));
    // And what was read stays read
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(user().waitFor([&] { return !page().HasOpenConversation(); }));
    // In the lists expected in these tests the first number is the sum of the other two, as in {3,
    // 0, 3}; three zeros mean that nothing is unread anywhere.
    const auto unread = [&] { return hub().property("badges").value<QList<int>>(); };
    EXPECT_TRUE(user().waitFor([&] { return unread() == QList<int>{0, 0, 0}; }));

    // She deletes the conversation; from her card it begins anew, for both
    ASSERT_TRUE(her.tap("closeConversation"));
    ASSERT_TRUE(her.tap(row + "/chatMenu"));
    ASSERT_TRUE(her.tap("deleteChat"));
    ASSERT_TRUE(her.tap("حذف"));
    ASSERT_TRUE(her.misses(row));
    openChat();
    write("هنوز هستی؟");
    ASSERT_TRUE(user().waitFor("peerLeftNote"));
    ASSERT_TRUE(user().click("peer"));
    ASSERT_TRUE(tap("پیام"));
    ASSERT_TRUE(user().waitFor([&] { return !user().find("peerLeftNote"); }));
    user().wait(1); // until the card is gone
    // Sets the whole text, so it doesn't matter what the refused attempt left in the field. Her
    // row is then looked for under the old id: the new beginning continues the same conversation.
    page().setInput("هنوز هستی؟");
    ASSERT_TRUE(user().click("sendMessage"));
    ASSERT_TRUE(her.tap(row));
    EXPECT_TRUE(her.sees("هنوز هستی؟"));
    user().key(Qt::Key_Escape);

    // Without a connection the friends are still there
    server().run([&](platform::World& world) {
        world.friends.ask(her.userId(), own);
        world.friends.accept(her.userId(), own);
    });
    const QString friendRow = QStringLiteral("person%1").arg(her.userId());
    // Leaves for another tab first, so that the social page is entered anew and has to fill its
    // list again. Otherwise rows that were simply still standing would pass for loaded ones.
    const auto openFriends = [&] {
        panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Games);
        user().wait(0.5);
        openList();
        ASSERT_TRUE(user().click("socialPlaces")); // in its middle are the friends
        ASSERT_TRUE(user().waitFor("searchPeople"));
    };
    openFriends();
    // The friend must have been shown once with a connection. What is seen after the faults are
    // set can then come from what was read here.
    ASSERT_TRUE(user().waitFor(friendRow));
    server().faults().add({.drop = true});
    server().setSocketFaults({.drop = true});
    openFriends();
    user().wait(2);
    EXPECT_TRUE(user().find(friendRow));
    shot("30-friends-offline");
    server().faults().clear();
    server().setSocketFaults({});

    // Somebody else signs in, and sees nothing of it even when nothing can be read yet
    Client next(server());
    const int nextId = next.logIn("next");
    server().run([&](platform::World& world) {
        User& user = world.accounts.get(nextId).user;
        user.Email = "next@example.com";
        user.RegisterDateTime = user.RegisterDateTime.addDays(-5); // asked no more for face and name
    });
    UiManager::Instance()->ShowPanel(PanelType::PanelLogin11);
    askForCode("next@example.com");
    // Just these two lists fail, so that the sign-in itself can succeed. With nothing readable for
    // the new account, a row that shows up could only be left from the account before.
    for (const char* route : {"/api/v2/friends", "/api/v2/conversations"})
        server().faults().add({.route = route, .drop = true});
    ASSERT_TRUE(tap("ورود"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    ASSERT_EQ(root().userData->user->Id, nextId);
    openList();
    user().wait(1);
    EXPECT_FALSE(user().find(row));
    EXPECT_EQ(unread(), (QList<int>{0, 0, 0}));
    openFriends();
    user().wait(1);
    EXPECT_FALSE(user().find(friendRow));
    shot("30-friends-next-account");
    server().faults().clear();
    // Now the lists can be read, and the text for "no friends" proves that the empty page is the
    // server's answer and not a failed load.
    openFriends();
    EXPECT_TRUE(sees("شما هنوز هیچ دوستی اضافه نکردید"));
}

TEST_F(ChatTest, ANoticeThatIsStillUpLeadsNobodyOutOfAMatch) {
    // The message is said only once the app is online, because the test needs the notice that
    // announces it at that moment.
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
    say("هستی؟");
    const QString notice = "یک پیام جدید از نگار ستوده";
    ASSERT_TRUE(sees(notice));
    user().wait(0.4);                                     // it slides in
    // Has to follow the slide-in: stopped earlier, the notice would stay halfway. With time
    // standing still it can't run out before the match has been started.
    host::FrameLoop::instance()->clock().setTimeScale(0); // and stays
    const auto& games = root().userData->ServerGames;
    const auto backgammon = std::ranges::find(games, GameIds::Backgammon, &Game::Id);
    ASSERT_TRUE(PanelGameInfo::startQuickMatch(*backgammon, false));
    ASSERT_TRUE(tap(notice));
    EXPECT_TRUE(isShown(PanelType::PanelQuickMatch130));
}

TEST_F(ChatTest, BackClosesTheConversationAndNotThePageBelow) {
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
    // Puts another page below first. The conversation then opens on top of it from the notice, so
    // one press of the back key has two things it could close.
    neighbours::find<LotteryHooks>()->InitializeByGameId({});
    ASSERT_TRUE(user().waitFor("LotteryPanel"));
    say("هستی؟");
    ASSERT_TRUE(tap("یک پیام جدید از نگار ستوده"));
    ASSERT_TRUE(user().waitFor("messageField"));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(user().waitFor([&] { return !page().HasOpenConversation(); }, 2));
    EXPECT_TRUE(user().find("LotteryPanel"));
}

TEST_F(ChatTest, TheListCountsWhatIsUnreadAndAConversationThatIsGoneCloses) {
    const qint64 group =
        phone
            .post("/api/v2/conversations",
                  json({{"typeId", 2}, {"name", "حکم جمعه‌ها"}, {"memberIds", QJsonArray{own}}}))
            .as<ConversationDto>()
            .Id;
    phone.post(QStringLiteral("/api/v2/conversations/%1/messages").arg(group),
               json({{"typeId", 1}, {"body", "جمعه هستید؟"}}));
    say("امشب یک تخته نرد بزنیم؟");
    openList();
    const auto badges = [&] { return hub().property("badges").value<QList<int>>(); };
    EXPECT_TRUE(user().waitFor([&] { return badges() == QList<int>{1, 1, 0}; }));
    say("هستی؟");
    EXPECT_TRUE(user().waitFor([&] { return badges() == QList<int>{2, 2, 0}; }));
    shot("32-chats");
    // What is said at a table is read there, and leads nobody to this page
    const List<ConversationDto> atTable{{.Id = 900, .Type = "GameRoom", .UnreadCount = 3}};
    // Replaces a single answer of the list. The first refresh uses it up and the second gets the
    // server's real list again, which brings back {2, 2, 0}.
    server().faults().add(
        {.route = "/api/v2/conversations", .times = 1, .body = Serializer::Serialize(atTable)});
    hub().refresh();
    EXPECT_TRUE(user().waitFor([&] { return badges() == QList<int>{3, 0, 3}; }));
    // Round brackets make five zeros; with braces it would be a list with the single number 5.
    EXPECT_EQ(user().find("tabs")->property("counts").value<QList<int>>(), QList<int>(5));
    hub().refresh();
    EXPECT_TRUE(user().waitFor([&] { return badges() == QList<int>{2, 2, 0}; }));
    hub().SwitchTab(SocialUIManager::All);

    // The server's words for: you are out, it is gone, and something else
    const struct {
        // The status alone doesn't decide: 404 stands in a row that ends the conversation and in
        // one that doesn't. Only the code tells them apart.
        int status, code;
        bool ends;
    } answers[] = {{404, 2021, false}, {403, 2005, true}, {404, 2020, true}};
    Client elsewhere{server()};
    elsewhere.token = root().userData->token->AccessToken.toUtf8();
    for (const auto& [status, code, ends] : answers) {
        // The group serves the first two rows, so the answer that ends nothing must come before
        // the one that ends it. The third row needs a conversation that still exists and takes the
        // other one.
        const qint64 id = code == 2020 ? chat : group;
        const QString row = QStringLiteral("chat%1").arg(id);
        ASSERT_TRUE(user().waitFor(row));
        user().wait(0.6);
        ASSERT_TRUE(user().click(row));
        ASSERT_TRUE(user().waitFor([&] { return !page().messages().isEmpty(); }));
        EXPECT_EQ(page().property("title"), id == group ? "حکم جمعه‌ها" : "نگار ستوده");
        // Set after the messages have been loaded, so that the one answer it replaces is the one
        // to the message written below and not to the opening.
        server().faults().add({.route = QStringLiteral("/api/v2/conversations/%1/messages").arg(id),
                               .times = 1,
                               .status = status,
                               .body = QStringLiteral("{\"code\":%1}").arg(code)});
        // Else a list that is asked for meanwhile would bring it back
        if (ends) elsewhere.remove(QStringLiteral("/api/v2/conversations/%1").arg(id));
        write("سلام");
        if (ends)
            EXPECT_TRUE(user().waitFor([&] { return !page().HasOpenConversation(); })) << code;
        else
            user().wait(0.5);
        EXPECT_EQ(page().HasOpenConversation(), !ends) << code;
        EXPECT_TRUE(user().waitFor([&] { return (user().find(row) == nullptr) == ends; })) << code;
        // Back to the list by hand, because the next row begins by touching it.
        if (!ends) page().CloseConversation();
    }
}

TEST_F(ChatTest, AnAnswerLeavesAloneWhatWasBegunMeanwhileAndOldMessagesAreNotEdited) {
    // From the server's list: one's own messages, the newest first, each some hours old
    const auto sent = [&](qint64 id, double hours) {
        MessageDto message{.Id = id, .SenderId = own};
        message.ConversationId = chat;
        message.TypeId = MessageTypes::Text;
        message.Body = QStringLiteral("پیام %1").arg(id);
        // The age is counted from the present moment: 11.9 hours are 42840 s and 12.1 hours 43560
        // s, on either side of the 43200 s after which an edit is refused.
        message.SentAt = QString::fromStdString(DateTime::utcNow().addSeconds(-3600 * hours).toFullText());
        return message;
    };
    MessageListResponse list;
    list.Messages = {sent(903, 0), sent(902, 11.9), sent(901, 12.1)};
    // Not a time at all. An age that can't be worked out is refused too, with words of its own.
    list.Messages[0].SentAt = QStringLiteral("yesterday");
    server().faults().add({.route = path(), .times = 1, .body = Serializer::Serialize(list)});
    openList();
    page().OpenConversation(chat, QStringLiteral("نگار"), {}, negar);
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 3; }));
    user().wait(0.3);
    choose(901, "edit");
    EXPECT_TRUE(sees("امکان ویرایش پیام بعد از ۱۲ ساعت وجود ندارد."));
    choose(903, "edit");
    EXPECT_TRUE(sees("خطا در تشخیص زمان پیام."));
    EXPECT_FALSE(page().isEditing());

    // One delay for each of the two messages sent below. It leaves time to change the field before
    // the answer comes, and the answer must not empty what was put there since.
    server().faults().add({.route = path(), .times = 2, .delayMs = 1500});
    write("یک");
    page().setInput("دو");
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 4; }));
    EXPECT_EQ(page().property("input"), "دو");
    ASSERT_TRUE(user().click("sendMessage"));
    // The first new message has moved the others down by one, so index 2 is now 902, the one young
    // enough to edit. The second answer arrives during this edit and may end neither it nor its
    // text.
    page().ShowActionPanelForMessage(2);
    page().BeginEditSelectedMessage();
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 5; }));
    EXPECT_TRUE(page().isEditing());
    EXPECT_EQ(page().property("input"), "پیام 902");
}

TEST_F(ChatTest, WhatWasTypedOnAfterALostAnswerIsNotGluedToARepetition) {
    say("سلام");
    page().OpenConversation(chat, "نگار", {}, negar);
    ASSERT_TRUE(user().waitFor([&] { return !page().messages().isEmpty(); }));
    const QString offline =
        "ارتباط با سرور برقرار نیست. نوشته‌ات همین‌جا "
        "می‌ماند.";
    const struct {
        // Whether the server gets the first part although its answer is lost. If so, "x1 x2" must
        // be sent as "x2" alone; if not, "hel" and "lo" belong together and go out as one "hello".
        bool arrives;
        QString first, rest;
        QStringList messages;
    } rows[] = {{true, "x1", " x2", {"x1", "x2"}}, {false, "hel", "lo", {"hello"}}};
    QStringList all{"سلام"};
    for (const auto& [arrives, first, rest, messages] : rows) {
        // The words from the row before must be gone first, or the search for them below would
        // succeed at once without this row's failure.
        ASSERT_TRUE(user().waitFor([&] { return !user().findText(offline); }, 30));
        server().faults().add({.route = path(), .drop = true, .takesEffect = arrives});
        page().setInput(first);
        page().OnClickSend();
        ASSERT_TRUE(sees(offline, 30));
        server().faults().clear();
        // Adds to what is really in the field. Had the failure emptied it, the second row would
        // yield "lo" and the comparison would fail.
        page().setInput(field() + rest);
        page().OnClickSend();
        ASSERT_TRUE(user().waitFor([&] { return field().isEmpty(); }, 30));
        // Adds this row's messages to the expected list in the same expression; the macro
        // evaluates its arguments once, so they aren't added twice.
        EXPECT_EQ(storedBodies(), all += messages);
    }
}

TEST_F(ChatTest, OnlyWhatStoodInTheFieldAtAPressIsSentAndTakenOutOfIt) {
    page().OpenConversation(chat, "نگار", {}, negar);
    ASSERT_TRUE(user().waitFor("messageField"));
    const QString press = "press";
    // All steps come before the first answer
    const struct {
        // A step is either a press or the whole new content of the field. In the first row "a"
        // goes out, the press on "a b" adds just "b", and "a b c" leaves "c". In the second, two
        // presses on "d" make one message. In the third the field was emptied in between, so
        // "yesterday" is a new word and doesn't lose its first three letters.
        QStringList steps, messages;
        // What must still be in the field once the answers have come. A space at the end is kept,
        // as in "e ", while the one between the sent and the new part goes.
        QString left;
    } rows[] = {{{"a", press, "a b", press, "a b c"}, {"a", "b"}, "c"},
                {{"d", press, press, "d e "}, {"d"}, "e "},
                {{"yes", press, "", "yesterday"}, {"yes"}, "yesterday"},
                {{"no", press, "", "nobody", press, "nobody else"}, {"no", "nobody"}, "else"}};
    QStringList all;
    for (const auto& row : rows) {
        SCOPED_TRACE(row.steps.join('|').toStdString());
        for (const QString& step : row.steps)
            step == press ? page().OnClickSend() : page().setInput(step);
        all += row.messages;
        // Accepts more than expected, so that a doubled message is reported by the comparison
        // below and not by a wait that runs out.
        ASSERT_TRUE(user().waitFor([&] { return page().messages().size() >= all.size(); }));
        user().wait(0.2); // for one too many
        EXPECT_EQ(storedBodies(), all);
        EXPECT_EQ(field(), row.left);
        // Takes over what the server really has. After a failed row the next one is then judged by
        // itself and not by the same mistake again.
        all = storedBodies();
    }
}

TEST_F(ChatTest, AReloadThatFailsIsTriedAgain) {
    say("جا مانده");
    server().faults().add({.route = path(), .drop = true});
    openList();
    page().OpenConversation(chat, "نگار", {}, negar);
    // A load whose end can be observed. When it is done and the page is still empty, the failure
    // has certainly happened, and what appears after the faults are cleared comes from a new
    // attempt that the test doesn't ask for.
    const host::Completion<> failed = host::share(page().LoadMessages());
    ASSERT_TRUE(user().waitFor([&] { return failed.isDone(); }, 30));
    ASSERT_TRUE(page().messages().isEmpty());
    server().faults().clear();
    EXPECT_TRUE(user().waitFor(cell(stored().first().Id, "bubble"), 20));
}

TEST_F(ChatTest, AMessageThatIsDeletedGoesAndLeavesTheFieldToTheNext) {
    Client elsewhere(server());
    elsewhere.token = root().userData->token->AccessToken.toUtf8();
    page().OpenConversation(chat, "نگار", {}, negar);
    ASSERT_TRUE(user().waitFor("messageField"));
    // The texts are more than labels: "lost" and "before" in them choose what happens to the
    // deletion, and the first has neither word. Rewording one can switch its case off. Each pass
    // must leave the page empty, since the next expects exactly one message.
    for (const QString& deletion :
         QStringList{"answered", "its answer is lost", "on another device before"}) {
        SCOPED_TRACE(deletion.toStdString());
        page().setInput("اشتباه");
        page().OnClickSend();
        ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 1 && field().isEmpty(); }));
        const QString message = path(QStringLiteral("/%1").arg(page().messages()[0].Id));
        // The message is put under edit first. Its deletion must therefore also end the edit and
        // take the old body out of the field, or the next text would be written into a message
        // that is gone.
        page().ShowActionPanelForMessage(0);
        page().BeginEditSelectedMessage();
        ASSERT_TRUE(page().isEditing());
        if (deletion.contains("lost"))
            server().faults().add({.route = message, .times = 1, .drop = true, .takesEffect = true});
        // The app's own deletion then meets a message that no longer exists, and must end like one
        // that succeeded.
        if (deletion.contains("before")) elsewhere.remove(message);
        page().ShowActionPanelForMessage(0);
        page().DeleteSelectedMessage();
        EXPECT_TRUE(user().waitFor([&] { return page().messages().isEmpty(); }));
        EXPECT_FALSE(page().isEditing());
        EXPECT_EQ(field(), "");
    }
}

TEST_F(ChatTest, PicturesThatDidNotComeFollowWithTheNextConnection) {
    server().faults().add({.route = "/staticimage", .drop = true});
    server().run([this](platform::World& world) {
        world.accounts.get(negar).user.Avatar =
            QStringLiteral("staticimage/avatars/avatar-24.png"); // a new one
        world.conversations.saySticker(negar, chat, 101);
    });
    openList();
    ASSERT_TRUE(user().waitFor(QStringLiteral("chat%1").arg(chat)));
    const auto* face = user().find(QStringLiteral("chat%1").arg(chat))->findChild<ProfileImage*>();
    ASSERT_TRUE(face);
    openChat();
    const QString sticker = cell(page().messages()[0].Id, "sticker");
    ASSERT_TRUE(user().waitFor([&] { return user().find(sticker)->property("missing").toBool(); }));
    // Taken while the pictures are still cut off. Lifting the fault alone tells the app nothing;
    // the disconnect that follows gives it a new connection to start from.
    const QImage before = face->picture();
    server().faults().clear();
    server().run([](platform::World& world) { world.socket.disconnect(0, {}); });
    EXPECT_TRUE(user().waitFor([&] { return !user().find(sticker)->property("missing").toBool(); }, 20));
    EXPECT_TRUE(user().waitFor([&] { return face->picture() != before; }));
}

TEST_F(ChatTest, TheFieldOfAClosedConversationTakesNoKeys) {
    say("سلام");
    openList();
    openChat();
    ASSERT_TRUE(user().click("messageField"));
    // Kept from here because the field can't be found by name once the conversation is closed. The
    // object itself is expected to live on, as its text is read again at the end; the QPointer
    // would turn null if it were destroyed.
    const QPointer<QObject> field = window().focusObject();
    user().type("x");
    ASSERT_EQ(field->property("text"), "x");
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(user().waitFor([&] { return !user().find("messageField"); }));
    EXPECT_TRUE(user().waitFor([&] { return window().focusObject() != field; }));
    user().key(Qt::Key_Y);
    EXPECT_FALSE(field->property("text").toString().contains('y'));
}

TEST_F(ChatTest, OneHundredAndFiftyMessagesAndTheWayBackToTheNewest) {
    server().run([this](platform::World& world) {
        // Numbers 0 to 150 are one more than the page loads. Number 0 falls off, so the oldest
        // that can be scrolled to is 1. Every third message, beginning with 0, is the app user's
        // own.
        for (int i = 0; i < 151; ++i)
            world.conversations.say(i % 3 ? negar : own, chat, QStringLiteral("پیام %1").arg(i));
    });
    openList();
    openChat();
    EXPECT_EQ(page().messages().size(), 150);
    EXPECT_TRUE(sees("پیام 150"));
    page().ScrollToMessage(page().messages().last().Id, 0);
    EXPECT_TRUE(sees("پیام 1"));
    ASSERT_TRUE(user().waitFor("newest"));
    // Comes in while the view stands at the oldest message. It must be counted and not pull the
    // view down; the touch on "newest" then shows it and sets the count back to 0.
    say("تازه");
    ASSERT_TRUE(user().waitFor([&] { return page().property("unread") == 1; }));
    shot("33-below");
    ASSERT_TRUE(user().click("newest"));
    EXPECT_TRUE(sees("تازه"));
    EXPECT_EQ(page().property("unread"), 0);
}

//! Pushes, answers and switches of conversation in any order: in the end the page shows what the server has.
TEST_F(ChatTest, NothingIsDoubledLostOrInTheWrongPlace) {
    openList();
    Client other(server());
    const int reza = other.logIn("reza");
    const qint64 second =
        other.post("/api/v2/conversations/instant", json({{"targetUserId", own}})).as<ConversationDto>().Id;
    // Position 0 or 1 means the same in both arrays, and is also given to the page as its title.
    // The check inside the loop turns the title back into this position.
    const qint64 chats[] = {chat, second};
    const int people[] = {negar, reza};
    for (const unsigned seed : {1u, 2u, 3u}) {
        std::mt19937 random(seed);
        // The list of conversations comes 110, 170 or 230 ms late for seeds 1, 2 and 3, so old
        // answers can arrive after newer pushes and switches.
        server().faults().add(
            {.route = "/api/v2/conversations", .times = 30, .delayMs = int(50 + 60 * seed)});
        int at = 0;
        for (int step = 0; step < 60; ++step) {
            const int which = int(random() % 2);
            // Three of the six values fall to the default, so about half the steps are messages
            // from the other people, in the open conversation or in the other one.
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
                server().run([&](platform::World& world) {
                    world.conversations.say(people[which], chats[which], QStringLiteral("%1").arg(step));
                });
            }
            // Pauses of 0, 20, 40 or 60 ms. With none at all, several actions fall into the same
            // moment.
            user().wait(0.02 * double(random() % 4));
            // Never under the other one's title, not even for a moment
            for (const MessageDto& message : page().messages())
                ASSERT_EQ(message.ConversationId, chats[page().property("title").toInt()]) << "seed " << seed;
        }
        // Opening the conversation once more, now without delays, gives the page a last chance to
        // settle before it is compared.
        server().faults().clear();
        page().OpenConversation(chats[at], QString::number(at), {}, people[at]);
        const auto ids = [](const QList<MessageDto>& messages) {
            // A multiset, because a plain set would swallow a doubled id. The order doesn't count
            // in this comparison.
            std::multiset<qint64> all;
            for (const MessageDto& message : messages)
                all.insert(message.Id);
            return all;
        };
        chat = chats[at];
        // Asks as the person on the other side, who belongs to this conversation, and `chat` has
        // just been set so that path() names it. The app's own view is thus held against an
        // independent reading.
        Client& peer = at ? other : phone;
        const auto kept = [&] {
            return ids(peer.get(path("?before=0&size=150")).as<MessageListResponse>().Messages);
        };
        EXPECT_TRUE(user().waitFor([&] { return ids(page().messages()) == kept(); })) << "seed " << seed;
    }
}

} // namespace
