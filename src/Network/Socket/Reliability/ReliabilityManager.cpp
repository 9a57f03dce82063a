/*
 * Watches reliable messages between their first write and their acknowledgement. The caller adds a
 * message, asks GetItemsToResend regularly, writes what it returns and passes acknowledgements to
 * ProcessAck. Messages past a limit leave the buffer and are reported through OnItemsDropped.
 * Incoming messages are checked separately against a bounded memory of keys.
 */
#include "Network/Socket/Reliability/ReliabilityManager.h"

#include "Logging/VelkLog.h"
#include "Network/Socket/Core/SocketConfig.h"

namespace Network {

QString nameOf(ReliableDropReason reason) {
    switch (reason) {
    case ReliableDropReason::Ttl:
        return QStringLiteral("Ttl");
    case ReliableDropReason::MaxRetry:
        return QStringLiteral("MaxRetry");
    case ReliableDropReason::QueueCapacity:
        return QStringLiteral("QueueCapacity");
    case ReliableDropReason::QueuedTtl:
        return QStringLiteral("QueuedTtl");
    case ReliableDropReason::FinalReconnectFailure:
        return QStringLiteral("FinalReconnectFailure");
    case ReliableDropReason::Logout:
        return QStringLiteral("Logout");
    }
    return QString::number(int(reason));
}

// The send count starts at 0, so the message is due at the next GetItemsToResend, whatever the
// interval.
void ReliabilityManager::TrackReliable(const ObjectForSend& message) {
    m_sendBuffer.Add(std::make_shared<SendBufferItem>(message));
}

void ReliabilityManager::EnqueueReliable(const ObjectForSend& message) {
    auto item = std::make_shared<SendBufferItem>(message);
    // Counts the write already made, so the first repeat waits a full ResendInterval.
    item->MarkSent();
    m_sendBuffer.Add(std::move(item));
}

// Returned items are not marked as sent here: the caller must call MarkSent for each write, or
// they stay due and their count never reaches the limit.
ReliabilityManager::Items ReliabilityManager::GetItemsToResend() {
    Items due, expired, exhausted;
    for (const SendBuffer::Item& item : m_sendBuffer.GetAll()) {
        // Age is tested first, so an item past both limits is reported as Ttl.
        if (item->IsExpired(m_config->MessageTTL)) {
            VelkLog::Warning(
                QStringLiteral("[ReliabilityManager] Reliable send expired (TTL=%1s) | RequestIndex=%2, "
                               "Age=%3s, SendCount=%4")
                    .arg(m_config->MessageTTL)
                    .arg(item->Key().RequestIndex)
                    .arg(item->Age(), 0, 'f', 1)
                    .arg(item->SendCount()));
            expired.push_back(item);
        } else if (!item->IsMaxRetryExceeded(m_config->MaxResendAttempts)) {
            if (item->IsDue(m_config->ResendInterval)) due.push_back(item);
        } else {
            VelkLog::Warning(
                QStringLiteral("[ReliabilityManager] Reliable send exceeded max attempts (Max=%1) | "
                               "RequestIndex=%2, SendCount=%3")
                    .arg(m_config->MaxResendAttempts)
                    .arg(item->Key().RequestIndex)
                    .arg(item->SendCount()));
            exhausted.push_back(item);
        }
    }
    drop(expired, ReliableDropReason::Ttl);
    drop(exhausted, ReliableDropReason::MaxRetry);
    return due;
}

// Items leave the buffer before the callback runs, so a callback that reads the buffer no longer
// finds them.
void ReliabilityManager::drop(const Items& items, ReliableDropReason reason) {
    if (items.empty()) return;
    m_sendBuffer.RemoveItems(items);
    if (OnItemsDropped) OnItemsDropped(items, reason);
}

void ReliabilityManager::ProcessAck(const ObjectForSend& acknowledgement) {
    if (acknowledgement.isAcknowledgement()) m_sendBuffer.RemoveAcked(WireKey(acknowledgement));
}

// The set answers the lookup and the queue keeps the order of arrival; both must hold the same
// keys. The 501st key pushes out the oldest, and a repeat does not renew its place.
bool ReliabilityManager::IsDuplicate(const ObjectForSend& message) {
    const WireKey key(message);
    if (!m_receivedKeys.insert(key).second) return true;
    m_receivedIdQueue.push_back(key);
    if (m_receivedIdQueue.size() > MaxReceivedIds) {
        m_receivedKeys.erase(m_receivedIdQueue.front());
        m_receivedIdQueue.pop_front();
    }
    return false;
}

void ReliabilityManager::SuspendTtl() {
    for (const SendBuffer::Item& item : m_sendBuffer.GetAll())
        item->SuspendTtl();
}

void ReliabilityManager::ResumeTtl() {
    for (const SendBuffer::Item& item : m_sendBuffer.GetAll())
        item->ResumeTtl();
}

// Pending messages vanish without a call to OnItemsDropped.
void ReliabilityManager::Clear() {
    m_sendBuffer.Clear();
    m_receivedKeys.clear();
    m_receivedIdQueue.clear();
}

} // namespace Network
