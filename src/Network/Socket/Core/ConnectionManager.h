#pragma once

#include "Host/Frame/Routine.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"

#include <QObject>

#include <limits>

namespace Network {

class AuthHandler;
class SocketClient;
class SocketState;
struct SocketConfig;

//! Keeps the authenticated connection alive: heartbeat, reconnecting with a growing delay, and a probe when
//! the app returns to the front. Its waits are routines of the runner, in real time.
class ConnectionManager : public QObject {
    Q_OBJECT

public:
    ConnectionManager(SocketClient& client, SocketState& state, std::shared_ptr<const SocketConfig> config,
                      AuthHandler& authHandler, host::SceneComponent* runner);
    ~ConnectionManager() override;

    //! Whether the app wants a connection: without that nothing here reconnects.
    bool KeepConnect() const { return m_keepConnect; }
    void SetKeepConnect(bool keep);

    void StartPingLoop();
    void StopPingLoop();
    //! The server gave a sign of life of its own.
    void OnPongReceived();

    bool IsReconnecting() const { return m_isReconnecting; }
    //! In seconds of SocketTime; 0 while no run is on.
    double ReconnectStartedAt() const { return m_reconnectStartedAt; }
    //! Starts a run: attempts until the connection is authenticated again or the limits are reached. One at a
    //! time.
    void StartReconnect(bool resetAttempts = true);
    void StopReconnect();
    //! Back to the beginning, with no connection wanted.
    void Reset();

    void ProbeAfterResume();

    //! Runs before each attempt and tells how it went through ReportTokenRefreshResult.
    std::function<host::Routine()> TokenRefreshRoutineProvider;
    void ReportTokenRefreshResult(bool attempted, bool succeeded);
    //! True for the first report of a run's failure.
    bool TryReportReconnectFailure() { return !std::exchange(m_reconnectFailureReported, true); }

signals:
    void OnReconnectStarted();
    void OnReconnectAttempt(int attempt);
    void OnReconnectSuccess();
    void OnReconnectFailed();
    void OnReauthenticationRequired();
    void OnPongTimeout();
    //! The account is in use on another device: nothing here connects again by itself.
    void OnTakenOver();

private:
    enum class Attempt { Failed, Rejected, Abandoned };
    enum class Pulse { Alive, Unknown, Lost, Abandoned };

    host::Routine pingLoop();
    host::Routine takePulse(Pulse& pulse);
    host::Routine reconnectLoop();
    host::Routine tryOnce(Attempt& result);
    host::Routine awaitAuthentication(Attempt& result);

    void handleAuthSuccess();
    void handleAuthFailed();
    bool isEstablished() const;
    bool isTokenFailureLimitReached() const;
    double nextReconnectDelay();
    //! The delay before a run's first attempt: none, unless connections keep ending as soon as they are made.
    double firstDelay() const;
    void noteConnectionLost();
    void endRun();
    void failReconnect(bool reauthenticationRequired);

    SocketClient& m_client;
    SocketState& m_state;
    const std::shared_ptr<const SocketConfig> m_config;
    AuthHandler& m_authHandler;
    const host::Ref<host::SceneComponent> m_runner;
    host::RoutineHandle m_pingRoutine, m_reconnectRoutine;

    bool m_keepConnect = false;
    double m_lastPongTime = 0;
    double m_lastResumeProbeAt = -std::numeric_limits<double>::infinity();

    bool m_isReconnecting = false;
    int m_reconnectAttempt = 0;
    double m_currentReconnectDelay;
    double m_reconnectStartedAt = 0;
    bool m_reconnectFailureReported = false;
    int m_consecutiveTokenFailures = 0;

    // The attempt that is going on
    bool m_waitingForConnectResult = false;
    bool m_reconnectAuthPending = false;
    bool m_authFailedThisAttempt = false;

    double m_authenticatedAt = -1; //!< below 0: the last connection's end is already counted
    int m_shortConnections = 0;    //!< in a row
};

} // namespace Network
