/*
 * Stores messages awaiting acknowledgement, with the write counts and times that decide when they
 * are repeated or given up. Items are shared pointers, so a list from GetAll stays usable after
 * the buffer drops them.
 */
#include "Network/Socket/Reliability/SendBuffer.h"

#include "Network/Socket/Core/SocketTime.h"

namespace Network {

SendBufferItem::SendBufferItem(const ObjectForSend& message)
    : m_message(message), m_createdTime(SocketTime::seconds()) {}

void SendBufferItem::MarkSent() {
    ++m_sendCount;
    m_lastSendTime = SocketTime::seconds();
}

bool SendBufferItem::IsDue(double seconds) const {
    return m_sendCount == 0 || SocketTime::seconds() - m_lastSendTime >= seconds;
}

double SendBufferItem::TotalAge() const { return SocketTime::seconds() - m_createdTime; }

// Created at 100 and suspended from 110 to 130, an item has at 140 a total age of 40 and an age of
// 20. A suspension still running is subtracted too, so the age stands still.
double SendBufferItem::Age() const {
    const double pending = m_suspendStarted ? SocketTime::seconds() - *m_suspendStarted : 0;
    return TotalAge() - m_ttlSuspended - pending;
}

void SendBufferItem::SuspendTtl() {
    // A repeated call keeps the first start, so no suspended time is lost.
    if (!m_suspendStarted) m_suspendStarted = SocketTime::seconds();
}

void SendBufferItem::ResumeTtl() {
    if (m_suspendStarted) m_ttlSuspended += SocketTime::seconds() - *m_suspendStarted;
    m_suspendStarted.reset();
}

void SendBuffer::RemoveAcked(WireKey key) {
    std::erase_if(m_items, [&](const Item& item) { return item->Key() == key; });
}

// Compares pointers, not keys.
void SendBuffer::RemoveItems(const std::vector<Item>& items) {
    std::erase_if(m_items, [&](const Item& item) {
        return std::find(items.begin(), items.end(), item) != items.end();
    });
}

SendBuffer::Item SendBuffer::Find(WireKey key) const {
    const auto found =
        std::find_if(m_items.begin(), m_items.end(), [&](const Item& item) { return item->Key() == key; });
    return found == m_items.end() ? nullptr : *found;
}

SendBuffer::Pressure SendBuffer::ReadPressure() const {
    Pressure pressure{.Count = Count()};
    for (const Item& item : m_items) {
        pressure.OldestAgeSeconds = std::max(pressure.OldestAgeSeconds, item->TotalAge());
        // A flat 64 per message, plus two bytes for each UTF-16 unit of its payloads.
        pressure.ApproxBytes += 64;
        for (const QString& payload : item->Message().objectData)
            pressure.ApproxBytes += 2 * payload.size();
    }
    return pressure;
}

} // namespace Network
