/*
 * Checks how dates, dates with offsets and time spans are read, written and converted, down to
 * ticks of 100 nanoseconds. The time zone is set to Tehran for the date tests, so local results do
 * not depend on the machine. Most texts are read and written again, which shows that neither
 * direction loses anything.
 */
#include "Core/Records/DateTime.h"

#include <gtest/gtest.h>

namespace {

//! Sets the device's time zone for one test.
class InTehran {
public:
    InTehran() { set("Asia/Tehran"); }
    // A null saved value means TZ was not set, so it is removed again instead of being left as an
    // empty variable. The C library only takes over a change after tzset().
    ~InTehran() { m_before.isNull() ? unset() : set(m_before); }

private:
    static void set(const QByteArray& zone) {
        qputenv("TZ", zone);
        tzset();
    }
    static void unset() {
        qunsetenv("TZ");
        tzset();
    }
    // Initialised before the constructor body runs, so it holds the old zone and not the one being
    // set.
    QByteArray m_before = qgetenv("TZ");
};

} // namespace

TEST(DateTime, TextsKeepEveryTickAndTheKind) {
    const InTehran zone;
    // Written text, and the one expected back where another form was sent
    const std::pair<const char*, const char*> cases[] = {
        {"2024-05-06T07:08:09.1234567Z", nullptr},
        {"2024-05-06T07:08:09.5Z", nullptr},
        {"2024-05-06T07:08:09Z", nullptr},
        {"2024-05-06T07:08:09.0000001", nullptr},
        {"0001-01-01T00:00:00", nullptr},
        {"9999-12-31T23:59:59.9999999Z", nullptr},
        {"2024-05-06T07:08:09+03:30", nullptr},
        {"2022-08-01T12:00:00+04:30", nullptr}, // summer time, which ended that year
        {"2024-05-06T00:00:00+00:00", "2024-05-06T03:30:00+03:30"},
        {"2024-05-06T00:00:00-0100", "2024-05-06T04:30:00+03:30"},
        {"2024-05-06 07:08", "2024-05-06T07:08:00"},
        {"2024-05-06", "2024-05-06T00:00:00"},
        {"2024-05-06T07:08:09.123456789Z", "2024-05-06T07:08:09.1234568Z"},
        {"/Date(1714979289123)/", "2024-05-06T07:08:09.123Z"},
        {"/Date(1714979289123+0330)/", "2024-05-06T10:38:09.123+03:30"},
    };
    // Text with an offset becomes local time: midnight at -0100 is 01:00 UTC, hence 04:30+03:30.
    // Digits beyond the seventh are rounded, so .123456789 gives .1234568. A /Date()/ number
    // counts milliseconds since 1970 in UTC; an added offset makes the result local.
    for (const auto& [text, expected] : cases) {
        const auto value = DateTime::fromText(text);
        ASSERT_TRUE(value) << text;
        EXPECT_EQ(value->toText(), expected ? expected : text);
    }
    // Covers days and months that do not exist, year zero, an hour without minutes, a point
    // without digits, trailing text and an offset out of range.
    for (const char* text : {"", "x", "2024-02-30", "2024-13-01", "0000-01-01", "2024-05-06T25:00:00Z",
                             "2024-05-06T07", "2024-05-06T07:08:09.Z", "2024-05-06T07:08:09Zx",
                             "2024-05-06T07:08:09+", "/Date(x)/", "2024-05-06T07:08:09+99:00"})
        EXPECT_FALSE(DateTime::fromText(text)) << text;
}

TEST(DateTime, ConvertsBetweenClocks) {
    const InTehran zone;
    const DateTime utc(2024, 5, 6, 22, 0, 0, DateTime::Kind::Utc);
    // Half past three hours after 22:00 UTC is 01:30 on the next day.
    EXPECT_EQ(utc.toLocal(), DateTime(2024, 5, 7, 1, 30, 0));
    EXPECT_EQ(utc.toLocal().toUtc(), utc);
    EXPECT_EQ(DateTime(utc.toQDateTime()).toText(), utc.toText());
    EXPECT_LT(DateTime() - TimeSpan(5), utc); // stays in range
    EXPECT_EQ(DateTimeOffset::fromText("2024-05-07T00:00:00+02:00")->utc(), utc);
    // The offset type keeps the +02:00 it was written with, where DateTime would turn it into
    // local time.
    EXPECT_EQ(DateTimeOffset::fromText("2024-05-07T00:00:00+02:00")->toText(), "2024-05-07T00:00:00+02:00");
    // Without an offset the text is taken as local time: 01:30 less 3:30 is 22:00 UTC the day
    // before.
    EXPECT_EQ(DateTimeOffset::fromText("2024-05-07T01:30:00")->utc(), utc);
}

TEST(TimeSpan, TextsGoBothWays) {
    // The last text is the lowest 64-bit tick count. Its positive counterpart does not fit, so
    // neither direction may negate it as a signed number.
    for (const char* text : {"00:01:30", "-1.02:03:04.0000005", "00:00:00", "-10675199.02:48:05.4775808"}) {
        const auto value = TimeSpan::fromText(text);
        ASSERT_TRUE(value) << text;
        EXPECT_EQ(value->toText(), text);
    }
    // Hours and minutes alone are not enough, minutes stop at 59, and 10675200 days exceed the
    // tick range.
    for (const char* text : {"", "x", "1:2", "00:61:00", ".", "10675200.00:00:00"})
        EXPECT_FALSE(TimeSpan::fromText(text)) << text;
}
