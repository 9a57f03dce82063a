#pragma once

#include "Network/Socket/Reliability/SendBuffer.h"

#include <deque>
#include <functional>
#include <set>

namespace Network {

struct SocketConfig;

enum class ReliableDropReason : int {
    Ttl = 0,                   //!< not acknowledged in time
    MaxRetry = 1,              //!< written as often as allowed, without an acknowledgement
    QueueCapacity = 2,         //!< too many were held back; the oldest went
    QueuedTtl = 3,             //!< held back for too long
    FinalReconnectFailure = 4, //!< reconnecting was given up
    Logout = 5,
};
QString nameOf(ReliableDropReason reason);

//! Reliable messages that were given up. Some of them may have arrived: only the acknowledgement is missing.
struct ReliableDropReport {
    ReliableDropReason Reason;
    int Count;
};

//! Decides which sent messages to write again and which to give up, and recognises messages that arrive
//! again.
class ReliabilityManager {
public:
    using Items = std::vector<SendBuffer::Item>;

    ReliabilityManager(SendBuffer& buffer, std::shared_ptr<const SocketConfig> config)
        : m_sendBuffer(buffer), m_config(std::move(config)) {}

    void TrackReliable(const ObjectForSend& message);
    //! The same for a message that has just been written once.
    void EnqueueReliable(const ObjectForSend& message);
    //! What is due for another write, oldest first. Gives up what has reached a limit.
    Items GetItemsToResend();
    void ProcessAck(const ObjectForSend& acknowledgement);
    //! Whether the message is among the last ones received; it is from now on.
    bool IsDuplicate(const ObjectForSend& message);

    //! Stops the life of all buffered messages while there is no connection.
    void SuspendTtl();
    void ResumeTtl();
    //! Forgets sent and received messages.
    void Clear();

    std::function<void(const Items&, ReliableDropReason)> OnItemsDropped;

private:
    static constexpr size_t MaxReceivedIds = 500;

    void drop(const Items& items, ReliableDropReason reason);

    SendBuffer& m_sendBuffer;
    const std::shared_ptr<const SocketConfig> m_config;
    std::set<WireKey> m_receivedKeys;
    std::deque<WireKey> m_receivedIdQueue;
};

} // namespace Network
