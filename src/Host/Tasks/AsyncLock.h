#pragma once

#include "Host/Tasks/Completion.h"

#include <deque>
#include <memory>
#include <mutex>

namespace host {

//! A lock with one holder that is awaited instead of blocking a thread; first come, first served. It is not
//! recursive.
class AsyncLock {
    struct State {
        std::mutex mutex;
        bool held = false;
        std::deque<Completion<>> waiting;
        void release();
    };

public:
    //! Holds the lock until it is released or destroyed, on any thread.
    class Holder {
    public:
        Holder() = default;
        explicit Holder(std::shared_ptr<State> state) : m_state(std::move(state)) {}
        Holder(Holder&&) = default;
        Holder& operator=(Holder&& other) noexcept;
        ~Holder() { release(); }

        void release();
        explicit operator bool() const { return m_state != nullptr; }

    private:
        std::shared_ptr<State> m_state;
    };

    //! Waits for the lock; throws Cancelled when `token` is cancelled first.
    QCoro::Task<Holder> lock(CancellationToken token = {});
    //! The lock if it is free, else an empty holder.
    Holder tryLock();

private:
    std::shared_ptr<State> m_state = std::make_shared<State>();
};

} // namespace host
