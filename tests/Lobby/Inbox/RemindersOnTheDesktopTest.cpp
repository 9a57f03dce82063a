/*
 * Runs desktop reminders against a fake notification service on a private D-Bus session bus, with
 * time moved by hand. SetUp() starts the bus, puts its address into the environment and only then
 * creates the app's DesktopNotifications; a test itself decides when the fake joins through
 * startService(). A schedule goes in through NotificationSyncService, passDay() makes it due, and
 * the outcome is read from the fake's state and the collected log lines. The file
 * notifications.json carries reminders from one startApp() to the next.
 */
#include "Core/Device/AppDevice.h"
#include "Domain/LocalNotification/NotificationSyncService.h"
#include "Host/Device/DesktopNotifications.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Log/Log.h"
#include "Host/Preferences/Preferences.h"
#include "QtPrinters.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QDBusConnection>
#include <QImage>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

namespace {

constexpr char Service[] = "org.freedesktop.Notifications";

class FakeNotifications : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Notifications")

public:
    struct Notice {
        QString title, text, icon;
        QVariantMap hints;
    };
    QMap<uint, Notice> onScreen;
    int count = 0;

public slots:
    QStringList GetCapabilities() { return {"body", "body-markup"}; }
    // QtDBus picks a slot by its argument types, so these must stay as the protocol has them,
    // unused ones included. A replaced id of 0 asks for a new notice: the first gets 40 + 1 = 41,
    // and a later call with 41 overwrites that entry.
    uint Notify(const QString&, uint replaced, const QString& icon, const QString& title, const QString& text,
                const QStringList&, const QVariantMap& hints, int) {
        ++count;
        const uint id = replaced ? replaced : uint(40 + count);
        onScreen[id] = {title, text, icon, hints};
        return id;
    }
    void CloseNotification(uint id) { onScreen.remove(id); }
};

//! On a bus of its own, which can start no service of this machine.
class RemindersOnTheDesktop : public testing::Test {
protected:
    void SetUp() override {
        QFile config(folder.filePath("bus.conf"));
        ASSERT_TRUE(config.open(QIODevice::WriteOnly));
        config.write(
            "<busconfig><type>session</type><listen>unix:tmpdir=" + folder.path().toUtf8() +
            "</listen><policy context='default'><allow send_destination='*'/><allow receive_sender='*'/>"
            "<allow own='*'/></policy></busconfig>");
        config.close();
        // The shell prints the address for SetUp() to read; then cat blocks on its input and keeps
        // the bus alive until the destructor closes that channel.
        bus.start("dbus-run-session", {"--config-file=" + config.fileName(), "--", "sh", "-c",
                                       "echo $DBUS_SESSION_BUS_ADDRESS; cat"});
        ASSERT_TRUE(bus.waitForReadyRead(60'000)) << "dbus-run-session is needed";
        qputenv("DBUS_SESSION_BUS_ADDRESS", bus.readLine().trimmed());
        host::Preferences::instance().removeAll();
        startApp();
    }
    ~RemindersOnTheDesktop() override {
        appDevice() = kept;
        qputenv("DBUS_SESSION_BUS_ADDRESS", usualBus);
        QDBusConnection::disconnectFromBus("desktop");
        bus.closeWriteChannel();
        bus.waitForFinished();
    }

    void startService() {
        auto desktop =
            QDBusConnection::connectToBus(qEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS"), "desktop");
        ASSERT_TRUE(desktop.registerObject("/org/freedesktop/Notifications", &service,
                                           QDBusConnection::ExportAllSlots));
        ASSERT_TRUE(desktop.registerService(Service));
    }
    void startApp() {
        appDevice().notifications =
            std::make_shared<host::DesktopNotifications>(folder.filePath("notifications.json"), [] {
                return host::deviceNow().toQDateTime().toLocalTime();
            });
    }
    //! Each day, half a day from now.
    void schedule() {
        // At 09:10:40 UTC this gives 21:10. Being about twelve hours from either end of a
        // passDay() that follows, the time falls into it exactly once.
        NotificationSyncService().ApplySchedule(
            {{.key = "calendar",
              .title = "جایزه‌ی امروز",
              .body = "<b>سکه</b> & الماس",
              .enabled = true,
              .scheduleType = "daily",
              .fireTimeOfDayUtc = host::deviceNow().addDays(0.5).toQDateTime().toUTC().toString("HH:mm")}});
    }
    void passDay() {
        for (int hour = 0; hour < 24; ++hour)
            loop.step(3600);
    }
    // Waits in real time and runs Qt's events meanwhile, without which the fake, living in this
    // thread, would not be called.
    static bool comes(const std::function<bool()>& condition) { return QTest::qWaitFor(condition, 30'000); }
    // Counts the matching lines since the start of the test, so a second day needs times = 2.
    bool isLogged(const char* text, int times = 1) {
        return comes([&] { return lines.filter(text).size() == times; });
    }

    const QTemporaryDir folder;
    const QByteArray usualBus = qgetenv("DBUS_SESSION_BUS_ADDRESS");
    const host::Device kept = appDevice();
    QProcess bus;
    FakeNotifications service;
    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    QStringList lines;
    // Declared last and thus destroyed first, before the lines that its callback appends to.
    host::LogSubscription log =
        host::onLog([this](const host::LogEntry& entry) { lines.append(entry.text); });
};

TEST_F(RemindersOnTheDesktop, OneThatIsDueIsShownWithItsIconsUntilTheServerTakesItBack) {
    startService();
    schedule();
    passDay();
    ASSERT_TRUE(comes([&] { return service.count == 1; }));
    const FakeNotifications::Notice notice = service.onScreen.first();
    EXPECT_EQ(notice.title, "جایزه‌ی امروز");
    // The fake announces body-markup, so the body must arrive escaped to be shown as it was
    // written.
    EXPECT_EQ(notice.text, "&lt;b&gt;سکه&lt;/b&gt; &amp; الماس");
    EXPECT_EQ(notice.hints["urgency"].toInt(), 1) << "it respects Do Not Disturb";
    const QImage small(QUrl(notice.icon).toLocalFile()),
        large(QUrl(notice.hints["image-path"].toString()).toLocalFile());
    ASSERT_FALSE(small.isNull() || large.isNull());
    EXPECT_LT(small.width(), large.width());
    EXPECT_EQ(large.pixelColor(large.rect().center()).alpha(), 255);

    ASSERT_TRUE(isLogged("has taken it"));
    // The next Notify must name 41 as replaced; with 0 the fake would add 42 and hold two notices.
    passDay();
    ASSERT_TRUE(isLogged("has taken it", 2));
    EXPECT_EQ(service.onScreen.size(), 1) << "in place of yesterday's";
    NotificationSyncService().ApplySchedule({});
    EXPECT_TRUE(comes([&] { return service.onScreen.isEmpty(); }));
}

TEST_F(RemindersOnTheDesktop, WithoutTheServiceOrWhileClosedTheyAreOnlyLogged) {
    schedule();
    passDay();
    EXPECT_TRUE(isLogged("no service of the desktop shows it"));

    startService();
    // Taking the app's object out of the device stands for closing the app; startApp() then learns
    // of the passed time from the file.
    appDevice().notifications = kept.notifications;
    passDay();
    startApp();
    EXPECT_TRUE(isLogged("was missed"));
    passDay();
    ASSERT_TRUE(isLogged("has taken it"));
    // Of the three days only the last one was shown; the two before it are not made up for.
    EXPECT_EQ(service.count, 1);
}

} // namespace

#include "RemindersOnTheDesktopTest.moc"
