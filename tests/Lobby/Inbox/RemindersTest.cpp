/*
 * Checks reminders at three levels: the bare calculation of the next time, the service's
 * comparison of a new schedule with the one it stored, and a month of DesktopNotifications with
 * restarts. The fixture swaps in a recording device and empties the preferences, where the service
 * keeps its state between calls. As that state outlives each NotificationSyncService, the tests
 * create a new one for every ApplySchedule() and still expect unchanged items to be left alone.
 * Time moves only when a test steps the loop.
 */
#include "Core/Device/AppDevice.h"
#include "Domain/LocalNotification/NotificationSchedule.h"
#include "Domain/LocalNotification/NotificationSyncService.h"
#include "Host/Device/DesktopNotifications.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Log/Log.h"
#include "Host/Preferences/Preferences.h"
#include "QtPrinters.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QRegularExpression>
#include <QTemporaryDir>

namespace {

using namespace notifications;
using testing::ElementsAre;
using testing::IsEmpty;

DateTime utc(const char* text) { return *DateTime::fromText(text); }

TEST(ReminderRules, TheNextTimeIsTheFirstOneThatIsStillToCome) {
    struct Case {
        const char *day, *time, *now, *start, *end, *next; // without a day: daily
    };
    // The next time must lie strictly after now: at 14:30:00 sharp, 14:30 means tomorrow. The end
    // is exclusive, so 22:00 with an end of 22:00 gives none, written here as an empty text. Whole
    // days in the time are dropped: "7" is seven days and leaves 00:00, the coming midnight. A
    // start with an offset is converted first: midnight at +03:30 on the 20th is 20:30 UTC on the
    // 19th, and the Sunday after it is the 22nd.
    const Case cases[] = {
        {"", "14:30", "2026-03-02T14:29:59Z", "", "", "2026-03-02T14:30:00Z"},
        {"", "14:30", "2026-03-02T14:30:00Z", "", "", "2026-03-03T14:30:00Z"},
        {"", "08:00", "2026-03-02T12:00:00Z", "2026-03-05T20:00:00Z", "", "2026-03-06T08:00:00Z"},
        {"", "22:00", "2026-03-02T12:00:00Z", "2026-03-05T20:00:00Z", "", "2026-03-05T22:00:00Z"},
        {"", "22:00", "2026-03-02T12:00:00Z", "", "2026-03-02T22:00:00Z", ""},
        {"", "1.02:30:00", "2026-03-02T12:00:00Z", "", "", "2026-03-03T02:30:00Z"},
        {"", "7", "2026-03-02T12:00:00Z", "", "", "2026-03-03T00:00:00Z"},
        {" Monday", "09:00", "2026-03-02T08:00:00Z", "", "", "2026-03-02T09:00:00Z"}, // a Monday
        {"monday", "09:00", "2026-03-02T09:00:00Z", "", "", "2026-03-09T09:00:00Z"},
        {"sunday", "09:00:00", "2026-03-02T09:00:00Z", "2026-03-08T09:00:01Z", "", "2026-03-15T09:00:00Z"},
        {"sunday", "09:00", "2026-03-02T09:00:00Z", "2026-03-20T00:00:00+03:30", "", "2026-03-22T09:00:00Z"},
        {"sunday", "09:00", "2026-03-02T09:00:00Z", "nonsense", "2026-03-08T09:00:00", ""},
    };
    for (const Case& c : cases) {
        const NotificationScheduleItem item{.startUtc = c.start, .endUtc = c.end};
        const TimeSpan time = *TryParseTimeSpanFlexible(c.time);
        const auto next =
            *c.day ? CalculateNextWeeklyOccurrenceUtc(*TryParseDayOfWeek(c.day), time, item, utc(c.now))
                   : CalculateNextDailyOccurrenceUtc(time, item, utc(c.now));
        EXPECT_EQ(next ? next->toText() : "", c.next) << c.day << ' ' << c.time << " from " << c.now;
    }
    // A lone number is the only one of these that parses. Hours stop at 23, minutes at 59, and
    // nothing may follow the time.
    for (const char* text : {"", "14", "24:00", "12:60", "noon", "14:30 Uhr"})
        EXPECT_EQ(TryParseTimeSpanFlexible(text).has_value(), QString(text) == "14") << text;
    for (const char* text : {"mon", "1", "", "Funday"})
        EXPECT_FALSE(TryParseDayOfWeek(text)) << text;
    EXPECT_EQ(TryParseUtc("2026-03-02T12:00:00+03:30"), utc("2026-03-02T08:30:00Z"));
    EXPECT_EQ(TryParseUtc("2026-03-02 12:00"), utc("2026-03-02T12:00:00Z"));
}

//! The service on a device of its own, whose clock is moved by hand.
class Reminders : public testing::Test {
protected:
    using Item = NotificationScheduleItem;

    Reminders() {
        host::Preferences::instance().removeAll();
        // The real device is kept for the destructor, since appDevice() is shared by the whole
        // process.
        kept = std::exchange(appDevice(), recording.device());
        log = host::onLog([this](const host::LogEntry& entry) { lines.append(entry.text); });
    }
    ~Reminders() override { appDevice() = kept; }

    static Item daily(const char* key, const char* time) {
        return {.key = key, .title = key, .enabled = true, .scheduleType = "Daily", .fireTimeOfDayUtc = time};
    }
    static Item weekly(const char* key, const char* time, const List<QString>& days) {
        return {.key = key,
                .enabled = true,
                .scheduleType = "weekly",
                .fireTimeOfDayUtc = time,
                .daysOfWeekUtc = days};
    }
    DateTime now() const { return DateTime(loop.clock().utcTicks(), DateTime::Kind::Utc); }
    // Cuts the time down to a whole second by integer division of its ticks. Negative days give a
    // time that has passed: -0.01 is 864 seconds ago.
    Item once(const char* key, double days) const {
        const DateTime when(now().addDays(days).ticks() / TimeSpan::TicksPerSecond * TimeSpan::TicksPerSecond,
                            DateTime::Kind::Utc);
        return {.key = key,
                .enabled = true,
                .scheduleType = "once",
                .fireAtUtc = QString::fromStdString(when.toText())};
    }

    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    host::RecordingDevice recording;
    host::Device kept;
    QStringList lines;
    host::LogSubscription log;
};

TEST_F(Reminders, TheirChannelCatchesTheEyeButLetsPeopleSleep) {
    NotificationSyncService().ApplySchedule({daily("calendar", "15:30")});
    ASSERT_FALSE(recording.notifications->channels.empty());
    const host::NotificationChannel& channel = recording.notifications->channels.back();
    EXPECT_EQ(channel.id, "reminders");
    EXPECT_EQ(channel.importance, host::NotificationChannel::Importance::High);
    EXPECT_EQ(channel.onLockScreen, host::NotificationChannel::LockScreen::Public);
    EXPECT_TRUE(channel.showsBadge && channel.hasLights && channel.vibrates);
    EXPECT_FALSE(channel.bypassesDoNotDisturb);
}

TEST_F(Reminders, OnlyWhatChangedIsScheduledAnew) {
    auto& device = *recording.notifications;
    const Item calendar = daily("calendar", "15:30"),
               cup = weekly("cup", "08:30", {"monday", "Funday", "friday"});
    NotificationSyncService().ApplySchedule({calendar, cup, once("past", -0.01), once("gift", 2)});
    // The calendar takes one, the cup two, as "Funday" is dropped, and the gift one; what is past
    // takes none.
    EXPECT_EQ(device.scheduled.size(), 4u) << "one for each valid day";
    const int lastId = device.lastId;

    NotificationSyncService().ApplySchedule({calendar, cup, once("past", -0.01), once("gift", 2)});
    // Ids are handed out in rising order, so an unmoved lastId proves that nothing was scheduled,
    // not even in exchange for an equal one.
    EXPECT_EQ(device.lastId, lastId);
    EXPECT_THAT(device.cancelled, IsEmpty());

    Item changed = calendar;
    changed.scheduleType = "daily"; // even a letter's case counts
    Item disabled = cup;
    disabled.enabled = false;
    NotificationSyncService().ApplySchedule({daily("calendar", "01:00"), changed, disabled});
    // The calendar's old one, both days of the disabled cup, and the gift, which is absent from
    // the new schedule.
    EXPECT_THAT(device.cancelled, testing::SizeIs(4));
    ASSERT_EQ(device.scheduled.size(), 1u) << "of two with one key the last counts";
    EXPECT_EQ(device.scheduled.begin()->second.fireTime.toUTC().time(), QTime(15, 30));

    NotificationSyncService().ApplySchedule({});
    EXPECT_TRUE(device.scheduled.empty());
}

TEST_F(Reminders, ABrokenOneCostsNoneOfTheOthers) {
    auto& device = *recording.notifications;
    for (int i = 0; i < 2; ++i)
        NotificationSyncService().ApplySchedule(
            {daily("a", "10:00"), daily("broken", "-10:00"), daily("b", "11:00")});
    EXPECT_EQ(device.scheduled.size(), 2u);
    // The second round must find a and b unchanged under ids 1 and 2, and the broken one must use
    // up no id in either round.
    EXPECT_EQ(device.lastId, 2);
    const QString stored =
        host::Preferences::instance().getText(NotificationSyncService::LocalStateStorageKey);
    // The exact text matters because later schedules are compared with it: another order or
    // spelling of the signature's fields would make every stored reminder look changed. Empty
    // fields keep their bars.
    EXPECT_TRUE(stored.startsWith(
        R"({"items":[{"key":"a","notificationIds":[1],"signature":"a|a|||True|Daily||10:00|||"},)"))
        << qPrintable(stored);
}

//! A month in which the app is closed on every third day. Each time must be told of exactly once.
TEST_F(Reminders, EachComesAtEachOfItsTimesForAMonthOfRestarts) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("notifications.json");
    const auto clock = [this] { return now().toQDateTime().toLocalTime(); };
    // A new object on the same file is what a restart of the app amounts to.
    const auto start = [&] {
        appDevice().notifications = std::make_shared<host::DesktopNotifications>(path, clock);
    };
    const QList<Item> schedule = {daily("calendar", "15:30"), weekly("cup", "08:30", {"saturday", "tuesday"}),
                                  once("gift", 12.5)};
    const DateTime begin = now();
    // Counts the times after begin up to and including 30 days later. Such a span can touch 31
    // dates, hence day 30: from 10:00 on, 15:30 counts on day 0 but not on day 30; from 18:00 on
    // it is the other way round. Either way it is 30.
    const auto timesOf = [&](const std::function<bool(QDate)>& isDay, QTime time) {
        int times = 0;
        for (int day = 0; day <= 30; ++day) {
            const QDateTime at(begin.date().addDays(day), time, Qt::UTC);
            if (isDay(at.date()) && at > begin.toQDateTime() && at <= begin.addDays(30).toQDateTime())
                ++times;
        }
        return times;
    };
    const int expected =
        timesOf([](QDate) { return true; }, {15, 30}) +
        timesOf([](QDate day) { return day.dayOfWeek() == 6 || day.dayOfWeek() == 2; }, {8, 30}) + 1;

    for (int day = 0; day < 30; ++day) {
        const bool isClosed = day % 3 == 2;
        // Days go in threes: started, left running, closed. On a closed day the recording device
        // stands in and no schedule is applied, so it must still be empty at the end.
        if (isClosed) appDevice().notifications = recording.notifications;
        if (day % 3 == 0) start();
        if (!isClosed) NotificationSyncService().ApplySchedule(schedule);
        for (int hour = 0; hour < 24; ++hour)
            loop.step(3600);
    }
    start(); // what the last day brought

    int told = 0, missed = 0;
    static const QRegularExpression due("^Local notification \\d+ is due at");
    static const QRegularExpression late("^Local notification \\d+ was missed .* due (\\d+) times");
    for (const QString& line : lines) {
        told += int(due.match(line).hasMatch());
        // A line that does not match captures an empty text, which counts as 0.
        missed += late.match(line).captured(1).toInt();
    }
    EXPECT_EQ(told + missed, expected);
    // Ten of the 30 days are closed, and each of them holds one 15:30, so at least ten times are
    // missed.
    EXPECT_GT(missed, 8);
    // One for the calendar, two for the cup's days and one for the gift, although the schedule is
    // applied on 20 days.
    EXPECT_EQ(lines.filter("noted for").size(), 4) << "an unchanged schedule is scheduled once";
    EXPECT_TRUE(recording.notifications->scheduled.empty());
}

} // namespace
