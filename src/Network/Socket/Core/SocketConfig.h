#pragma once

#include <QString>

#include <memory>
#include <optional>

namespace Network {

//! Every setting of the socket client. Durations are seconds of real time unless they say otherwise.
//! Read-only once the service has it.
struct SocketConfig {
    QString Url; //!< of the endpoint, with its path; set by the bootstrap

    // Heartbeat
    float PingInterval = 10;
    int PingFailureRetryCount = 3; //!< further pings after a failed one
    float PingFailureRetryInterval = 1;
    float PingTimeout = 2;
    bool AppLevelPingEnabled = false; //!< also watches the server's own signs of life
    float PongTimeout = 30;           //!< their age that is worth a warning

    // Reconnecting
    float MinReconnectDelay = 0.5;
    float MaxReconnectDelay = 5;
    float BackoffMultiplier = 1.5;
    int MaxReconnectAttempts = 50;    //!< of one run
    float MaxReconnectLifetime = 300; //!< of one run
    float ConnectTimeout = 15;        //!< for a socket to open
    float AuthTimeout = 10;           //!< from there to the server's answer
    float TokenRefreshTimeout = 10;
    int MaxConsecutiveTokenFailures = 10; //!< then a new login is needed; below 1: no limit

    // Work done in one frame
    int MaxInboundMessagesPerFrame = 4;
    int MaxOutboundSendsPerFrame = 4; //!< of held and repeated messages
    int MaxPingResultsPerFrame = 8;
    int MaxLifecycleActionsPerFrame = 8;
    int MaxLifecycleMillis = 2;

    // Queues. A depth is only warned about; below 1: never
    int OutboundQueueCapacity = 32;
    int MaxInboundQueueDepth = 0;
    int MaxSendBufferItems = 0;

    // Reliable messages
    float ResendInterval = 1;
    int MaxResendAttempts = 3;
    float MessageTTL = 30; //!< for the acknowledgement
    bool PauseReliableTtlWhileDisconnected = true;
    bool QueueReliableSendsDuringReconnect = true;
    int MaxQueuedSendsDuringReconnect = 200;
    float QueuedSendTTL = 300;
    bool ClearQueuedSendsOnFinalReconnectFailure = true;
    bool ClearQueuedSendsOnLogout = true;
    bool DuplicateAckEnabled = false; //!< sends every acknowledgement twice

    // Observers
    bool ReplayPausedLifecycleEvents = true;
    int PausedLifecycleEventCapacity = 32;

    //! Kept for stored settings: certificates must be valid whatever it says.
    bool AllowInvalidCertificates = false;
    bool LogWirePayloads = false; //!< a line for each message, without its content
    bool LogWireJson = false;     //!< with its content

    SocketConfig Clone() const { return *this; }
};

//! The settings as the app ships them.
struct SocketConfigAsset {
    std::optional<SocketConfig> config = SocketConfig();

    //! Here a message is repeated for as long as it lives: a dead link takes up to 20 seconds to notice, and
    //! no move may be given up before that.
    static std::shared_ptr<SocketConfigAsset> Shipped() {
        auto asset = std::make_shared<SocketConfigAsset>();
        asset->config->MaxResendAttempts = 60;
        return asset;
    }
};

} // namespace Network
