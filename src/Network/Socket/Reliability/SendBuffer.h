#pragma once

#include "Core/Records/ObjectForSend.h"

#include <memory>
#include <vector>

namespace Network {

//! What tells one message from all others.
struct WireKey {
    int RequestIndex = 0;
    qint64 SendDateTimeTicks = 0;

    WireKey() = default;
    WireKey(int index, qint64 ticks) : RequestIndex(index), SendDateTimeTicks(ticks) {}
    explicit WireKey(const ObjectForSend& message)
        : WireKey(message.requestIndex, message.sendDateTime.ticks()) {}
    auto operator<=>(const WireKey&) const = default;
};

//! A reliable message that waits for its acknowledgement. Times are seconds of SocketTime.
class SendBufferItem {
public:
    explicit SendBufferItem(const ObjectForSend& message);

    const ObjectForSend& Message() const { return m_message; }
    WireKey Key() const { return WireKey(m_message); }
    //! Times it was written to the wire.
    int SendCount() const { return m_sendCount; }
    void MarkSent();
    //! Whether it was not written within the last `seconds`.
    bool IsDue(double seconds) const;

    //! Its age without the time for which its life was suspended.
    double Age() const;
    double TotalAge() const;
    //! Never for a limit of 0 or less.
    bool IsExpired(double ttlSeconds) const { return ttlSeconds > 0 && Age() >= ttlSeconds; }
    bool IsMaxRetryExceeded(int maxRetryAttempts) const { return m_sendCount >= maxRetryAttempts; }
    void SuspendTtl();
    void ResumeTtl();

private:
    ObjectForSend m_message;
    int m_sendCount = 0;
    double m_lastSendTime = 0;
    double m_createdTime;
    double m_ttlSuspended = 0;
    std::optional<double> m_suspendStarted;
};

//! The reliable messages that are not acknowledged yet, in the order they were sent. Main thread only.
class SendBuffer {
public:
    using Item = std::shared_ptr<SendBufferItem>;
    struct Pressure {
        int Count = 0;
        double OldestAgeSeconds = 0;
        qint64 ApproxBytes = 0;
    };

    void Add(Item item) { m_items.push_back(std::move(item)); }
    void RemoveAcked(WireKey key);
    void RemoveItems(const std::vector<Item>& items);
    //! A copy, which stays as it is.
    std::vector<Item> GetAll() const { return m_items; }
    Item Find(WireKey key) const;
    int Count() const { return int(m_items.size()); }
    Pressure ReadPressure() const;
    void Clear() { m_items.clear(); }

private:
    std::vector<Item> m_items;
};

} // namespace Network
