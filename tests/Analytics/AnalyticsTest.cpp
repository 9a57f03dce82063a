#include "Analytics/AnalyticsControll.h"
#include "Analytics/AnalyticsManager.h"
#include "Analytics/EventOutbox.h"
#include "Analytics/GameAnalyticsSdk.h"
#include "Analytics/MetaBaseService.h"
#include "Analytics/NestedAnalyticsRecords.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "DevTools/ApiHarness/AccountReport.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Files/AppFolders.h"
#include "Host/HostFixture.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "UI/Panels/UiManager.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>

#include <thread>

namespace {

QStringList namesOf(const QList<EventFlatDto>& events) {
    QStringList names;
    for (const EventFlatDto& event : events)
        names << event.EventString;
    return names;
}

EventFlatDto named(const QString& name) {
    EventFlatDto event;
    event.EventUuid = event.EventString = name;
    return event;
}

class AnalyticsTest : public HostTest {
protected:
    AnalyticsTest() {
        device.info->network = host::Reachability::None;
        appDevice() = device.device();
        GameAnalyticsSdk::use(sdk);
    }

    //! A run of the app: its root, and analytics with own uploads.
    host::SceneObject* startApp(const QString& server) {
        auto* object = make(root);
        object->setActive(false);
        object->add<VelkManager>()->setUiManagerComponent(make(root)->add<UiManager>());
        auto* analytics = object->add<AnalyticsManager>();
        analytics->enableMetabase = true;
        object->setActive(true);
        ServerEnvironmentConfig environment;
        environment.WebApi.Address = environment.Asset.Address = server;
        environment.Analytics = ServerEndpoint{.Address = server};
        VelkManager::Instance()->networkConfig->Environments = {environment};
        loop.step(0.02);
        return object;
    }
    //! Lets real answers arrive while frames go on.
    bool waitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 5000 && !condition(); ++i) {
            QCoreApplication::processEvents();
            loop.step(0.002);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    host::RecordingDevice device;
    std::shared_ptr<RecordingGameAnalytics> sdk = std::make_shared<RecordingGameAnalytics>();
};

} // namespace

TEST_F(AnalyticsTest, EventsOfAnOfflineRunArriveOnceAndInOrderLater) {
    platform::Platform server;
    host::SceneObject* firstRun = startApp("http://127.0.0.1:1");
    QStringList expected;
    for (int i = 0; i < 250; ++i) {
        expected << QString("event %1").arg(i);
        AnalyticsManager::LogEvent(expected.last());
        if (i == 100) loop.stepFor(11, 0.1);
    }
    EXPECT_EQ(sdk->events, expected);
    loop.dispatchQuit();
    expected << "OnApplicationQuit";
    firstRun->remove();
    loop.step(0.02);

    startApp(server.address());
    AccountReport account{ApiContext(VelkManager::Instance()), [](const QString&) {}};
    auto login = account.show();
    ASSERT_TRUE(waitFor([&] { return login.isReady(); }));
    device.info->network = host::Reachability::Wifi;
    auto* service = scenes.find<MetaBaseService>();
    ASSERT_EQ(service->storedEvents(), 251);
    for (const int left : {151, 51, 0}) {
        loop.stepFor(10, 0.1);
        EXPECT_TRUE(waitFor([&] { return service->storedEvents() == left; })) << service->storedEvents();
    }
    QStringList arrived;
    server.run([&](platform::World& world) {
        for (const auto& event : world.events.latest())
            arrived << event.EventString;
    });
    EXPECT_EQ(arrived, expected);
    EXPECT_TRUE(waitFor([] { return !QFile::exists(host::persistentFolder() + "/analytics_events.json"); }));
}

TEST_F(AnalyticsTest, TheLogHoldsEachEventOnceWhileNobodyAnswers) {
    QString log;
    const host::LogSubscription listening =
        host::onLog([&](const host::LogEntry& entry) { log += entry.text + '\n'; });
    startApp("http://127.0.0.1:1");
    device.info->network = host::Reachability::Wifi;
    for (int attempts = 1; attempts <= 3; ++attempts) {
        AnalyticsManager::LogEvent(QString("event %1").arg(attempts));
        loop.stepFor(10, 0.1);
        ASSERT_TRUE(waitFor([&] { return log.count("Send failed") == attempts; }));
    }
    for (int event = 1; event <= 3; ++event)
        EXPECT_EQ(log.count(QString("\"event %1\"").arg(event)), 1) << event;
}

TEST_F(AnalyticsTest, IntervalSendersRepeatAndReplaceEachOther) {
    auto* object = make(root);
    object->add<AnalyticsManager>();
    sdk->events.clear();
    AnalyticsManager::StartIntervalSender("X", 3, 2);
    loop.stepFor(3, 0.1);
    AnalyticsManager::StartIntervalSender("X", 3, 2);
    AnalyticsManager::StartIntervalSender("none", 0, 2);
    AnalyticsManager::StartIntervalSender("stopped", 3, 2);
    loop.stepFor(1, 0.1);
    AnalyticsManager::StopIntervalSender("stopped");
    loop.stepFor(10, 0.1);
    EXPECT_EQ(sdk->events, QStringList({"XTime1", "XTime1", "XTime2", "XTime3"}));
}

TEST_F(AnalyticsTest, TheFormsThatTheAppDoesNotSend) {
    AnalyticsControll().DesignEvent("score", 1.5f);
    AnalyticsControll::ProgressionEvent(ProgressionStatus::Start, "Hokm");
    AnalyticsControll::ProgressionEvent(ProgressionStatus::Fail, "Hokm", "Match", "Round1");
    EXPECT_TRUE(sdk->IsInitialized());
    EXPECT_EQ(sdk->lastFields["value"], 1.5f);
    EXPECT_EQ(sdk->progressions, QStringList({"Start:Hokm", "Fail:Hokm:Match:Round1"}));

    const QString nested =
        R"({"StaticContext":{"DeviceContext":{"Device":{"Model":"m"}},"EventSource":{"EventSource":"client"}},)"
        R"("DynamicPayload":{"Events":[{"Timestamp":{"ClientTsMs":1700000000000,"TimezoneOffsetMin":210}}]}})";
    EXPECT_EQ(Serializer::Serialize(Serializer::Deserialize<AnalyticsRequestDto>(nested)), nested);
}

TEST(EventOutbox, KeepsTheNewestAndSetsDamagedFilesAside) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("events.json");
    {
        EventOutbox outbox(path, 3);
        for (const char* name : {"a", "b", "c", "d"})
            outbox.add(named(name));
        EXPECT_EQ(namesOf(outbox.oldest(2)), QStringList({"b", "c"}));
        outbox.remove({named("c"), named("unknown")});
        outbox.saveNow();
    }
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    const QByteArray text = file.readAll();
    EXPECT_TRUE(text.startsWith(R"([{"SchemaVersion":1,"EventUuid":"b","EventCategory":"",)"))
        << text.toStdString();
    EXPECT_TRUE(text.contains(R"("ServerTs":null)"));
    EXPECT_EQ(namesOf(EventOutbox(path, 3).oldest(9)), QStringList({"b", "d"}));

    file.write("garbage");
    file.close();
    EventOutbox outbox(path, 3);
    EXPECT_EQ(outbox.count(), 0);
    outbox.add(named("e"));
    outbox.saveNow();
    EXPECT_EQ(QDir(folder.path()).entryList({"*.damaged"}, QDir::Files).size(), 1);
    EXPECT_EQ(namesOf(EventOutbox(path, 3).oldest(9)), QStringList("e"));
}
