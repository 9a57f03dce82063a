#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

#include <optional>
#include <type_traits>
#include <variant>

//! Awaits work for a caller that may have lost interest, or be gone, by the time it is done. Then
//! host::Cancelled ends the caller silently, also when the work failed.
template <class Check, class T>
QCoro::Task<T> wanted(Check isWanted, QCoro::Task<T> work) {
    std::exception_ptr error;
    std::conditional_t<std::is_void_v<T>, std::monostate, std::optional<T>> result;
    try {
        if constexpr (std::is_void_v<T>)
            co_await std::move(work);
        else
            result.emplace(co_await std::move(work));
    } catch (...) {
        error = std::current_exception();
    }
    if (!isWanted()) throw host::Cancelled();
    if (error) std::rethrow_exception(error);
    if constexpr (!std::is_void_v<T>) co_return std::move(*result);
}

//! For as long as a component lives.
template <class Component, class T>
QCoro::Task<T> whileAlive(Component* component, QCoro::Task<T> work) {
    return wanted([kept = host::Ref<Component>(component)] { return kept.get() != nullptr; },
                  std::move(work));
}

//! For as long as a component stays shown; a later showing doesn't count.
template <class Component, class T>
QCoro::Task<T> whileShown(Component* component, QCoro::Task<T> work) {
    return wanted(
        [kept = host::Ref<Component>(component), showing = component->showings()] {
            return kept && kept->isShown() && kept->showings() == showing;
        },
        std::move(work));
}
