/*
 * Runs the account report and the social clients end to end over HTTP against a platform that the
 * test itself starts. The fixture begins signed out, so showing the account has to log in first.
 * The platform must exist before useServer(), which takes its address, and must outlive the calls
 * made to it.
 */
#include "Core/Records/GuidText.h"
#include "DevTools/ApiHarness/AccountReport.h"
#include "Host/Preferences/Preferences.h"
#include "Network/Api/ApiFixture.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "platform/Platform.h"
#include "platform/World.h"

class LocalPlatformTest : public ApiTest {
protected:
    // The base constructor has just set a token; dropping it makes the first show() log in.
    LocalPlatformTest() { app.userData()->token.reset(); }

    QStringList report;
    // Declared after the list that its callback fills, so the list is there for as long as the
    // report can write to it.
    AccountReport account{app, [this](const QString& line) { report << line; }};
};

TEST_F(LocalPlatformTest, LogsInAndRenewsItsToken) {
    // A life of one minute lets the step of 61 seconds below outlast the access token.
    platform::Platform platform({.accessTokenLife = std::chrono::minutes(1)});
    useServer(platform.address());
    ASSERT_TRUE(wait(account.show())) << report.join('\n').toStdString();
    EXPECT_EQ(report.filter("User ").size(), 1);
    EXPECT_GE(report.filter("Wallet: unit 1").size(), 1);
    EXPECT_GE(report.filter("Shop ").size(), 1);

    // The platform's own clock is moved, so the token expires without any real waiting.
    platform.run([](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(61)); });
    // Needed so that first() gives the first line of the second run.
    report.clear();
    EXPECT_TRUE(wait(account.show()));
    EXPECT_EQ(report.first(), "Token renewed");
}

TEST_F(LocalPlatformTest, NamesWhatIsWrong) {
    // Nothing is expected to listen on this local port, so the connection is refused and no HTTP
    // status exists, hence the 0.
    useServer("http://127.0.0.1:1");
    EXPECT_FALSE(wait(account.show()));
    EXPECT_EQ(report, QStringList("Login failed: Network, HTTP 0, Connection refused"));
}

TEST_F(LocalPlatformTest, TwoAccountsSeeEachOthersRequestsAndMessages) {
    platform::Platform platform;
    useServer(platform.address());
    // The device id lies in preferences that both apps share, so it must be written right before
    // each login; otherwise both would log in as the same device.
    const auto logIn = [&](const ApiContext& device, const QString& id) {
        host::Preferences::instance().setText(DeviceIdentity::PrefsKey, id);
        return wait(AccountReport(device, [](const QString&) {}).show());
    };
    // Shares the server configuration and files with the first app, but signs in as its own user.
    const ApiContext otherApp = ApiContext::standalone(config, files);
    ASSERT_TRUE(logIn(app, newGuidText()));
    ASSERT_TRUE(logIn(otherApp, newGuidText()));
    const int me = app.tokenUserId(), other = otherApp.tokenUserId();
    ASSERT_NE(me, other);

    ASSERT_TRUE(wait(FriendApi(app).SendRequestAsync(other)).IsSuccess());
    const auto requests = wait(FriendApi(otherApp).GetIncomingRequestsAsync()).Value();
    // Stops the test here, as the lines below read the first item.
    ASSERT_TRUE(requests && requests->items.size() == 1);
    EXPECT_EQ(requests->items[0].user->userId, me);
    EXPECT_TRUE(wait(FriendApi(otherApp).AcceptRequestAsync(requests->items[0].requestId)).IsSuccess());
    // Read from the sender's side, to show that accepting reached both accounts.
    EXPECT_EQ(wait(FriendApi(app).GetFriendsAsync()).Value()->items.size(), 1);

    const auto chat = wait(SocialFeaturesApi(app).CreateInstantConversation({}, {}, other));
    ASSERT_TRUE(chat);
    ASSERT_TRUE(wait(SocialFeaturesApi(app).SendMessage(
        chat->Id, {.body = "سلام", .typeId = Velk::Model::Social::MessageTypes::Text})));
    const auto chats = wait(SocialFeaturesApi(otherApp).GetConversations());
    // The second account sees the chat without having opened it. The Persian text then checks that
    // non-ASCII characters survive the way there and back.
    ASSERT_EQ(chats.size(), 1);
    const auto messages = wait(SocialFeaturesApi(otherApp).GetMessages(chats[0].Id, 0, 20));
    ASSERT_TRUE(messages && messages->Messages.size() == 1);
    EXPECT_EQ(messages->Messages[0].Body, "سلام");
    EXPECT_EQ(messages->Messages[0].SenderId, me);
}
