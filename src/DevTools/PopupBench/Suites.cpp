/*
 * Adds the suites, which are themselves tests whose actions run other tests by name. Plain suites
 * call run() for one name after another, while the loading and banner suites are routines because
 * their tests need time between them. The full run resets the counters, goes through the suites
 * with a cleanup between them, and ends with the summary and a signal.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using host::Routine;
using host::seconds;

void PopupTestManager::runSuite(const QString& title, const QStringList& tests) {
    Log("========== Running " + title + " Tests ==========");
    // The names must match those given to add(): run() answers an unknown one with false, which is
    // not looked at here. The closing line below means that every action has returned, not that
    // the routines they started have ended.
    for (const QString& test : tests)
        run(test);
    Log("========== " + title + " Tests Complete ==========");
}

void PopupTestManager::addSuites() {
    m_family = "Suites";
    add("RunAllTests", "", [this] {
        // Stopping comes first so that a run still in progress does not add its results to the
        // counters that the new one resets.
        stopAllRoutines();
        startRoutine(RunAllTestsRoutine());
    });
    const auto suite = [this](const char* name, const QString& title, const QStringList& tests) {
        // The title and the names are captured by value, as the action runs long after this
        // function has returned. The announcement is empty because runSuite() writes its own
        // heading.
        add(name, "", [this, title, tests] { runSuite(title, tests); });
    };
    suite("RunDialogTests", "Dialog",
          {"TestDialog1ButtonPurple", "TestDialog2ButtonsGreenRed", "TestDialog3ButtonsYellowOrangeBlue",
           "TestDialogBackgroundCloseDefault", "TestDialogBackgroundCloseEnabled", "TestDialogPriorityNormal",
           "TestDialogNullCallbackSafe", "TestDialogLegacyAlert", "TestDialogLegacyConfirm"});
    suite("RunToastTests", "Toast",
          {"TestToastBasic", "TestToastSuccess", "TestToastError", "TestToastWarning", "TestToastInfo",
           "TestToastCustomDuration", "TestToastShortDuration", "TestToastFluentAPI"});
    suite("RunNotificationTests", "Notification",
          {"TestNotificationBasic", "TestNotificationWithAction", "TestNotificationCustomDuration",
           "TestNotificationShortDuration", "TestNotificationClickHandler", "TestNotificationHideCallback",
           "TestNotificationWithIcon"});
    add("RunLoadingTests", "", [this] { startRoutine(RunLoadingTestsRoutine()); });
    add("RunBannerTests", "", [this] { startRoutine(RunBannerTestsRoutine()); });
    suite("RunPoolingTests", "Pooling",
          {"TestPoolingToast", "TestPoolingNotification", "TestPoolingDialog", "TestPoolingLoading",
           "TestPoolingMixed"});
    suite("RunSoundTests", "Sound",
          {"TestSoundDialog", "TestSoundDialogConfirm", "TestSoundDialogCancel", "TestSoundNotification",
           "TestSoundNotificationClick", "TestSoundLoading", "TestSoundButtonClick",
           "TestSoundBackgroundClick", "TestSoundMuteToggle"});
    suite("RunIntegrationTests", "Integration",
          {"TestDialogWithLoading", "TestToastAfterDialog", "TestNotificationWithDialog", "TestFullFlow",
           "TestLoadingWithNotification", "TestAllPopups", "TestComplexChain", "TestDialogQueueMixed",
           "TestErrorRecoveryFlow", "TestBackgroundActionIntegration"});
}

Routine PopupTestManager::RunLoadingTestsRoutine() {
    Log("========== Running Loading Tests ==========");
    // Each wait is longer than the test before it takes
    const std::pair<const char*, double> tests[] = {{"TestLoadingCheckMinimumTime", 2.4},
                                                    {"TestLoadingMultiRequestOnHide", 2.2},
                                                    {"TestLoadingMinDisplayTimeSingleSource", 1.6},
                                                    {"TestLoadingReshowDuringMinDisplay", 2.2}};
    // Each round takes 0.3 seconds plus the test's own time, so the four take 1.2 + 8.4 = 9.6
    // seconds.
    for (const auto& [test, time] : tests) {
        // Takes down what the previous test left, so that each one starts without an overlay.
        popupManager->ForceHideLoading();
        co_await seconds(0.3);
        run(test);
        co_await seconds(time);
    }
    popupManager->ForceHideLoading();
    Log("========== Loading Tests Complete ==========");
}

Routine PopupTestManager::RunBannerTestsRoutine() {
    Log("========== Running Banner Tests ==========");
    // Without an image the tests are skipped with a log line and count neither as passed nor as
    // failed.
    if (testBannerImage.isEmpty()) {
        Log("Banner tests skipped: first assign the test banner image on PopupTestManager and a banner "
            "template in PopupContext.");
    } else {
        co_await CleanupBetweenSuites();
        run("TestBannerQueue");
        co_await CleanupBetweenSuites();
        // Awaited directly, so the closing line is written only after the sequence has ended.
        co_await BannerDialogExclusionSequence();
    }
    Log("========== Banner Tests Complete ==========");
}

Routine PopupTestManager::CleanupBetweenSuites() {
    popupManager->HideAllPopups();
    // The wait follows the hiding, to give the popups time to go before the next test counts what
    // is active.
    co_await seconds(0.7);
}

Routine PopupTestManager::RunAllTestsRoutine() {
    testsPassed = testsFailed = 0;
    m_results.clear();
    // The counters and the list share this signal, so one emission refreshes all three in the
    // view.
    emit resultsChanged();
    Log("########## RUN ALL TESTS ##########");
    for (const char* suite : {"RunDialogTests", "RunToastTests", "RunNotificationTests"}) {
        run(suite);
        co_await seconds(0.5);
        co_await CleanupBetweenSuites();
    }
    // Awaited instead of started by name: run("RunLoadingTests") would return at once and the
    // following suites would overlap with it.
    co_await RunLoadingTestsRoutine();
    co_await CleanupBetweenSuites();
    co_await RunBannerTestsRoutine();
    co_await CleanupBetweenSuites();
    for (const char* suite : {"RunPoolingTests", "RunSoundTests"}) {
        run(suite);
        co_await seconds(0.5);
        co_await CleanupBetweenSuites();
    }
    run("RunIntegrationTests");
    co_await seconds(1);
    LogTestSummary();
    // Comes after the summary, so a listener can rely on it being in the log.
    emit allTestsEnded();
}
