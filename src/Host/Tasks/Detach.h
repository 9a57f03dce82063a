#pragma once

#include "Host/Log/Log.h"
#include "Host/Tasks/Completion.h"

#include <type_traits>
#include <vector>

namespace host {

//! Lets a task run on its own. An exception that ends it is logged, with `what` before its message;
//! cancellation is silent. (A task that is merely dropped loses its exception.)
template <typename T>
void detach(QCoro::Task<T> task, QString what = {}) {
    [](QCoro::Task<T> running, QString name) -> QCoro::Task<> {
        try {
            co_await running;
        } catch (const Cancelled&) {
        } catch (...) {
            logException(std::current_exception(), name);
        }
    }(std::move(task), std::move(what));
}
extern template void detach(QCoro::Task<void> task, QString what); // compiled once

//! Calls `start` and lets the task that it returns run on its own. The callable lives as long as the task, so
//! a lambda may be a coroutine and use its captures throughout.
template <typename F>
requires std::is_invocable_v<F&>
void detach(F start, QString what = {}) {
    [](F kept, QString name) -> QCoro::Task<> {
        try {
            co_await kept();
        } catch (const Cancelled&) {
        } catch (...) {
            logException(std::current_exception(), name);
        }
    }(std::move(start), std::move(what));
}

//! Makes a task's result one that several callers can await.
template <typename T>
Completion<T> share(QCoro::Task<T> task) {
    Completion<T> result;
    [](QCoro::Task<T> running, Completion<T> shared) -> QCoro::Task<> {
        try {
            if constexpr (std::is_void_v<T>) {
                co_await running;
                shared.complete();
            } else {
                shared.complete(co_await running);
            }
        } catch (...) {
            shared.fail(std::current_exception());
        }
    }(std::move(task), result);
    return result;
}

//! Waits until all tasks have ended, and then gives their results in order or throws the first one's
//! exception.
template <typename T>
QCoro::Task<std::vector<T>> whenAll(std::vector<QCoro::Task<T>> tasks) {
    std::exception_ptr error;
    std::vector<T> results;
    for (QCoro::Task<T>& task : tasks) {
        try {
            results.push_back(co_await task);
        } catch (...) {
            if (!error) error = std::current_exception();
        }
    }
    if (error) std::rethrow_exception(error);
    co_return results;
}

QCoro::Task<> whenAll(std::vector<QCoro::Task<>> tasks);

//! Waits until one of the results is there, in whichever way it ended, and gives its index. The others go on.
template <typename T>
QCoro::Task<size_t> whenAny(std::vector<Completion<T>> results) {
    const Completion<size_t> first;
    for (size_t i = 0; i < results.size(); ++i)
        detach([result = results[i], first, i]() -> QCoro::Task<> {
            try {
                co_await result;
            } catch (...) {
                // Whoever asks that result gets the exception
            }
            first.complete(i);
        });
    co_return co_await first;
}

//! Goes on after `duration` of real time; throws Cancelled as soon as `token` is cancelled.
QCoro::Task<> delay(RealTime::Duration duration, CancellationToken token = {});

} // namespace host
