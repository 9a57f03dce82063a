/*
 * Passes one lock from holder to holder in the order of asking. The shared state holds a queue of
 * completions, one for each waiting caller, and a release completes the first that still waits.
 */
#include "Host/Tasks/AsyncLock.h"

#include <utility>

namespace host {

void AsyncLock::State::release() {
    for (;;) {
        Completion<> next;
        {
            const std::lock_guard guard(mutex);
            if (waiting.empty()) {
                held = false;
                return;
            }
            // `held` stays true during the handover, so tryLock() cannot slip in between.
            next = waiting.front();
            waiting.pop_front();
        }
        // False for one that stopped waiting
        if (next.complete()) return;
    }
}

AsyncLock::Holder& AsyncLock::Holder::operator=(Holder&& other) noexcept {
    if (this != &other) {
        release();
        m_state = std::move(other.m_state);
    }
    return *this;
}

void AsyncLock::Holder::release() {
    // Emptied first, so a second release does nothing.
    if (const auto state = std::exchange(m_state, nullptr)) state->release();
}

AsyncLock::Holder AsyncLock::tryLock() {
    const std::lock_guard guard(m_state->mutex);
    return std::exchange(m_state->held, true) ? Holder() : Holder(m_state);
}

QCoro::Task<AsyncLock::Holder> AsyncLock::lock(CancellationToken token) {
    token.throwIfCancelled();
    const auto state = m_state; // the lock itself may go while it is waited for
    const Completion<> turn;
    {
        const std::lock_guard guard(state->mutex);
        if (std::exchange(state->held, true))
            state->waiting.push_back(turn);
        else
            turn.complete();
    }
    // Either this or release() ends the turn first. If the cancellation wins, release() skips the
    // entry; otherwise the caller gets the lock.
    const auto cancellation = token.onCancel([turn] { turn.cancel(); });
    co_await turn;
    co_return Holder(state);
}

} // namespace host
