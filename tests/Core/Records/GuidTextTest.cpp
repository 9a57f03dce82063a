/*
 * Checks that new identifiers are 32 lower-case hex digits without dashes and differ between two
 * calls.
 */
#include "Core/Records/GuidText.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

TEST(GuidText, IsThirtyTwoLowerCaseHexDigitsAndNew) {
    const QString text = newGuidText();
    EXPECT_EQ(text.size(), 32);
    EXPECT_TRUE(text.contains(QRegularExpression("^[0-9a-f]{32}$")));
    EXPECT_NE(text, newGuidText());
}
