#pragma once

#include "Core/Records/VelkRelease.h"
#include "Host/Tasks/Cancellation.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

struct DialogRequest;

//! The loading panel. Each time it is shown it brings the app from nothing to the main menu, step by step:
//! connection, release, device login, the device's own data, the user, all catalogues, the real-time socket.
//! A step that fails asks the user how to go on; without a server there is a way into the menu with the
//! stored data.
//!
//! There is one run at a time: showing the panel again leaves the first three steps alone and replaces a run
//! that is further on.
//!
//! The steps keep their order, but some of what they ask the server is on its way together: the release with
//! the connection check, and after the login all that belongs to the user.
class PanelFirstLoadingLoadGameData : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    //! 0 to 40.
    Q_PROPERTY(int progress READ progress NOTIFY changed)
    Q_PROPERTY(QString status READ status NOTIFY changed)
    //! The present step waits for the server, and has for a while.
    Q_PROPERTY(bool isSlow READ isSlow NOTIFY slowChanged)
    Q_PROPERTY(QString version READ version CONSTANT)

public:
    using PanelBase::PanelBase;
    ~PanelFirstLoadingLoadGameData() override { m_run.cancel(); }

    static constexpr int ProgressEnd = 40;

    int progress() const { return m_progress; }
    QString status() const { return m_status; }
    bool isSlow() const { return m_isSlow; }
    static QString version();

    //! Opens the market's page of the app, else the release's own address.
    static void GetNewVersion(const std::optional<VelkRelease>& release);
    static void Quit();

    std::optional<VelkRelease> velkRelease; //!< of the last check that succeeded

signals:
    void changed();
    void slowChanged();

protected:
    void onShown() override;
    void onFrame() override;
    void onDestroyed() override { m_run.cancel(); }

private:
    using Run = host::CancellationToken;
    enum class Step { None, Connection, Release, Login, LocalData, User, Catalogues, Socket, Offline };
    using Next = QCoro::Task<Step>;
    struct StepInfo;
    struct Reads;
    static const StepInfo& infoOf(Step step);

    //! Ends the present run and begins one with this step.
    void begin(Step first);
    //! The same, unless one of the steps up to the login is under way.
    void beginUnlessEarly(Step first);
    QCoro::Task<> goOn(Step step, Run run);
    void show(int progress, const QString& status = {});

    // The steps; each gives the one that follows
    Next CheckInternetConnectionTask(Run run);
    Next CheckUpdateTask(Run run);
    Next CheckUserDataLoginTask(Run run);
    Next GetLocalDataFromDisk(Run run);
    Next GetUserDataFromServer(Run run);
    Next GetAllDataNeedFromServerTask(Run run);
    Next ConnectToSocketTask(Run run);
    Next LoadUserFileTask(Run run);
    //! All that the steps after the login ask for.
    void beginReadsOfUser();
    QCoro::Task<bool> setClock(Run run);
    QCoro::Task<> welcomeNewUser(Run run);

    void enterLobby();
    void EnterVelkOnline();
    void EnterVelkOffline();

    // The dialogs
    void ask(const DialogRequest& request);
    void ShowInternetConnectionErrorDialog();
    void ShowVersionCheckErrorDialog();
    void ShowLoginConnectionErrorDialog();
    void ShowServerDataErrorDialog(const char* warningMessage);
    void ShowSocketConnectionErrorDialog();
    void ShowSocketNotReadyDialog();
    void showSocketDialog(const char* message);
    void ShowOfflineCatalogMissingDialog();
    void showUpdateDialog(bool isForced);
    void restart() { beginUnlessEarly(Step::Connection); }
    void loadOffline() { begin(Step::Offline); }
    void login() { beginUnlessEarly(Step::Login); }
    void reconnectSocket();

    host::CancellationSource m_run;
    std::shared_ptr<Reads> m_reads; //!< of this run
    Step m_step = Step::None;
    double m_lastNewsAt = 0; //!< when the page last changed
    bool m_isSlow = false;
    int m_progress = 0;
    QString m_status;
};
