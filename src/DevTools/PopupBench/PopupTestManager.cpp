/*
 * Keeps a table of named popup tests and runs them on request. The constructor fills the table
 * family by family, run() finds a name and calls its action, and the actions report through
 * check() and the helpers built on it. Those feed the pass and fail counters and the result list
 * that the view reads. The helpers use popupManager unchecked, relying on run() to refuse a test
 * while there is none.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/LoadingPopup.h"

using namespace host;

PopupTestManager::PopupTestManager(QObject* parent) : SceneComponent(parent) {
    // families() keeps the order of these calls, so this one has to stay first for the suites to
    // lead the list.
    addSuites();
    addBannerTests();
    addStyledDialogTests();
    addDialogTests();
    addIntegrationTests();
    addLoadingTests();
    addNotificationTests();
    addPoolingTests();
    addSoundTests();
    addToastTests();
}

void PopupTestManager::onStarted() {
    if (!popupManager) popupManager = Scenes::instance()->find<PopupManager>();
    if (soundConfig) PopupSoundManager::Instance()->SetConfig(soundConfig);
}

void PopupTestManager::onHidden() {
    // The routines that would have taken the overlay down end here
    if (std::exchange(m_hasRun, false) && popupManager) popupManager->ForceHideLoading();
}

void PopupTestManager::add(const char* name, const QString& announcement, Action action) {
    m_tests.push_back({m_family, name, announcement, std::move(action)});
}

// The return value says whether the name is known, not whether the test passed: a missing popup
// manager is recorded as a failure and still gives true.
bool PopupTestManager::run(const QString& name) {
    const auto test =
        std::find_if(m_tests.begin(), m_tests.end(), [&](const Test& known) { return known.name == name; });
    if (test == m_tests.end()) return false;
    if (!popupManager) {
        LogFailure(name, "There is no popup manager in the loaded scenes");
        return true;
    }
    if (!test->announcement.isEmpty()) Log(test->announcement);
    m_hasRun = true;
    test->action();
    return true;
}

QVariantList PopupTestManager::families() const {
    QVariantList families;
    QStringList names;
    for (size_t i = 0; i < m_tests.size(); ++i) {
        names.append(m_tests[i].name);
        // A family is closed at its last test, so its tests must be added in one stretch or it
        // would be listed twice. With families A, A, B, index 0 continues, index 1 writes A with
        // two names and empties the list, and index 2 writes B with one.
        if (i + 1 < m_tests.size() && m_tests[i + 1].family == m_tests[i].family) continue;
        families.append(QVariantMap{{"name", m_tests[i].family}, {"tests", std::exchange(names, {})}});
    }
    return families;
}

void PopupTestManager::Log(const QString& message) {
    if (enableDetailedLogs) VelkLog::Log("[PopupTest] " + message);
}

void PopupTestManager::LogSuccess(const QString& testName) {
    ++testsPassed;
    VelkLog::Log("<color=green>[PASS]</color> " + testName);
    result("✓ " + testName);
}

void PopupTestManager::LogFailure(const QString& testName, const QString& reason) {
    ++testsFailed;
    VelkLog::Error("<color=red>[FAIL]</color> " + testName + ": " + reason);
    result("✗ " + testName + ": " + reason);
}

void PopupTestManager::result(const QString& line) {
    constexpr qsizetype kept = 200;
    m_results.prepend(line);
    // One line comes in per call, so taking off one is enough to hold the limit.
    if (m_results.size() > kept) m_results.removeLast();
    emit resultsChanged();
}

void PopupTestManager::LogTestSummary() {
    VelkLog::Log("========== Test Summary ==========");
    VelkLog::Log(QString("<color=green>Passed: %1</color>").arg(testsPassed));
    VelkLog::Log(QString("<color=red>Failed: %1</color>").arg(testsFailed));
    VelkLog::Log(QString("Total: %1").arg(testsPassed + testsFailed));
    VelkLog::Log("==================================");
}

void PopupTestManager::check(const QString& testName, bool holds, const QString& reason) {
    if (holds)
        LogSuccess(testName);
    else
        LogFailure(testName, reason);
}

// Loading is not part of the sum, which is why checkLoading() asks for the overlay instead.
int PopupTestManager::requestCount() const {
    return popupManager->HasActiveDialog() + popupManager->DialogQueueCount() +
           popupManager->ActiveToastCount() + popupManager->ToastQueueCount() +
           popupManager->HasActiveNotification() + popupManager->NotificationQueueCount() +
           popupManager->HasActiveBanner() + popupManager->BannerQueueCount();
}

// Compares the count right before and right after the call, so `show` must make its requests
// before it returns. With 2 requests before and 5 after, 3 were taken.
void PopupTestManager::checkShown(const QString& testName, int requests, const Action& show) {
    const int before = requestCount();
    show();
    const int taken = requestCount() - before;
    check(testName, taken == requests,
          QString("Expected %1 requests to be shown or queued, got %2").arg(requests).arg(taken));
}

void PopupTestManager::checkLoading(const QString& testName, const Action& show) {
    show();
    check(testName, popupManager->IsLoadingActive(), "The loading overlay did not show");
}

void PopupTestManager::checkHeard(const QString& testName, bool heard) {
    check(testName, heard, "Nothing was played: the sounds are muted or have no clip");
}

int PopupTestManager::CountActiveLoadingPopups() {
    return int(Scenes::instance()->findAll<LoadingPopup>().size());
}

OwnedCallback PopupTestManager::says(const QString& line) {
    // The line is captured by value because the callback can run after the caller's string is
    // gone.
    return {this, [this, line] { Log(line); }};
}

OwnedCallback PopupTestManager::toasts(const ToastRequest& request) {
    return {this, [this, request] { popupManager->ShowToast(request); }};
}
