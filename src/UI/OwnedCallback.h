#pragma once

#include "Host/Scene/Guarded.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Detach.h"

#include <QPointer>

#include <functional>
#include <type_traits>

//! What a popup or animation calls back when something was tapped or is over.
//!
//! Written as `{this, &Panel::Leave}` or `{this, [this] { Leave(); }}`: it names whom it belongs to and does
//! nothing once that object is destroyed, since a popup may outlive the screen that asked for it. A function
//! without captures needs no owner. What it throws is logged and ends there; when it returns a task, that
//! runs on by itself and its failure is logged too.
class OwnedCallback {
public:
    OwnedCallback() = default;
    OwnedCallback(std::nullptr_t) {}
    OwnedCallback(void (*function)()) : m_function(function) {}
    template <class Owner, class Function>
    requires std::is_base_of_v<QObject, Owner> OwnedCallback(Owner* owner, Function function)
        : m_owner(owner), m_isOwned(true) {
        if constexpr (std::is_member_function_pointer_v<Function>)
            m_function = wrap([owner, function] { return (owner->*function)(); });
        else
            m_function = wrap(std::move(function));
    }

    explicit operator bool() const { return m_function != nullptr; }

    void operator()() const {
        if (!m_function || isOwnerGone()) return;
        host::guarded("callback", m_owner, [function = m_function] { function(); });
    }

private:
    template <class Function>
    static std::function<void()> wrap(Function function) {
        if constexpr (std::is_void_v<std::invoke_result_t<Function&>>)
            return function;
        else
            return [function] { host::detach(function, "callback"); };
    }
    bool isOwnerGone() const {
        if (!m_isOwned) return false;
        if (const auto* component = qobject_cast<host::SceneComponent*>(m_owner)) return component->isGone();
        if (const auto* object = qobject_cast<host::SceneObject*>(m_owner)) return object->isGone();
        return !m_owner;
    }

    std::function<void()> m_function;
    QPointer<QObject> m_owner;
    bool m_isOwned = false;
};
