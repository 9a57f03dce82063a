#include "Domain/Attribution/VelkTracker.h"
#include "Host/Files/AppFolders.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QElapsedTimer>
#include <QFile>

namespace {
class StalledProvider final : public IAttributionProvider, public ITrackingProvider {
public:
    QString Name() const override { return "stalled"; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override { co_return; }
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent, host::CancellationToken) override {
        isCalled = true;
        co_await host::Completion<>();
        co_return ProviderDispatchResult::Accepted();
    }
    bool isCalled = false;
};
} // namespace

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
    const auto stalled = std::make_shared<StalledProvider>();
    const auto config = AttributionConfig::CreateRuntimeDefault();
    config->providers = {{.providerName = "stalled"}};
    host::detach([](auto settings, auto provider) -> QCoro::Task<> {
        co_await VelkTracker::ShutdownAsync();
        const VelkAttributionManager::Providers providers{provider};
        co_await VelkTracker::InitializeAsync(settings, providers, VelkAttributionConsentGate::AllGranted());
        co_await VelkTracker::TrackEvent("last words", TrackingMap());
    }(config, stalled));
    ASSERT_TRUE(user().waitFor([&] { return stalled->isCalled; }, 10));
    QElapsedTimer ending;
    ending.start();
    host::FrameLoop::instance()->dispatchQuit();
    stop();
    EXPECT_LT(ending.elapsed(), 2000);
    QFile outbox(host::persistentFolder() + "/velk-attribution-outbox.json");
    ASSERT_TRUE(outbox.open(QFile::ReadOnly));
    EXPECT_TRUE(outbox.readAll().contains(R"("lastErrorType":"Shutdown")"));
}
