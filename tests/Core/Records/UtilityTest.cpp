/*
 * Checks helpers for time, bit sets, typed contact data and version numbers by comparing results
 * for fixed inputs. The clock is state shared by the whole process, so the test that replaces it
 * also puts it back.
 */
#include "Core/Records/Utility.h"

#include <gtest/gtest.h>

TEST(Utility, ClockRunsAheadByTheServersLead) {
    const DateTime device(2024, 5, 6, 7, 8, 9, DateTime::Kind::Utc);
    Utility::SetClock([&] { return device; }, [] { return TimeSpan::fromSeconds(90); });
    EXPECT_EQ(Utility::GetUtcNow(), device.addSeconds(90));
    // The replaced clock refers to the local variable device, which is gone after this test, so it
    // must not stay installed.
    Utility::SetClock(&DateTime::utcNow, [] { return TimeSpan(); });
}

TEST(Utility, BitSetsNameTheirValues) {
    EXPECT_TRUE(Utility::BreakBinaryCode(std::nullopt).isNull());
    EXPECT_FALSE(Utility::BreakBinaryCode(0).isNull());
    // 20 is 16 + 4, so bits 4 and 2 are set, and they are listed from the lowest.
    EXPECT_EQ(Utility::BreakBinaryCode(20), (QList{2, 4}));
    EXPECT_EQ(Utility::BreakBinaryCode(1), (QList{0}));
    EXPECT_EQ(Utility::CreateBinaryCode(4), (QList{1.f, 2.f, 4.f, 8.f}));
    // The answer is the place of the highest bit, 4, and not its value, 16.
    EXPECT_EQ(Utility::MaxValueFromBinaryList(20), 4);
    EXPECT_EQ(Utility::MinValueFromBinaryList(20), 2);
    EXPECT_EQ(Utility::MaxValueFromBinaryList(0), 0);
    EXPECT_EQ(Utility::MaxValueFromBinaryList(std::nullopt), 0);
}

TEST(Utility, ChecksTypedTexts) {
    // Latin, Persian and Arabic digits all lead to Latin ones, and a number starting with 9 gains
    // its 0. A null second text marks numbers that are refused.
    const std::pair<const char*, const char*> phones[] = {
        {"9123456789", "09123456789"}, {"09123456789", "09123456789"}, {"۰۹۱۲۳۴۵۶۷۸۹", "09123456789"},
        {"٩١٢٣٤٥٦٧٨٩", "09123456789"}, {"0912345678", nullptr},        {"+989123456789", nullptr},
        {"0912 3456789", nullptr},     {"09123456789\n", nullptr},     {"", nullptr}};
    for (const auto& [typed, expected] : phones)
        EXPECT_EQ(Utility::IsValidPhone(typed), QString(expected)) << typed;
    EXPECT_EQ(Utility::IsValidEmail("a.b+c@d-e.co"), "a.b+c@d-e.co");
    // The trailing newline matters: a pattern that ends in $ would let it pass.
    for (const char* typed : {"a@b.c", "a@b", "@b.co", "a b@c.de", "a@b.co\n", ""})
        EXPECT_TRUE(Utility::IsValidEmail(typed).isNull()) << typed;
    EXPECT_EQ(Utility::ChangeNumberFormatToEnglish("کد ۱۲۳۴"), "کد 1234");
}

TEST(Utility, VersionTextsBecomeOneNumber) {
    // 2 * 1000000 + 3 * 10000 + 15 = 2030015.
    EXPECT_EQ(Utility::BundleVersionOf("2.3.15"), 2030015);
    EXPECT_EQ(Utility::BundleVersionOf("1.0.0"), 1000000);
    for (const char* text : {"1.0", "1.0.0.0", "1.x.0", ""})
        EXPECT_EQ(Utility::BundleVersionOf(text), -1) << text;
}
