/*
 * Ends a result once and tells those who wait for it. The first finish() stores the outcome under
 * the mutex, and a later one returns false without calling `store`.
 */
#include "Host/Tasks/Completion.h"

namespace host {

bool CompletionState::isDone() const {
    const std::lock_guard lock(m_mutex);
    return m_done;
}

void CompletionState::rethrow() const {
    std::exception_ptr error;
    {
        const std::lock_guard lock(m_mutex);
        error = m_error;
    }
    if (error) std::rethrow_exception(error);
}

bool CompletionState::fail(std::exception_ptr error) {
    return finish([&] { m_error = std::move(error); });
}

bool CompletionState::finish(const std::function<void()>& store) {
    std::map<quint64, std::function<void()>> waiters;
    {
        const std::lock_guard lock(m_mutex);
        if (m_done) return false;
        store();
        m_done = true;
        // Taken out under the mutex but called after it is released, in the order they were added,
        // so a waiter may use this state again.
        waiters.swap(m_waiters);
    }
    for (const auto& [id, waiter] : waiters)
        waiter();
    return true;
}

quint64 CompletionState::addWaiter(std::function<void()> waiter) {
    {
        const std::lock_guard lock(m_mutex);
        if (!m_done) {
            m_waiters.emplace(++m_lastId, std::move(waiter));
            return m_lastId;
        }
    }
    waiter();
    // Numbers start at 1, so passing this 0 to removeWaiter() does nothing.
    return 0;
}

void CompletionState::removeWaiter(quint64 id) {
    const std::lock_guard lock(m_mutex);
    m_waiters.erase(id);
}

} // namespace host
