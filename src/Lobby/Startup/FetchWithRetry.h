#pragma once

#include "Core/Records/List.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"

#include <functional>
#include <memory>
#include <optional>

//! How often a server read is tried while the app starts, and the pause after each failure but the last.
inline constexpr int StartUpTries = 5;
inline constexpr std::chrono::milliseconds StartUpRetryPause{250};

// Whether the server gave an answer, be it an empty list
inline bool isAnswer(bool answer) { return answer; }
template <class T>
bool isAnswer(const std::optional<T>& record) {
    return record.has_value();
}
template <class T>
bool isAnswer(const std::shared_ptr<T>& record) {
    return record != nullptr;
}
template <class T>
bool isAnswer(const List<T>& list) {
    return !list.isNull();
}

//! The moment from which a read may be tried again. By default it is there already.
using RetriesAllowed = std::optional<host::Completion<>>;

//! The first valid result, or the type's default when all tries fail. What a try throws is logged and counts
//! as a failure; only cancelling `run` ends it with an exception.
template <class T>
QCoro::Task<T> FetchWithRetry(std::function<QCoro::Task<T>()> fetch, std::function<bool(const T&)> isValid,
                              host::CancellationToken run, RetriesAllowed retriesAllowed = {}) {
    for (int left = StartUpTries; left > 0; --left) {
        try {
            T result = co_await fetch();
            run.throwIfCancelled();
            if (isValid(result)) co_return result;
        } catch (const host::Cancelled&) {
            throw;
        } catch (const std::exception& error) {
            VelkLog::Warning(error.what());
        }
        if (left == 1) break;
        if (retriesAllowed) co_await retriesAllowed->wait(run);
        co_await host::delay(StartUpRetryPause, run);
    }
    co_return T();
}

template <class T>
T awaited(QCoro::Task<T>); // names the result's type

template <class Fetch>
auto FetchWithRetry(Fetch fetch, host::CancellationToken run, RetriesAllowed retriesAllowed = {}) {
    using T = decltype(awaited(fetch()));
    return FetchWithRetry<T>(
        std::function<QCoro::Task<T>()>(std::move(fetch)), [](const T& answer) { return isAnswer(answer); },
        std::move(run), std::move(retriesAllowed));
}

//! A read that may be on its way before the step that needs it. Until then it is tried only once, so the step
//! fails no sooner than if it had asked itself.
template <class T>
class EarlyRead {
public:
    using Read = std::function<QCoro::Task<T>(RetriesAllowed)>;
    explicit EarlyRead(Read read) : m_read(std::move(read)) {}

    void begin() {
        if (m_running) return;
        m_retriesAllowed = host::Completion<>();
        m_running = m_read(m_retriesAllowed);
    }
    //! For the step: what was begun, or else a new one.
    QCoro::Task<T> take() {
        begin();
        m_retriesAllowed.complete();
        return *std::exchange(m_running, std::nullopt);
    }
    void forget() { m_running.reset(); }

private:
    Read m_read;
    host::Completion<> m_retriesAllowed;
    std::optional<QCoro::Task<T>> m_running;
};
