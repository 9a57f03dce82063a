#pragma once

#include "UI/Popups/PopupManager.h"
#include "UI/Popups/PopupSoundManager.h"

#include <QStringList>
#include <QVariantList>

#include <functional>
#include <vector>

//! Exercises the app's own popup manager: tests to look at and listen to, suites that run many of them, and
//! "RunAllTests", which ends with a summary in the log.
//!
//! A test passes when the popup system took what it asked for, and where more can be checked, when that
//! holds.
class PopupTestManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! A Picture's source, for all banners.
    Q_PROPERTY(QString testBannerImage MEMBER testBannerImage)
    Q_PROPERTY(PopupSoundConfig* soundConfig MEMBER soundConfig)
    Q_PROPERTY(bool enableDetailedLogs MEMBER enableDetailedLogs)
    Q_PROPERTY(int testsPassed READ passed NOTIFY resultsChanged)
    Q_PROPERTY(int testsFailed READ failed NOTIFY resultsChanged)
    //! What passed and failed, the newest first.
    Q_PROPERTY(QStringList results READ results NOTIFY resultsChanged)
    //! Entries with `name` and `tests`, a list of names for `run`. Suites come first.
    Q_PROPERTY(QVariantList families READ families CONSTANT)

public:
    explicit PopupTestManager(QObject* parent = nullptr);

    //! Starts a test such as "TestBannerBasic" or a suite such as "RunAllTests". False for any other name.
    Q_INVOKABLE bool run(const QString& name);

    int passed() const { return testsPassed; }
    int failed() const { return testsFailed; }
    const QStringList& results() const { return m_results; }
    QVariantList families() const;

    QString testBannerImage;
    host::Ref<PopupManager> popupManager; //!< found when it starts
    PopupSoundConfig* soundConfig = nullptr;
    bool enableDetailedLogs = true;

signals:
    void resultsChanged();
    //! The full run has written its summary.
    void allTestsEnded();

protected:
    void onStarted() override;
    void onHidden() override;

private:
    using Action = std::function<void()>;
    struct Test {
        QString family, name, announcement;
        Action action;
    };

    // One for each family, called once
    void addBannerTests();
    void addDialogTests();
    void addStyledDialogTests();
    void addIntegrationTests();
    void addLoadingTests();
    void addNotificationTests();
    void addPoolingTests();
    void addSoundTests();
    void addToastTests();
    void addSuites();
    void add(const char* name, const QString& announcement, Action action);
    static QString testing(const char* label) { return QString("Testing %1...").arg(label); }

    void Log(const QString& message);
    void LogSuccess(const QString& testName);
    void LogFailure(const QString& testName, const QString& reason);
    void LogTestSummary();
    void result(const QString& line);
    //! Records a pass or a failure.
    void check(const QString& testName, bool holds, const QString& reason);
    //! Passes when `show` made the popup system show or queue this many more requests.
    void checkShown(const QString& testName, int requests, const Action& show);
    //! Passes when the loading overlay is up after `show`.
    void checkLoading(const QString& testName, const Action& show);
    //! Passes when every call of `play` was heard.
    void checkHeard(const QString& testName, bool heard);
    int requestCount() const;
    static int CountActiveLoadingPopups();

    //! A callback that only writes a line.
    OwnedCallback says(const QString& line);
    OwnedCallback toasts(const ToastRequest& request);

    host::Routine BannerDialogExclusionSequence();
    host::Routine ShowAll7StylesRoutine();
    host::Routine FullFlowRoutine();
    host::Routine LoadingNotificationRoutine();
    host::Routine AllPopupsRoutine();
    host::Routine ComplexChainRoutine();
    host::Routine ErrorRecoveryRoutine();
    host::Routine RetryRoutine();
    host::Routine LoadingUpdateSequence();
    host::Routine MultipleShowSequence();
    host::Routine ReshowDuringMinDisplaySequence();
    host::Routine MultiRequestHideSequence(LoadingRequest req1, LoadingRequest req2,
                                           std::function<int()> getHideCount);
    host::Routine VerifyMinDisplayTime(double start, double expectedMin);
    host::Routine RapidLoadingSequence();
    host::Routine ProgressSimulation();
    host::Routine ShowNotificationSequence();
    host::Routine LoadingPoolingRoutine();
    host::Routine MixedPoolingRoutine();
    host::Routine PlayToastSoundsSequence();
    host::Routine PlayAllSoundsSequence();
    host::Routine ShowToastSequence();
    host::Routine HideLoadingAfterDelay(double delay);
    host::Routine HideLoadingAfterDelayLoading(double delay);
    host::Routine CleanupBetweenSuites();
    host::Routine RunLoadingTestsRoutine();
    host::Routine RunBannerTestsRoutine();
    host::Routine RunAllTestsRoutine();
    void runSuite(const QString& title, const QStringList& tests);

    std::vector<Test> m_tests;
    QString m_family; //!< of the tests that are being added
    int testsPassed = 0, testsFailed = 0;
    QStringList m_results;
    bool m_hasRun = false;
};
