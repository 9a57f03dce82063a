/*
 * Passes items between threads, with the mutex held just for the single push, take or clear. A
 * reader never waits for an item: take gives an empty optional when there is none.
 */
#pragma once

#include <deque>
#include <mutex>
#include <optional>

namespace Network {

//! First in, first out, between threads.
template <class T>
class LockedQueue {
public:
    void push(T item) {
        const std::lock_guard lock(m_mutex);
        m_items.push_back(std::move(item));
    }
    std::optional<T> take() {
        const std::lock_guard lock(m_mutex);
        if (m_items.empty()) return {};
        // Moved out first, because pop_front destroys the element.
        std::optional<T> first(std::move(m_items.front()));
        m_items.pop_front();
        return first;
    }
    void clear() {
        std::deque<T> dropped; // destroyed outside the lock
        const std::lock_guard lock(m_mutex);
        dropped.swap(m_items);
    }

private:
    std::mutex m_mutex;
    std::deque<T> m_items;
};

} // namespace Network
