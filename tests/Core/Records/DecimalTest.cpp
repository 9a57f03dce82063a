/*
 * Checks a decimal type that remembers how many places a number was written with and keeps up to
 * 28 of them. Results are compared as text, because equality ignores trailing zeros and would hide
 * a lost place.
 */
#include "Core/Records/Decimal.h"

#include <gtest/gtest.h>

// value() throws on unreadable text, so a mistyped number fails the test instead of being
// calculated with.
static Decimal decimal(const char* text) { return Decimal::fromText(text).value(); }

TEST(Decimal, KeepsTheDigitsItWasWrittenWith) {
    const std::pair<const char*, const char*> cases[] = {
        {"1.50", "1.50"},
        {" -1,234.5 ", "-1234.5"},
        {"0.00", "0.00"},
        {"-0.05", "-0.05"},
        {"1.5e3", "1500"},
        {"25E-3", "0.025"},
        {".5", "0.5"},
        {"1.", "1"},
        {"9999999999999999999999999999", nullptr},
        {"0.00000000000000000000000000025", "0.0000000000000000000000000002"}, // halves to even
        {"0.000000000000000000000000000250001", "0.0000000000000000000000000003"},
    };
    // The last two inputs have more places than are kept. An exact half goes to the even digit 2,
    // while the slightest amount above a half goes up to 3.
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(decimal(text).toText(), expected ? expected : text);
    for (const char* text : {"", "-", "1.2.3", "1x", "1e", "99999999999999999999999999999", "1e99", ","})
        EXPECT_FALSE(Decimal::fromText(text)) << text;
}

TEST(Decimal, CalculatesExactly) {
    // A sum keeps the larger number of places, and a product adds them up: two and one make
    // -3.300.
    EXPECT_EQ((decimal("0.1") + decimal("0.20")).toText(), "0.30");
    EXPECT_EQ((decimal("1") - decimal("0.0000000000000000000000000001")).toText(),
              "0.9999999999999999999999999999");
    EXPECT_EQ((decimal("1.10") * decimal("-3.0")).toText(), "-3.300");
    // A quotient is as short as it can be, or is cut at 28 places when it does not end.
    EXPECT_EQ((decimal("1") / decimal("8")).toText(), "0.125");
    EXPECT_EQ((decimal("1") / decimal("3")).toText(), "0.3333333333333333333333333333");
    EXPECT_EQ((decimal("2") / decimal("0.003")).rounded(3).toText(), "666.667");
    EXPECT_EQ(decimal("1.5"), decimal("1.50"));
    EXPECT_LT(decimal("-1.5"), decimal("-1.4999"));
    // Halves go to the even neighbour here too, so 2.5 falls to 2 and -3.5 goes to -4.
    EXPECT_EQ(decimal("2.5").rounded().toText(), "2");
    EXPECT_EQ(decimal("-3.5").rounded().toText(), "-4");
    EXPECT_EQ(Decimal::fromDouble(0.1).toText(), "0.1");
    EXPECT_EQ(Decimal::fromDouble(1234567.25).toText(), "1234567.25");
    EXPECT_EQ(decimal("12.3400").toShortText(), "12.34");
    // Only zeros behind the point may be dropped.
    EXPECT_EQ(decimal("100").toShortText(), "100");
    EXPECT_THROW(decimal("1") / Decimal(), std::domain_error);
    EXPECT_THROW(decimal("1e20") * decimal("1e20"), std::overflow_error);
}
