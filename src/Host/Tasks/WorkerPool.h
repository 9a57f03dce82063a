#pragma once

#include "Host/Tasks/Completion.h"

#include <memory>
#include <type_traits>

namespace host {

//! Runs `work` on a thread of the pool.
void startOnWorker(std::function<void()> work);

//! Whether no work is running or waiting there.
bool isWorkerPoolIdle();

//! Runs a function on a thread of the pool and gives its result, or exception, on the main thread. If `token`
//! is cancelled before it starts, it never does; once started it is waited for.
template <typename F>
QCoro::Task<std::invoke_result_t<F&>> onWorker(F function, CancellationToken token = {}) {
    using Result = std::invoke_result_t<F&>;
    // Shared, because a result may be too large to copy, or not copyable
    using Value = std::conditional_t<std::is_void_v<Result>, std::monostate, std::optional<Result>>;
    const auto value = std::make_shared<Value>();
    const Completion<> done;
    const auto kept = std::make_shared<F>(std::move(function));
    startOnWorker([value, done, kept, token] {
        try {
            token.throwIfCancelled();
            if constexpr (std::is_void_v<Result>)
                (*kept)();
            else
                value->emplace((*kept)());
            done.complete();
        } catch (...) {
            done.fail(std::current_exception());
        }
    });
    co_await done;
    if constexpr (!std::is_void_v<Result>) co_return std::move(**value);
}

} // namespace host
