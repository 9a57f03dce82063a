#include "Domain/Attribution/VelkTracker.h"
#include "Host/Files/AppFolders.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Startup/StalledProvider.h"

#include <QFile>

using AttributionInAppTest = LobbyTest;

TEST_F(AttributionInAppTest, IsReadyAfterTheLoginAndLetsTheAppEnd) {
    QStringList lines;
    const auto log = host::onLog([&](const host::LogEntry& entry) {
        if (entry.text.contains("Attribution hub: ")) lines += entry.text;
    });
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    ASSERT_TRUE(user().waitFor([&] { return !lines.isEmpty(); }, 10));
    EXPECT_TRUE(lines[0].contains("state=Ready providers=adtrace=Ready | gameanalytics=Ready"))
        << lines[0].toStdString();

    // The developers' page
    user().key(Qt::Key_F2);
    ASSERT_TRUE(user().waitFor("Attribution"));
    ASSERT_TRUE(user().click("Attribution"));
    ASSERT_TRUE(sees("adtrace: Ready, 0 queued"));
    ASSERT_TRUE(user().click("track"));
    EXPECT_TRUE(user().waitFor([&] { return user().findText("test_event -> adtrace, gameanalytics"); }));
    ASSERT_TRUE(user().click("consent Attribution"));
    EXPECT_TRUE(sees("adtrace: Disabled, 0 queued"));
    ASSERT_TRUE(user().click("route"));
    EXPECT_TRUE(sees("gameanalytics | excluded: adtrace:ConsentNotGranted"));
    shot("attribution");

    // The same with a service that doesn't answer
    const auto stalled = trackToStalledProvider();
    ASSERT_TRUE(user().waitFor([&] { return stalled->isCalled; }, 10));
    host::FrameLoop::instance()->dispatchQuit();
    stop();
    QFile outbox(host::persistentFolder() + "/velk-attribution-outbox.json");
    ASSERT_TRUE(outbox.open(QFile::ReadOnly));
    EXPECT_TRUE(outbox.readAll().contains(R"("lastErrorType":"Shutdown")"));
}
