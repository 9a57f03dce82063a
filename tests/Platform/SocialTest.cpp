#include "Platform/Shared/Client.h"

#include "Core/Records/Api/Conversations.h"
#include "Core/Records/Model/Friend.h"
#include "Core/Records/Model/Social.h"
#include "platform/World.h"

#include <QEventLoop>
#include <QTimer>
#include <QWebSocket>

using platform::Platform;
using namespace Velk::Model::Friend;
using namespace Velk::Model::Social;

class SocialTest : public PlatformTest {
protected:
    SocialTest() {
        sara = saraPhone.logIn("sara");
        reza = rezaPhone.logIn("reza");
    }
    void befriend() {
        saraPhone.post("/api/v2/friends/requests", body("targetUserId", reza));
        rezaPhone.post("/api/v2/friends/requests", body("targetUserId", sara));
    }
    qint64 openChat() {
        return saraPhone.post("/api/v2/conversations/instant", body("targetUserId", reza))
            .as<ConversationDto>()
            .Id;
    }
    static QByteArray body(const QByteArray& key, int value) {
        return "{\"" + key + "\":" + QByteArray::number(value) + '}';
    }

    Platform platform{settings};
    Client saraPhone{platform}, rezaPhone{platform};
    int sara, reza;
};

TEST_F(SocialTest, ARequestReachesTheOtherAndBecomesAFriendship) {
    const auto sent =
        saraPhone.post("/api/v2/friends/requests", body("targetUserId", reza)).as<SendFriendRequestResult>();
    const auto incoming =
        rezaPhone.get("/api/v2/friends/requests/incoming?size=30").as<FriendRequestListPage>();
    ASSERT_EQ(incoming.items.size(), 1);
    EXPECT_EQ(incoming.items[0].requestId, sent.requestId);
    EXPECT_EQ(incoming.items[0].user->userId, sara);

    const QString request = QStringLiteral("/api/v2/friends/requests/%1").arg(*sent.requestId);
    // Only who was asked may answer
    EXPECT_EQ(saraPhone.put(request, R"({"action":"accept"})").code(), FriendErrorCodes::RequestNotFound);
    EXPECT_EQ(rezaPhone.put(request, R"({"action":"maybe"})").code(), FriendErrorCodes::InvalidBodyOrAction);
    EXPECT_EQ(rezaPhone.put(request, R"({"action":"accept"})")
                  .as<RespondFriendRequestResult>()
                  .friend_->user->userId,
              sara);
    for (const Client* phone : {&saraPhone, &rezaPhone})
        EXPECT_EQ(phone->get("/api/v2/friends/summary").as<FriendSummaryDto>().friendCount, 1);
}

TEST_F(SocialTest, FriendRequestsAreRefusedWithTheReason) {
    const auto ask = [&](int target) {
        return saraPhone.post("/api/v2/friends/requests", body("targetUserId", target)).code();
    };
    EXPECT_EQ(ask(sara), FriendErrorCodes::CannotTargetSelf);
    EXPECT_EQ(ask(5), FriendErrorCodes::TargetNotFound);
    const auto sent =
        saraPhone.post("/api/v2/friends/requests", body("targetUserId", reza)).as<SendFriendRequestResult>();
    EXPECT_EQ(ask(reza), FriendErrorCodes::PendingOrRejectCooldown);
    rezaPhone.put(QStringLiteral("/api/v2/friends/requests/%1").arg(*sent.requestId),
                  R"({"action":"reject"})");
    EXPECT_EQ(ask(reza), FriendErrorCodes::PendingOrRejectCooldown);
    platform.run([](auto& world) { world.server.clock.advance(TimeSpan(2 * TimeSpan::TicksPerDay)); });
    saraPhone.logIn("sara");
    rezaPhone.logIn("reza");
    befriend();
    EXPECT_EQ(ask(reza), FriendErrorCodes::AlreadyFriends);

    EXPECT_EQ(saraPhone.post("/api/v2/friends/blocks", body("targetUserId", reza)).status, 204);
    EXPECT_EQ(ask(reza), FriendErrorCodes::YouBlockedThem);
    EXPECT_EQ(rezaPhone.get("/api/v2/friends/summary").as<FriendSummaryDto>().friendCount, 0);
    // Who is blocked doesn't learn of it
    EXPECT_EQ(rezaPhone.post("/api/v2/friends/requests", body("targetUserId", sara)).code(),
              FriendErrorCodes::TargetNotFound);
}

TEST_F(SocialTest, PagesOfFriendsFollowTheCursorWithFavouritesFirst) {
    platform.run([&](auto& world) {
        for (int i = 0; i < 5; ++i) {
            world.friends.ask(platform::Accounts::FirstPlayer + i, sara);
            world.friends.accept(platform::Accounts::FirstPlayer + i, sara);
        }
    });
    saraPhone.put("/api/v2/friends/1001/favorite", R"({"value":true})");
    QList<int> seen;
    QString next = "/api/v2/friends?size=2&favoritesOnly=false";
    for (bool hasMore = true; hasMore;) {
        const auto page = saraPhone.get(next).as<FriendListPage>();
        for (const FriendDto& row : page.items)
            seen.append(row.user->userId);
        hasMore = page.hasMore;
        next =
            QStringLiteral("/api/v2/friends?size=2&favoritesOnly=false&before=%1").arg(page.items.last().id);
    }
    EXPECT_EQ(seen, (QList{1001, 1005, 1004, 1003, 1002}));
}

TEST_F(SocialTest, PeopleAreFoundHoweverTheirNamesAreTyped) {
    struct {
        const char* name;
        const char* search;
        bool isFound = true;
    } const pairs[] = {
        {"سارا کریمی", "كريمي"},
        {"سارا كريمي", "کریمی"},
        {"موسى", "موسی"},
        {"علی\u200cرضا", "علیرضا"},
        {"علی\u200cرضا", "علی رضا"},
        {"علیرضا", "علی\u200cرضا"},
        {"مُحَمَّد", "محمد"},
        {"محمد", "محمـــد"},
        {"رضا ۱۳۷۰", "رضا1370"},
        {"رضا 1370", "١٣٧٠"},
        {"Reza", "rEZA"},
        {"", "@The.Falcon"},
        {"کریمی", "کرمانی", false},
        {"رضا", "@\u200c\u0640", false},
    };
    befriend();
    for (const auto& [name, search, isFound] : pairs) {
        SCOPED_TRACE(std::string(name) + " by " + search);
        platform.run([&, name = name](auto& world) {
            world.accounts.get(reza).user.Name = QString::fromUtf8(name);
            world.accounts.get(reza).user.Username = "the.falcon";
        });
        const QString text = QString::fromLatin1(QUrl::toPercentEncoding(QString::fromUtf8(search)));
        const auto found =
            saraPhone.get("/api/v2/friends/search?size=100&query=" + text).as<UserSearchListPage>();
        EXPECT_EQ(std::ranges::any_of(found.items, [&](const auto& row) { return row.user->userId == reza; }),
                  isFound);
        const auto friends = saraPhone.get("/api/v2/friends?search=" + text).as<FriendListPage>();
        EXPECT_EQ(friends.items.size(), int(isFound));
    }
}

TEST_F(SocialTest, MessagesReachTheOtherOnly) {
    const QString chat = QStringLiteral("/api/v2/conversations/%1").arg(openChat());
    const auto sent = saraPhone.post(chat + "/messages", R"({"typeId":1,"body":"سلام"})").as<MessageDto>();
    const auto list = rezaPhone.get("/api/v2/conversations").as<QList<ConversationDto>>();
    ASSERT_EQ(list.size(), 1);
    EXPECT_EQ(list[0].UnreadCount, 1);
    EXPECT_EQ(list[0].LastMessagePreview, "سلام");
    EXPECT_EQ(
        rezaPhone.get(chat + "/messages?before=0&size=30").as<MessageListResponse>().Messages[0].SenderId,
        sara);
    rezaPhone.post(chat + "/read");
    EXPECT_EQ(rezaPhone.get("/api/v2/conversations").as<QList<ConversationDto>>()[0].UnreadCount, 0);

    const QString message = chat + QStringLiteral("/messages/%1").arg(sent.Id);
    EXPECT_EQ(rezaPhone.put(message, R"({"newBody":"نه"})").status, 403);
    EXPECT_EQ(rezaPhone.remove(message).status, 403);
    Client stranger(platform);
    stranger.logIn("stranger");
    EXPECT_EQ(stranger.get(chat + "/messages?before=0&size=30").code(), 2005);
    EXPECT_EQ(stranger.post(chat + "/messages", R"({"typeId":1,"body":"من؟"})").code(), 2005);

    // A sticker of a pack that has to be bought, and one for games
    EXPECT_EQ(saraPhone.post(chat + "/messages", R"({"typeId":10,"stickerId":201})").code(), 2506);
    EXPECT_EQ(saraPhone.post(chat + "/messages", R"({"typeId":10,"stickerId":302})").code(), 2509);
    EXPECT_EQ(saraPhone.post(chat + "/messages", R"({"typeId":10,"stickerId":101})").status, 200);

    EXPECT_EQ(rezaPhone.remove(chat).as<DeleteConversationResponse>().deletedForEveryone, false);
    EXPECT_EQ(saraPhone.post(chat + "/messages", R"({"typeId":1,"body":"کجایی؟"})").code(), 2022);
    EXPECT_EQ(saraPhone.remove(chat).as<DeleteConversationResponse>().deletedForEveryone, true);
    EXPECT_EQ(saraPhone.get(chat + "/messages?before=0&size=30").code(), 2020);
}

//! A real-time connection that waits for messages.
class Line {
public:
    Line(const Platform& platform, const QByteArray& token) {
        ObjectForSend login(ObjectForSend::TodoEnum::Authenticate);
        login.objectData.append(QString::fromUtf8(token));
        QObject::connect(&m_socket, &QWebSocket::textMessageReceived, &m_loop, [this](const QString& text) {
            received.append(Serializer::Deserialize<ObjectForSend>(text));
            m_loop.quit();
        });
        QObject::connect(&m_socket, &QWebSocket::disconnected, &m_loop, [this] {
            isClosed = true;
            m_loop.quit();
        });
        m_socket.open(QUrl(QStringLiteral("ws://127.0.0.1:%1/Echo?objectForSend=%2")
                               .arg(platform.port())
                               .arg(QString::fromLatin1(QUrl::toPercentEncoding(login.ToJson())))));
    }
    //! Waits until a message of this code has come, or the connection has ended.
    const ObjectForSend* wait(ObjectForSend::TodoEnum code) {
        QTimer::singleShot(5000, &m_loop, [this] { isClosed = true, m_loop.quit(); });
        while (true) {
            for (const ObjectForSend& message : received)
                if (message.code() == code) return &message;
            if (isClosed) return nullptr;
            m_loop.exec();
        }
    }

    QList<ObjectForSend> received;
    bool isClosed = false;

private:
    QEventLoop m_loop;
    QWebSocket m_socket;
};

TEST_F(SocialTest, ConnectedUsersLearnOfMessagesAndBalancesAtOnce) {
    using TodoEnum = ObjectForSend::TodoEnum;
    EXPECT_EQ(Line(platform, "no token").wait(TodoEnum::Authenticate), nullptr);

    Line line(platform, rezaPhone.token);
    ASSERT_TRUE(line.wait(TodoEnum::Authenticate));
    saraPhone.post(QStringLiteral("/api/v2/conversations/%1/messages").arg(openChat()),
                   R"({"typeId":1,"body":"سلام"})");
    const ObjectForSend* push = line.wait(TodoEnum::AddMessage);
    ASSERT_TRUE(push);
    EXPECT_EQ(Serializer::Deserialize<MessageDto>(push->objectData[0]).Body, "سلام");

    rezaPhone.post("/api/v2/daily-calendar/claim");
    push = line.wait(TodoEnum::GetUserGameStatistics);
    ASSERT_TRUE(push);
    EXPECT_EQ(Serializer::Deserialize<QList<UserMainUnit>>(push->objectData[0])[0].Amount, 12600);
}
