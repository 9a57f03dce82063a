#pragma once

#include "Network/Api/WebApi/ApiContext.h"
#include "Network/Socket/Auth/AuthHandler.h"
#include "Network/Socket/Auth/TokenRefresh.h"
#include "Network/Socket/Core/ConnectionManager.h"
#include "Network/Socket/Core/SocketClient.h"
#include "Network/Socket/Core/SocketState.h"
#include "Network/Socket/Observers/SocketObserverRegistry.h"
#include "Network/Socket/Reliability/ReliabilityManager.h"

namespace Network {

//! The real-time connection, as the app uses it.
//!
//! Reliable messages reach the server once and in the order they were sent, through any number of lost
//! connections; those that are given up are reported. Received messages go to the observer registry, each
//! once. Main thread only; nothing here throws except Instance() too early.
class SocketService : public QObject, public AccountSocket {
    Q_OBJECT

public:
    //! What the service works with besides its settings. Without a transport it makes one of its own.
    struct Parts {
        TokenAccess tokens;
        std::unique_ptr<WebSocketTransport> transport;
    };

    //! Creates the app's service; its waits are routines of `runner`.
    static void Initialize(const SocketConfig& config, host::SceneComponent* runner, Parts parts = {});
    //! Throws std::logic_error before Initialize and after Shutdown.
    static SocketService& Instance();
    static bool IsInitialized();
    static void Shutdown();

    SocketService(const SocketConfig& config, host::SceneComponent* runner, Parts parts);
    ~SocketService() override;
    //! Ends the connection; afterwards nothing works any more.
    void Dispose();

    //! Opens the connection of a signed-in user and keeps it. Only from the disconnected state.
    void Connect(const QString& token, const QString& refreshToken, int userId) override;
    void ConnectAsGuest(const QString& guestId);
    //! Closes the connection for good, as at logout.
    void Disconnect() override;

    //! Another account is signed in: late results of the present one are void.
    void InvalidateAccountSession() override;
    int AccountGeneration() const override { return m_accountGeneration; }

    //! Numbers and stamps the message and sends it. Without a connection a reliable one waits for the next.
    void Send(const ObjectForSend& objectForSend, bool reliable = true);
    void SendUnreliable(const ObjectForSend& objectForSend) { Send(objectForSend, false); }

    //! One frame's work.
    void Update();
    //! To be called when the app returns to the front: the connection may have died meanwhile.
    void ProbeConnectionAfterResume();

    bool IsReconnecting() const { return m_connectionManager.IsReconnecting(); }
    SocketState& State() { return m_state; }
    AuthHandler& Auth() { return m_authHandler; }
    SocketObserverRegistry& ObserverRegistry() { return m_observerRegistry; }

signals:
    //! All attempts failed; the connection is given up.
    void OnReconnectFailed();
    void OnReauthenticationRequired();
    //! The account is in use on another device. The connection is closed as by Disconnect().
    void OnTakenOver();
    void OnReliableMessagesDropped(const Network::ReliableDropReport& report);

private:
    struct PendingSend {
        ObjectForSend Message;
        double CreatedAt; //!< in seconds of SocketTime
    };

    bool mayConnect(const char* what) const;
    void open();
    void startInitialConnectWatch();
    host::Routine watchInitialConnect();

    // Sending
    bool isOnline() const;
    ObjectForSend stamped(const ObjectForSend& message);
    bool write(const ObjectForSend& message);
    void holdBack(const ObjectForSend& message);
    void expirePendingSends();
    void drainBacklog();
    void applyWireResult(const WireSendResult& result);
    void checkBufferPressure();
    host::Routine resendLoop();
    int sendsPerFrame() const;
    void onItemsDropped(const ReliabilityManager::Items& items, ReliableDropReason reason);
    void dropAllReliable(std::optional<ReliableDropReason> reason);

    // Receiving
    void onMessage(const ObjectForSend& message);
    void acknowledge(const ObjectForSend& message);
    void logInbound(const QString& tag, const ObjectForSend& message, bool isDuplicate = false);

    // Events of the connection
    void onConnected();
    void onAuthenticated();
    void onAuthFailed(const QString& reason);
    void onDisconnected(const QString& reason);
    void onPongTimeout();
    void onReconnectFailed();
    void onTakenOver();
    void suspend();
    void checkReconnectWatchdog();

    const std::shared_ptr<const SocketConfig> m_config;
    const host::Ref<host::SceneComponent> m_runner;
    SocketState m_state;
    SocketClient m_client;
    AuthHandler m_authHandler;
    ConnectionManager m_connectionManager;
    SendBuffer m_sendBuffer;
    ReliabilityManager m_reliabilityManager;
    SocketObserverRegistry m_observerRegistry;
    TokenRefresh m_tokenRefresh;

    int m_requestCounter = 1;
    int m_receiveNewCounter = 0, m_receiveDuplicateCounter = 0;
    host::RoutineHandle m_resendLoop, m_initialConnectWatch;
    double m_bufferWarnedAt = -1;
    int m_accountGeneration = 0;
    bool m_isShuttingDown = false, m_disposed = false;

    // What must be written before any new reliable message, so that none overtakes another: first these
    // messages of the send buffer, then those that were never sent
    std::deque<WireKey> m_rewrites;
    std::deque<PendingSend> m_pendingSends;
    std::set<WireKey> m_wireInFlight; //!< queued for writing, result not yet known
};

//! Calls `listener` whenever the connection is there (again), for as long as `context` lives.
void onEachConnection(QObject* context, const std::function<void()>& listener);
//! The same for the next one alone: to try again what the lost connection has spoilt.
void onNextConnection(QObject* context, const std::function<void()>& listener);

} // namespace Network
