#pragma once

#include "Host/Tasks/RealTime.h"

#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>
#include <vector>

namespace host {

//! Ends awaited work that was cancelled. It is no failure: nothing logs it, and results that can say so turn
//! it into their own kind for "cancelled".
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "cancelled"; }
};

class CancellationState;

//! Keeps a cancellation callback in place. Once it is reset or destroyed, the callback is neither running on
//! another thread nor called later.
class CancellationCallback {
public:
    CancellationCallback() = default;
    CancellationCallback(std::shared_ptr<CancellationState> state, quint64 id)
        : m_state(std::move(state)), m_id(id) {}
    CancellationCallback(CancellationCallback&&) = default;
    CancellationCallback& operator=(CancellationCallback&& other) noexcept;
    ~CancellationCallback() { reset(); }

    void reset();

private:
    std::shared_ptr<CancellationState> m_state;
    quint64 m_id = 0;
};

//! Tells work whether it is still wanted. Copies belong together; a default one is never cancelled. Any
//! thread may use it.
class CancellationToken {
public:
    CancellationToken() = default;
    explicit CancellationToken(std::shared_ptr<CancellationState> state) : m_state(std::move(state)) {}

    bool isCancelled() const;
    //! Throws Cancelled if it is.
    void throwIfCancelled() const;

    //! Calls `callback` once, inside the cancelling call and on its thread, or at once if it is cancelled
    //! already. Callbacks run in the order of their registration.
    [[nodiscard]] CancellationCallback onCancel(std::function<void()> callback) const;

private:
    std::shared_ptr<CancellationState> m_state;
};

//! Cancels the work that holds its tokens. Destroying a source cancels nothing: it ends its links and a
//! pending cancelAfter().
class CancellationSource {
public:
    CancellationSource();
    //! A source that is cancelled as soon as one of `tokens` is.
    explicit CancellationSource(std::initializer_list<CancellationToken> tokens);
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&&) = default;

    CancellationToken token() const { return CancellationToken(m_state); }
    bool isCancelled() const { return token().isCancelled(); }

    void cancel();
    //! Cancels after `delay` of real time, on the main thread. A later call replaces an earlier one.
    void cancelAfter(RealTime::Duration delay);

private:
    std::shared_ptr<CancellationState> m_state;
    std::vector<CancellationCallback> m_links;
    RealTimer m_timer;
};

} // namespace host
