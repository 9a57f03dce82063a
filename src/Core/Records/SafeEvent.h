#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <functional>
#include <memory>
#include <mutex>
#include <typeindex>
#include <vector>

//! Listeners of one kind of event, which any thread may change and fire.
//!
//! Invoke() works on the list as it stood when it began, without holding a lock: a listener may subscribe or
//! unsubscribe during its own call, one that is removed meanwhile may still be called once (so its target
//! must outlive calls in progress), and one that throws does not stop the others.
template <class T>
class SafeEvent {
public:
    //! A function, or a member function and the object to call it on. Two listeners are equal when both
    //! function and object are the same.
    class Listener {
    public:
        Listener(std::nullptr_t = nullptr) {}
        Listener(void (*function)(const T&)) : Listener(static_cast<void*>(nullptr), function) {
            if (function) m_call = function;
        }
        template <class Object, class Method>
        Listener(Object* object, Method method) : m_target(object), m_type(typeid(Method)) {
            static_assert(sizeof method <= sizeof m_function);
            std::memcpy(m_function.data(), &method, sizeof method);
            if constexpr (std::is_member_function_pointer_v<Method>)
                m_call = [object, method](const T& value) { (object->*method)(value); };
        }

        bool isNull() const { return !m_call; }
        void operator()(const T& value) const { m_call(value); }
        bool operator==(const Listener& other) const {
            return m_target == other.m_target && m_type == other.m_type && m_function == other.m_function;
        }

    private:
        std::function<void(const T&)> m_call;
        const void* m_target = nullptr;
        std::type_index m_type = typeid(void);
        std::array<char, 2 * sizeof(void*)> m_function{};
    };

    //! Adds the listener at the end, unless it is null or present already.
    void Subscribe(const Listener& listener) {
        if (listener.isNull()) return;
        change([&](Listeners& listeners) {
            if (std::find(listeners.begin(), listeners.end(), listener) == listeners.end())
                listeners.push_back(listener);
        });
    }
    void Unsubscribe(const Listener& listener) {
        change([&](Listeners& listeners) {
            const auto found = std::find(listeners.begin(), listeners.end(), listener);
            if (found != listeners.end()) listeners.erase(found);
        });
    }
    void Clear() {
        change([](Listeners& listeners) { listeners.clear(); });
    }

    //! Calls the listeners in the order of their subscription; while paused the event is dropped.
    void Invoke(const T& value) const {
        if (m_isPaused) return;
        const std::shared_ptr<const Listeners> listeners = m_listeners.load();
        for (const Listener& listener : *listeners) {
            try {
                listener(value);
            } catch (const std::exception& error) {
                std::printf("Listener failed: %s\n", error.what());
            } catch (...) {
                std::printf("Listener failed\n");
            }
        }
    }

    void Pause() { m_isPaused = true; }
    void Resume() { m_isPaused = false; }
    int Count() const { return int(m_listeners.load()->size()); }

private:
    using Listeners = std::vector<Listener>;

    template <class Edit>
    void change(Edit edit) {
        const std::lock_guard lock(m_changing);
        auto listeners = std::make_shared<Listeners>(*m_listeners.load());
        edit(*listeners);
        m_listeners.store(std::move(listeners));
    }

    std::atomic<std::shared_ptr<const Listeners>> m_listeners{std::make_shared<const Listeners>()};
    std::mutex m_changing;
    std::atomic<bool> m_isPaused = false;
};
