#include "DevTools/Friends/FriendApiTester.h"
#include "Host/Log/Log.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Friends/FriendSystemManager.h"
#include "Lobby/Shared/LobbyFixture.h"

namespace {

//! What only developers see of friends: calls whose answers go to the log.
class FriendToolsTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        server().run([own = root().userData->user->Id](platform::World& world) {
            world.friends.ask(platform::Accounts::FirstPlayer, own);
            world.friends.accept(platform::Accounts::FirstPlayer, own);
            world.friends.ask(platform::Accounts::FirstPlayer + 1, own);
        });
        place = new host::SceneObject(root().object());
    }
    bool logged(const QString& text) {
        return user().waitFor([&] { return lines.contains(text); });
    }
    bool call(QCoro::Task<> task, const QString& text) {
        host::detach(std::move(task));
        return logged(text);
    }

    host::SceneObject* place = nullptr;
    QStringList lines;
    host::LogSubscription listening = host::onLog(
        [this](const host::LogEntry& entry) { lines << entry.text.section("</color> ", -1).split('\n'); });
};

TEST_F(FriendToolsTest, TheOlderServiceTellsTheLog) {
    auto* old = place->add<FriendSystemManager>();
    EXPECT_TRUE(call(old->OpenHubAsync(), "[FriendSystem] Blocked Page | Count=0 HasMore=False"));
    EXPECT_TRUE(lines.contains("[FriendSystem] Summary | Friends=1 Incoming=1 Favorites=0"));
    EXPECT_TRUE(lines.contains("[FriendSystem] Friends Page | Count=1 HasMore=False"));
    EXPECT_TRUE(lines.contains("[FriendSystem] Incoming Page | Count=1 HasMore=False"));
    // The lists change only when they are loaded
    EXPECT_TRUE(call(old->AcceptRequestAsync(old->_incomingRequests[0].requestId),
                     "[FriendSystem] Request Accepted |"));
    EXPECT_EQ(old->_incomingRequests.size(), 1);
    // An answer without a body counts as a failure
    EXPECT_TRUE(call(old->BlockAsync(platform::Accounts::FirstPlayer),
                     "[FriendSystem] بلاک کاربر شکست خورد. نتیجه null بود."));
    EXPECT_TRUE(call(old->SearchUsersAsync("ab"), "[FriendSystem] Search query باید حداقل 3 کاراکتر باشد."));
}

TEST_F(FriendToolsTest, TheHarnessPrintsWhatTheServerAnswers) {
    auto* tests = place->add<FriendApiTester>();
    tests->targetUserId = platform::Accounts::FirstPlayer;
    const struct {
        const char *caption, *line;
    } cases[] = {
        {"Test GET Summary", "[Friend] SUMMARY ok: friends=1, incoming=1, favorites=0"},
        {"Test GET Friends", "[Friend] FRIENDS ok: count=1, hasMore=False, pageSize=30"},
        {"Test PUT Favorite true", "[Friend] FAVORITE=true ok: http=204"},
        {"Test POST Submit Report (Profile)", "[Friend] REPORT ok: success=True, wasDuplicate=False"},
    };
    for (const auto& [caption, line] : cases) {
        tests->run(int(tests->captions().indexOf(caption)));
        EXPECT_TRUE(logged(line)) << caption;
    }
    tests->run(int(tests->captions().indexOf("Test PUT Accept Request"))); // there is no request 0
    EXPECT_TRUE(user().waitFor(
        [&] { return lines.filter("[Friend] ACCEPT failed: kind=").filter("errorId=1508").size() == 1; }));
}

} // namespace
