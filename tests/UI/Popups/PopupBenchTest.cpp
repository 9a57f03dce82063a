#include "PopupFixture.h"

#include "DevTools/PopupBench/PopupTestManager.h"

#include <QRegularExpression>

//! The bench as the developer menu shows it.
struct PopupBenchTest : PopupTest {
    PopupBenchTest() : PopupTest("Bench.qml") { bench = scenes.find<PopupTestManager>(); }
    PopupTestManager* bench = nullptr;
};

TEST_F(PopupBenchTest, RunAllEndsWithoutFailures) {
    ASSERT_TRUE(bench);
    bool ended = false;
    QObject::connect(bench, &PopupTestManager::allTestsEnded, bench, [&] { ended = true; });
    click("Run all");
    for (int second = 0; second < 60 && !ended; ++second)
        loop.stepFor(1);
    ASSERT_TRUE(ended);
    EXPECT_EQ(bench->failed(), 0) << bench->results().join('\n').toStdString();
    EXPECT_GE(bench->passed(), 49);
    loop.stepFor(10); // the flows that end after the summary
    EXPECT_EQ(bench->failed(), 0) << bench->results().join('\n').toStdString();
    EXPECT_EQ(bench->passed(), 53);
    popups->HideAllPopups();
    loop.stepFor(0.7);
    screenshot("bench");
}

//! Each test by itself, with the screen to itself.
TEST_F(PopupBenchTest, EachTestPasses) {
    for (const QVariant& family : bench->families()) {
        const QStringList tests = family.toMap()["tests"].toStringList();
        for (const QString& test : tests) {
            if (test.startsWith("Run") || test == "TestLoadingCheckMinimumTime") continue; // records nothing
            const int passed = bench->passed(), failed = bench->failed();
            EXPECT_TRUE(bench->run(test));
            for (int tenth = 0; tenth < 200 && bench->passed() + bench->failed() == passed + failed; ++tenth)
                loop.stepFor(0.1, 0.02);
            EXPECT_EQ(bench->passed(), passed + 1)
                << test.toStdString() << ": " << bench->results().value(0).toStdString();
            bench->stopAllRoutines(); // delayed hides would reach the next test
            popups->HideAllPopups();
            loop.stepFor(0.7, 0.02);
        }
    }
}
