/*
 * Watches a socket connection with pings and brings it back after a loss, in routines that poll
 * flags and the clock. A run goes from StartReconnect through reconnectLoop and tryOnce to
 * awaitAuthentication, while signals of the client and the AuthHandler change the flags they wait
 * on. Success comes from outside the routine: handleAuthSuccess ends the run and stops it.
 * StartReconnect does nothing unless SetKeepConnect(true) was called, and turning that off stops
 * both loops. The ping loop starts no reconnect itself but emits OnPongTimeout.
 */
#include "Network/Socket/Core/ConnectionManager.h"

#include "Logging/VelkLog.h"
#include "Network/Socket/Auth/AuthHandler.h"
#include "Network/Socket/Core/SocketClient.h"
#include "Network/Socket/Core/SocketState.h"
#include "Network/Socket/Core/SocketTime.h"

#include <cmath>

using host::nextFrame;
using host::realSeconds;

namespace Network {

//! A connection that ends sooner after its authentication counts as short.
static constexpr double ShortConnectionSeconds = 5;

// Zero and negative settings count as not set.
static double orDefault(float value, double standard) { return value > 0 ? value : standard; }

ConnectionManager::ConnectionManager(SocketClient& client, SocketState& state,
                                     std::shared_ptr<const SocketConfig> config, AuthHandler& authHandler,
                                     host::SceneComponent* runner)
    : m_client(client), m_state(state), m_config(std::move(config)), m_authHandler(authHandler),
      m_runner(runner), m_currentReconnectDelay(m_config->MinReconnectDelay) {
    connect(&authHandler, &AuthHandler::OnAuthSuccess, this, &ConnectionManager::handleAuthSuccess);
    connect(&authHandler, &AuthHandler::OnAuthFailed, this, &ConnectionManager::handleAuthFailed);
    // Each of the three signals only ends the wait in tryOnce, which then asks the client whether
    // it is connected.
    const auto noteResult = [this] { m_waitingForConnectResult = false; };
    connect(&client, &SocketClient::OnConnected, this, noteResult);
    connect(&client, &SocketClient::OnDisconnected, this, noteResult);
    connect(&client, &SocketClient::OnError, this, noteResult);
}

// The routines use this object, so they have to stop before it goes.
ConnectionManager::~ConnectionManager() { Reset(); }

// True only gives permission and starts nothing; false also stops what is running.
void ConnectionManager::SetKeepConnect(bool keep) {
    m_keepConnect = keep;
    if (keep) return;
    StopPingLoop();
    StopReconnect();
}

bool ConnectionManager::isEstablished() const { return m_state.IsAuthenticated() && m_client.IsConnected(); }

void ConnectionManager::Reset() {
    SetKeepConnect(false);
    m_reconnectAttempt = 0;
    m_reconnectFailureReported = false;
    // Negative means that no authenticated connection is being timed.
    m_authenticatedAt = -1;
    m_shortConnections = 0;
}

// Heartbeat

void ConnectionManager::StartPingLoop() {
    // Keeps a second loop from running beside the first.
    StopPingLoop();
    // Counts the silence from now, so that the time before this connection does not bring a
    // warning at once.
    m_lastPongTime = SocketTime::seconds();
    if (m_runner) m_pingRoutine = m_runner->startRoutine([this] { return pingLoop(); });
}

void ConnectionManager::StopPingLoop() { m_pingRoutine.stop(); }

void ConnectionManager::OnPongReceived() { m_lastPongTime = SocketTime::seconds(); }

// Ends when the connection is gone or no longer wanted. Only a lost pulse emits the signal; an
// unknown one is simply tried again after the next interval.
host::Routine ConnectionManager::pingLoop() {
    const double interval = orDefault(m_config->PingInterval, 10);
    for (;;) {
        co_await realSeconds(interval);
        if (!m_keepConnect || !m_client.IsConnected()) co_return;
        Pulse pulse = Pulse::Unknown;
        co_await takePulse(pulse);
        if (pulse == Pulse::Abandoned) co_return;
        if (pulse == Pulse::Lost) {
            VelkLog::Warning(
                QStringLiteral("[ConnectionManager] Ping failed after retries — connection lost."));
            emit OnPongTimeout();
            co_return;
        }
        // The socket has just answered a ping, so a missing pong of the application is only
        // logged. Moving the time forward holds back the next warning for another PongTimeout.
        if (pulse == Pulse::Alive && m_config->AppLevelPingEnabled &&
            SocketTime::seconds() - m_lastPongTime >= m_config->PongTimeout) {
            VelkLog::Warning(
                QStringLiteral("[ConnectionManager] App-level pong was not seen. The socket stays open."));
            m_lastPongTime = SocketTime::seconds();
        }
    }
}

host::Routine ConnectionManager::takePulse(Pulse& pulse) {
    // A PingTimeout of 4 gives a limit of 5 seconds; without one it is 3.
    const double limit = m_config->PingTimeout > 0 ? m_config->PingTimeout + 1 : 3;
    // A retry count of 2 allows three pings in all, and a negative one is taken as 0.
    for (int retriesLeft = std::max(0, m_config->PingFailureRetryCount);; --retriesLeft) {
        // Shared with the callback, which may still be called after this routine has ended.
        const auto answer = std::make_shared<std::optional<bool>>();
        if (!m_client.TryBeginPing([answer](bool alive) { *answer = alive; })) {
            // A ping that could not begin on a connected socket proves nothing about the
            // connection.
            pulse = m_client.IsConnected() ? Pulse::Unknown : Pulse::Lost;
            co_return;
        }
        // Without an answer of either kind the socket itself hangs, and another ping would too
        const double startedAt = SocketTime::seconds();
        while (!*answer && SocketTime::seconds() - startedAt < limit) {
            co_await nextFrame();
            if (!m_keepConnect) {
                pulse = Pulse::Abandoned;
                co_return;
            }
        }
        // The optional has three states: empty is no answer yet, false a failed ping, true a good
        // one. Comparing with true leaves out the first two, and `!*answer` below finds only the
        // empty one.
        if (*answer == true) {
            pulse = Pulse::Alive;
            co_return;
        }
        if (!*answer || retriesLeft == 0) {
            pulse = Pulse::Lost;
            co_return;
        }
        co_await realSeconds(orDefault(m_config->PingFailureRetryInterval, 1));
        if (!m_keepConnect || !m_client.IsConnected()) {
            pulse = Pulse::Abandoned;
            co_return;
        }
    }
}

// Pings at once instead of waiting for the loop's next interval. A connection that is not
// authenticated, or not there, goes straight to a reconnect.
void ConnectionManager::ProbeAfterResume() {
    if (!m_keepConnect || m_isReconnecting) return;
    const double now = SocketTime::seconds();
    // Calls less than a second after the last probe are dropped.
    if (now - m_lastResumeProbeAt < 1) return;
    m_lastResumeProbeAt = now;
    if (!isEstablished()) return StartReconnect();
    const bool started = m_client.TryBeginPing([this](bool alive) {
        // The answer comes later, when the connection may no longer be wanted or a run may have
        // begun, so both are checked again.
        if (!alive && m_keepConnect && !m_isReconnecting) StartReconnect();
    });
    if (!started && !m_client.IsConnected()) StartReconnect();
}

// Reconnecting

void ConnectionManager::noteConnectionLost() {
    if (m_authenticatedAt < 0) return;
    // The exchange makes each authenticated connection count once. One that lasted 3 seconds
    // raises the count, one of 5 or more sets it back to 0.
    const double lasted = SocketTime::seconds() - std::exchange(m_authenticatedAt, -1);
    m_shortConnections = lasted < ShortConnectionSeconds ? m_shortConnections + 1 : 0;
}

// Slows down a connection that is accepted and soon lost again, where each success would otherwise
// reset the backoff. With a minimum of 1, a multiplier of 2 and a maximum of 30, two short
// connections give 1 second, three give 2, four give 4, and seven give 30 in place of 32.
double ConnectionManager::firstDelay() const {
    if (m_shortConnections < 2) return 0;
    return std::min<double>(m_config->MaxReconnectDelay,
                            m_config->MinReconnectDelay *
                                std::pow(m_config->BackoffMultiplier, m_shortConnections - 2));
}

// Returns the present delay and stores the next one. With a minimum of 1, a multiplier of 2 and a
// maximum of 5, the calls return 1, 2, 4, 5, 5. A multiplier below 1 cannot bring it under the
// minimum.
double ConnectionManager::nextReconnectDelay() {
    const double delay = m_currentReconnectDelay;
    const double next = delay * m_config->BackoffMultiplier;
    m_currentReconnectDelay = next < m_config->MinReconnectDelay
                                  ? m_config->MinReconnectDelay
                                  : std::min<double>(next, m_config->MaxReconnectDelay);
    return delay;
}

void ConnectionManager::StartReconnect(bool resetAttempts) {
    if (!m_keepConnect) return;
    if (m_isReconnecting) {
        VelkLog::Log(
            QStringLiteral("[ConnectionManager] Reconnect already running — duplicate start ignored."));
        return;
    }
    // A client that was taken over is not reconnected; listeners are only told.
    if (m_client.IsTakenOver()) {
        emit OnTakenOver();
        return;
    }
    // Has to come before the loop starts, as firstDelay reads the count that this updates.
    noteConnectionLost();
    // Set before the signals and the Close below, so that a call made from one of their listeners
    // is refused as a duplicate.
    m_isReconnecting = true;
    if (resetAttempts) {
        m_reconnectAttempt = 0;
        m_currentReconnectDelay = m_config->MinReconnectDelay;
        m_reconnectStartedAt = SocketTime::seconds();
        m_reconnectFailureReported = false;
        m_consecutiveTokenFailures = 0;
    }
    m_state.SetState(ConnectionState::Reconnecting);
    emit OnReconnectStarted();
    StopPingLoop();
    m_reconnectRoutine.stop();
    m_client.Close();
    // Without an active runner the loop could not go on, so the run is ended as failed and the
    // state does not stay at Reconnecting.
    if (m_runner && m_runner->object() && m_runner->object()->isActive()) {
        m_reconnectRoutine = m_runner->startRoutine([this] { return reconnectLoop(); });
        return;
    }
    VelkLog::Warning(QStringLiteral(
        "[ConnectionManager] Reconnect did not start because the coroutine runner is missing."));
    failReconnect(false);
}

// Handles failures only: when an attempt succeeds, handleAuthSuccess stops this routine while it
// waits, and the code after tryOnce is not reached.
host::Routine ConnectionManager::reconnectLoop() {
    bool loggedSaturation = false;
    while (m_keepConnect) {
        // Waiting here uses up no attempt, since the count goes up only below. The flag limits the
        // warning to one for each such wait.
        if (!m_client.HasConnectCapacity()) {
            if (!std::exchange(loggedSaturation, true))
                VelkLog::Warning(
                    QStringLiteral("[ConnectionManager] Waiting for an outstanding connect to finish."));
            co_await realSeconds(0.5);
            continue;
        }
        loggedSaturation = false;

        // The first attempt is immediate unless recent connections were short; later ones follow
        // the backoff.
        const double delay = ++m_reconnectAttempt == 1 ? firstDelay() : nextReconnectDelay();
        VelkLog::Log(QStringLiteral("[ConnectionManager] Reconnect attempt %1/%2, delay=%3s")
                         .arg(m_reconnectAttempt)
                         .arg(m_config->MaxReconnectAttempts)
                         .arg(delay, 0, 'f', 2));
        emit OnReconnectAttempt(m_reconnectAttempt);
        if (delay > 0) co_await realSeconds(delay);
        if (!m_keepConnect) co_return;

        if (TokenRefreshRoutineProvider) {
            // A refresh that throws does not end the run: the attempt goes on with the credentials
            // there are.
            try {
                co_await TokenRefreshRoutineProvider();
            } catch (const std::exception& error) {
                VelkLog::Error(QStringLiteral("[ConnectionManager] Token refresh failed: ") + error.what());
            }
        }
        // Failures that ReportTokenRefreshResult counted during the refresh can reach the limit,
        // and then no connection is tried.
        if (isTokenFailureLimitReached()) {
            VelkLog::Error(QStringLiteral(
                "[ConnectionManager] Token refresh failed too many times. Login is required."));
            failReconnect(true);
            co_return;
        }

        m_client.Close();
        co_await nextFrame();
        Attempt result = Attempt::Failed;
        co_await tryOnce(result);
        // Nothing is left to report: for missing credentials tryOnce has already called
        // failReconnect, and for a takeover the signal is out.
        if (result == Attempt::Abandoned) co_return;
        if (result == Attempt::Rejected && isTokenFailureLimitReached()) {
            VelkLog::Error(QStringLiteral(
                "[ConnectionManager] Authentication failed too many times. Login is required."));
            failReconnect(true);
            co_return;
        }

        VelkLog::Warning(
            QStringLiteral("[ConnectionManager] Reconnect attempt %1 failed.").arg(m_reconnectAttempt));
        // Both this limit and the number of attempts are checked after a failure, so neither cuts
        // off an attempt under way.
        if (SocketTime::seconds() - m_reconnectStartedAt >= m_config->MaxReconnectLifetime) {
            VelkLog::Error(QStringLiteral("[ConnectionManager] Reconnect lifetime (%1s) exceeded.")
                               .arg(m_config->MaxReconnectLifetime, 0, 'f', 0));
            failReconnect(false);
            co_return;
        }
        if (m_reconnectAttempt >= m_config->MaxReconnectAttempts) {
            VelkLog::Error(QStringLiteral("[ConnectionManager] All reconnect attempts failed."));
            failReconnect(false);
            co_return;
        }
        // tryOnce may have changed the state to Connecting.
        m_state.SetState(ConnectionState::Reconnecting);
    }
}

// Leaves `result` at the caller's Failed unless it learns something more exact.
host::Routine ConnectionManager::tryOnce(Attempt& result) {
    QString url;
    try {
        // Built anew for each attempt, because the address holds the time and the credentials may
        // just have been renewed.
        url = m_authHandler.BuildCurrentAuthUrl(m_config->Url);
    } catch (const std::logic_error& error) {
        VelkLog::Error(QStringLiteral("[ConnectionManager] Reconnect auth context missing: ") + error.what());
        failReconnect(true);
        result = Attempt::Abandoned;
        co_return;
    }
    // Set before Connect, so that a result signalled during the call is not overwritten.
    m_waitingForConnectResult = m_reconnectAuthPending = true;
    m_authFailedThisAttempt = false;
    if (!m_client.Connect(url)) {
        m_waitingForConnectResult = m_reconnectAuthPending = false;
        VelkLog::Warning(
            QStringLiteral("[ConnectionManager] Reconnect attempt %1 could not start because socket is "
                           "still active.")
                .arg(m_reconnectAttempt));
        co_return;
    }
    m_state.SetState(ConnectionState::Connecting);
    const double startedAt = SocketTime::seconds();
    // Ends early on a result, which is noticed within about 0.2 seconds.
    while (m_waitingForConnectResult && SocketTime::seconds() - startedAt < m_config->ConnectTimeout)
        co_await realSeconds(0.2);
    m_waitingForConnectResult = false;
    if (m_client.IsConnected()) {
        co_await awaitAuthentication(result);
    } else {
        m_client.AbandonStaleConnect();
    }
    // An answer that arrives after this no longer counts for the attempt.
    m_reconnectAuthPending = false;
}

host::Routine ConnectionManager::awaitAuthentication(Attempt& result) {
    // The answer itself ends the run, and with it this routine: see handleAuthSuccess
    VelkLog::Log(QStringLiteral("[ConnectionManager] Socket reconnected, waiting for auth response..."));
    const double limit = orDefault(m_config->AuthTimeout, 10);
    const double startedAt = SocketTime::seconds();
    // Stops on a refusal too, since handleAuthFailed clears the pending flag.
    while (m_reconnectAuthPending && m_client.IsConnected() && SocketTime::seconds() - startedAt < limit) {
        co_await realSeconds(0.5);
        if (!m_keepConnect) {
            result = Attempt::Abandoned;
            co_return;
        }
    }
    // Comes before the other cases, which would lead to another attempt.
    if (m_client.IsTakenOver()) {
        result = Attempt::Abandoned;
        emit OnTakenOver();
        co_return;
    }
    // Checked before the connection, so that a refusal still counts as one when the socket has
    // closed after it.
    if (m_authFailedThisAttempt) {
        VelkLog::Warning(
            QStringLiteral("[ConnectionManager] Auth rejected. Retrying with the current backoff."));
        result = Attempt::Rejected;
    } else if (!m_client.IsConnected()) {
        VelkLog::Warning(QStringLiteral(
            "[ConnectionManager] Connection lost during auth — closing and retrying reconnect."));
    } else {
        VelkLog::Warning(QStringLiteral("[ConnectionManager] Auth timeout after %1s — closing and retrying.")
                             .arg(limit, 0, 'f', 1));
    }
    m_client.Close();
}

// The time is noted for a first connection as well, because noteConnectionLost needs it. The rest
// applies only to an attempt that was waiting for its answer.
void ConnectionManager::handleAuthSuccess() {
    m_authenticatedAt = SocketTime::seconds();
    if (!std::exchange(m_reconnectAuthPending, false)) return;
    VelkLog::Log(QStringLiteral("[ConnectionManager] Auth succeeded after reconnect."));
    m_consecutiveTokenFailures = 0;
    m_reconnectAttempt = 0;
    // Ends the run before the signal, so that a listener may start a new one.
    endRun();
    emit OnReconnectSuccess();
}

void ConnectionManager::handleAuthFailed() {
    if (!std::exchange(m_reconnectAuthPending, false)) return;
    VelkLog::Warning(QStringLiteral(
        "[ConnectionManager] Auth failed during reconnect. The same loop will retry with backoff."));
    m_authFailedThisAttempt = true;
    // Refused logins and failed refreshes share this counter, so one of each makes two.
    ++m_consecutiveTokenFailures;
}

// Clears the flags of the run and sets the backoff to its minimum. The attempt count is left to
// the callers.
void ConnectionManager::endRun() {
    m_isReconnecting = false;
    m_reconnectStartedAt = 0;
    m_currentReconnectDelay = m_config->MinReconnectDelay;
    m_waitingForConnectResult = m_reconnectAuthPending = m_authFailedThisAttempt = false;
    m_reconnectRoutine.stop();
}

void ConnectionManager::StopReconnect() { endRun(); }

// The state is settled before the signals go out. The demand for a new login comes first, then the
// failure, if TryReportReconnectFailure lets it through.
void ConnectionManager::failReconnect(bool reauthenticationRequired) {
    endRun();
    m_reconnectAttempt = 0;
    m_state.SetState(ConnectionState::Disconnected);
    if (reauthenticationRequired) emit OnReauthenticationRequired();
    if (TryReportReconnectFailure()) emit OnReconnectFailed();
}

// With a limit of 3 the third failure in a row reaches it; a limit below 1 turns the check off.
bool ConnectionManager::isTokenFailureLimitReached() const {
    return m_config->MaxConsecutiveTokenFailures >= 1 &&
           m_consecutiveTokenFailures >= m_config->MaxConsecutiveTokenFailures;
}

// A run that attempted nothing leaves the count as it is: failed, not attempted, failed makes two.
void ConnectionManager::ReportTokenRefreshResult(bool attempted, bool succeeded) {
    if (!attempted) return;
    m_consecutiveTokenFailures = succeeded ? 0 : m_consecutiveTokenFailures + 1;
}

} // namespace Network
