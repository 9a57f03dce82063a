#pragma once

#include "Host/Tasks/MainThread.h"

#include <QCoro/QCoroTask>

#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <type_traits>

namespace host {

//! The part of a Completion that knows no result type.
class CompletionState {
public:
    virtual ~CompletionState() = default;

    bool isDone() const;
    //! Ends it with an exception. False if it has ended already.
    bool fail(std::exception_ptr error);
    void rethrow() const;

    //! Calls `waiter` once it has ended: at once if it has, else inside the completing call and on its
    //! thread. So all it may do is to post. The number serves to remove it.
    quint64 addWaiter(std::function<void()> waiter);
    void removeWaiter(quint64 id);

protected:
    //! Ends it; `store` puts the result in place. False if it has ended already.
    bool finish(const std::function<void()>& store);

private:
    mutable std::mutex m_mutex;
    bool m_done = false;
    std::exception_ptr m_error;
    std::map<quint64, std::function<void()>> m_waiters;
    quint64 m_lastId = 0;
};

//! A result that comes later, once, from any thread, and that any number of callers await. Copies are handles
//! to the same result. Whoever awaits it resumes on the main thread, never inside the completing call.
template <typename T = void>
class Completion {
    static constexpr bool hasValue = !std::is_void_v<T>;
    using Value = std::conditional_t<hasValue, T, std::monostate>;

public:
    Completion() : m_state(std::make_shared<State>()) {}

    //! Each of these three ends it and returns true, unless it has ended already: the first one wins.
    bool complete(Value value = Value()) const { return m_state->complete(std::move(value)); }
    bool fail(std::exception_ptr error) const { return m_state->fail(std::move(error)); }
    bool cancel() const { return m_state->fail(std::make_exception_ptr(Cancelled())); }

    //! Whether it has ended, in whichever way.
    bool isDone() const { return m_state->isDone(); }

    //! Gives each awaiting caller a copy of the result, or throws the error or Cancelled.
    auto operator co_await() const {
        struct Awaiter {
            std::shared_ptr<State> state;

            bool await_ready() const { return state->isDone() && MainThread::isCurrent(); }
            void await_suspend(std::coroutine_handle<> waiting) const {
                // A copy: once the waiter is added, another thread may resume and destroy this object
                const auto kept = state;
                kept->addWaiter([waiting] { MainThread::post(waiting); });
            }
            T await_resume() const {
                state->rethrow();
                if constexpr (hasValue) return *state->value;
            }
        };
        return Awaiter{m_state};
    }

    //! Awaits it for as long as `token` allows; then this caller alone gets Cancelled.
    QCoro::Task<T> wait(CancellationToken token) const {
        const Completion self = *this; // this object may be gone after the wait
        token.throwIfCancelled();
        const Completion<void> either;
        const quint64 waiter = self.m_state->addWaiter([either] { either.complete(); });
        const auto cancellation = token.onCancel([either] { either.complete(); });
        co_await either;
        self.m_state->removeWaiter(waiter);
        if (!self.isDone()) throw Cancelled();
        co_return co_await self;
    }

private:
    class State : public CompletionState {
    public:
        std::optional<Value> value;
        bool complete(Value&& result) {
            return finish([&] { value.emplace(std::move(result)); });
        }
    };
    std::shared_ptr<State> m_state;
};

} // namespace host
