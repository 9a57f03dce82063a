/*
 * Keeps m_count samples in a ring from m_first on, wrapping at its end. write appends, while read
 * and take remove from the front through copyOut, which needs the lock held and at least `count`
 * samples there.
 */
#include "Domain/Voice/Client/SampleQueue.h"

#include <algorithm>
#include <cmath>

void SampleQueue::write(const float* samples, int count) {
    const std::lock_guard lock(m_mutex);
    const int size = int(m_ring.size());
    if (count > size) {
        samples += count - size;
        count = size;
    }
    // Makes room by dropping the oldest: with a size of 10, 8 waiting and 5 new, the surplus is 3,
    // so 5 old ones stay and the ring ends up full.
    if (const int surplus = m_count + count - size; surplus > 0) {
        m_first = (m_first + size_t(surplus)) % m_ring.size();
        m_count -= surplus;
    }
    for (int i = 0; i < count; ++i)
        m_ring[(m_first + size_t(m_count + i)) % m_ring.size()] = samples[i];
    m_count += count;
}

void SampleQueue::copyOut(float* samples, int count) {
    for (int i = 0; i < count; ++i)
        samples[i] = m_ring[(m_first + size_t(i)) % m_ring.size()];
    m_first = (m_first + size_t(count)) % m_ring.size();
    m_count -= count;
}

void SampleQueue::read(float* samples, int count) {
    const std::lock_guard lock(m_mutex);
    m_lastRead.start();
    // Once dry, it stays silent until the cushion has gathered, even if a few samples are there.
    if (m_isDry && m_count >= m_cushion) m_isDry = false;
    const int available = m_isDry ? 0 : std::min(count, m_count);
    copyOut(samples, available);
    if (available > 0) m_last = samples[available - 1];
    // A read that falls short starts the wait for the cushion again.
    if (available < count) m_isDry = true;
    // Dies away instead of breaking off, which would click
    std::generate(samples + available, samples + count,
                  [this] { return m_last = std::abs(m_last) < 1e-5f ? 0 : m_last * 0.98f; });
}

bool SampleQueue::take(float* samples, int count) {
    const std::lock_guard lock(m_mutex);
    if (m_count < count) return false;
    copyOut(samples, count);
    return true;
}

void SampleQueue::clear() {
    const std::lock_guard lock(m_mutex);
    m_count = 0;
}

bool SampleQueue::isRead() const {
    const std::lock_guard lock(m_mutex);
    return m_lastRead.isValid() && !m_lastRead.hasExpired(1000);
}
