#include "DevTools/ApiHarness/AccountReport.h"
#include "Network/Api/ApiFixture.h"
#include "platform/Platform.h"

#include <thread>

class LocalPlatformTest : public ApiTest {
protected:
    LocalPlatformTest() { app.userData()->token.reset(); }

    QStringList report;
    AccountReport account{app, [this](const QString& line) { report << line; }};
};

TEST_F(LocalPlatformTest, LogsInAndRenewsItsToken) {
    platform::Platform platform({.accessTokenLife = std::chrono::seconds(1)});
    useServer(platform.address());
    ASSERT_TRUE(wait(account.show())) << report.join('\n').toStdString();
    EXPECT_EQ(report.filter("User ").size(), 1);
    EXPECT_GE(report.filter("Wallet: unit 1").size(), 1);
    EXPECT_GE(report.filter("Shop ").size(), 1);

    std::this_thread::sleep_for(std::chrono::milliseconds(1100)); // the server's clock
    report.clear();
    EXPECT_TRUE(wait(account.show()));
    EXPECT_EQ(report.first(), "Token renewed");
}

TEST_F(LocalPlatformTest, NamesWhatIsWrong) {
    useServer("http://127.0.0.1:1");
    EXPECT_FALSE(wait(account.show()));
    EXPECT_EQ(report, QStringList("Login failed: Network, HTTP 0, Connection refused"));
}
