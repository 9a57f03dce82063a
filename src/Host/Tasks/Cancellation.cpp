/*
 * Runs registered callbacks once when work is cancelled. Sources, tokens and callback handles
 * share one state, whose mutex guards the callback map but is never held while a callback runs.
 * Linked sources and timers capture that state instead of the source, so a source can be moved
 * freely.
 */
#include "Host/Tasks/Cancellation.h"

#include "Host/Log/Log.h"

#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

namespace host {

class CancellationState {
public:
    bool isCancelled() const { return m_cancelled.load(std::memory_order_acquire); }

    void cancel() {
        std::unique_lock lock(m_mutex);
        // Set under the mutex, so add() either gets its callback into the map before the loop
        // below or sees the flag. A second call returns here, even while the first is still
        // running callbacks.
        if (m_cancelled.exchange(true)) return;
        m_thread = std::this_thread::get_id();
        while (!m_callbacks.empty()) {
            // The lowest number is the oldest registration. Taking it out of the map first lets
            // the callback add or remove others.
            auto callback = m_callbacks.extract(m_callbacks.begin());
            m_running = callback.key();
            lock.unlock();
            call(callback.mapped());
            // What it captured may remove other callbacks, so it goes while nothing is locked
            callback = {};
            lock.lock();
            m_running = 0;
            m_finished.notify_all();
        }
    }

    //! The callback's number, or 0 when it was called at once.
    quint64 add(std::function<void()>& callback) {
        {
            const std::lock_guard lock(m_mutex);
            if (!m_cancelled) {
                m_callbacks.emplace(++m_lastId, std::move(callback));
                return m_lastId;
            }
        }
        call(callback);
        return 0;
    }

    void remove(quint64 id) {
        std::unique_lock lock(m_mutex);
        if (const auto callback = m_callbacks.extract(id)) {
            // Destroying the captured objects may lead back into remove(), which would lock the
            // same mutex again.
            lock.unlock(); // before `callback` goes
            return;
        }
        // Waits only if this very callback is running on another thread. On the cancelling thread
        // the wait would never end, as a callback may be removing itself.
        if (m_thread != std::this_thread::get_id()) m_finished.wait(lock, [&] { return m_running != id; });
    }

private:
    static void call(const std::function<void()>& callback) {
        // One callback that throws must not keep the later ones from running.
        try {
            callback();
        } catch (...) {
            logException(std::current_exception(), QStringLiteral("A cancellation callback failed"));
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_finished;
    std::map<quint64, std::function<void()>> m_callbacks;
    std::atomic<bool> m_cancelled = false;
    std::thread::id m_thread;
    quint64 m_running = 0;
    quint64 m_lastId = 0;
};

CancellationCallback& CancellationCallback::operator=(CancellationCallback&& other) noexcept {
    if (this != &other) {
        reset();
        m_state = std::move(other.m_state);
        m_id = other.m_id;
    }
    return *this;
}

void CancellationCallback::reset() {
    if (const auto state = std::exchange(m_state, nullptr)) state->remove(m_id);
}

bool CancellationToken::isCancelled() const { return m_state && m_state->isCancelled(); }

void CancellationToken::throwIfCancelled() const {
    if (isCancelled()) throw Cancelled();
}

CancellationCallback CancellationToken::onCancel(std::function<void()> callback) const {
    if (!m_state) return {};
    const quint64 id = m_state->add(callback);
    // 0 means the callback has already run, so there is nothing to keep in place.
    return id ? CancellationCallback(m_state, id) : CancellationCallback();
}

CancellationSource::CancellationSource() : m_state(std::make_shared<CancellationState>()) {}

CancellationSource::CancellationSource(std::initializer_list<CancellationToken> tokens)
    : CancellationSource() {
    // If a token is cancelled already, onCancel() calls back at once and the source starts out
    // cancelled.
    for (const CancellationToken& token : tokens)
        m_links.push_back(token.onCancel([state = m_state] { state->cancel(); }));
}

void CancellationSource::cancel() {
    // Its callbacks may destroy this source
    const auto state = m_state;
    m_timer.reset();
    state->cancel();
}

void CancellationSource::cancelAfter(RealTime::Duration delay) {
    m_timer = RealTime::after(delay, [state = m_state] { state->cancel(); });
}

} // namespace host
