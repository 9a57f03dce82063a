#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/SafeEvent.h"

#include <QPointer>

#include <atomic>
#include <deque>
#include <map>
#include <type_traits>

namespace Network {

//! A receiver that may be destroyed without a word: a QObject that is gone is skipped.
class ReceiverGuard {
public:
    ReceiverGuard() = default;
    explicit ReceiverGuard(QObject* object) : m_object(object), m_isObject(object != nullptr) {}
    bool isAlive() const;

private:
    QPointer<QObject> m_object;
    bool m_isObject = false;
};

//! Sees every message and every change of the connection.
class ISocketObserver {
public:
    virtual ~ISocketObserver() = default;
    virtual void OnMessageReceived(const ObjectForSend& message) = 0;
    virtual void OnConnected() = 0;
    virtual void OnDisconnected(const QString& reason) = 0;
    virtual void OnAuthenticated() = 0;
    virtual void OnReconnecting(int attempt) = 0;
    virtual void OnError(const QString& error) = 0;
};

//! A function that takes messages, or a member function and the object to call it on: `{this, &Panel::take}`.
//! Two are the same when both parts are.
class MessageHandler : public SafeEvent<ObjectForSend>::Listener {
public:
    MessageHandler(void (*function)(const ObjectForSend&)) : Listener(function) {}
    template <class Object, class Method>
    MessageHandler(Object* object, Method method) : Listener(object, method) {
        if constexpr (std::is_base_of_v<QObject, Object>) m_guard = ReceiverGuard(object);
    }
    bool isAlive() const { return m_guard.isAlive(); }

private:
    ReceiverGuard m_guard;
};

//! Where the rest of the app subscribes to the connection. Each message goes to the global handlers, then to
//! the observers, then to the handlers of its code, in each group the newest first. One that throws stops no
//! other.
//!
//! Any thread may register and remove; a dispatch in progress keeps to the lists it began with. Dispatches
//! run on the main thread.
class SocketObserverRegistry {
public:
    using TodoEnum = ObjectForSend::TodoEnum;

    // What is null or registered already is ignored, as is the removal of what isn't registered
    void Register(ISocketObserver* observer);
    void Unregister(ISocketObserver* observer);
    void RegisterGlobalHandler(const MessageHandler& handler);
    void UnregisterGlobalHandler(const MessageHandler& handler);
    void RegisterTodoHandler(TodoEnum todo, const MessageHandler& handler);
    void UnregisterTodoHandler(TodoEnum todo, const MessageHandler& handler);
    //! The number of observers.
    int Count() const;
    void Clear();

    void DispatchMessage(const ObjectForSend& message);
    void NotifyConnected() { notify({LifecycleKind::Connected}); }
    void NotifyAuthenticated() { notify({LifecycleKind::Authenticated}); }
    void NotifyDisconnected(const QString& reason) { notify({LifecycleKind::Disconnected, reason}); }
    void NotifyReconnecting(int attempt) { notify({LifecycleKind::Reconnecting, {}, attempt}); }
    void NotifyError(const QString& error) { notify({LifecycleKind::Error, error}); }

    //! While paused, messages are lost; notices of the connection wait for Resume().
    void Pause() { m_isPaused = true; }
    void Resume();
    bool IsPaused() const { return m_isPaused; }
    bool ReplayPausedLifecycleEvents = true;
    int PausedLifecycleEventCapacity = 32;

private:
    enum class LifecycleKind { Connected, Authenticated, Disconnected, Reconnecting, Error };
    struct LifecycleNotice {
        LifecycleKind Kind;
        QString Text = {};
        int Attempt = 0;
    };
    struct Observer {
        ISocketObserver* observer;
        ReceiverGuard guard;
        bool isAlive() const { return guard.isAlive(); }
        bool operator==(const Observer& other) const { return observer == other.observer; }
    };
    template <class T>
    using Shared = std::shared_ptr<const std::vector<T>>;

    template <class T>
    void add(Shared<T>& list, const T& entry);
    template <class T>
    void remove(Shared<T>& list, const T& entry);
    template <class T>
    Shared<T> current(const Shared<T>& list) const;
    void notify(const LifecycleNotice& notice);
    void deliver(const LifecycleNotice& notice);

    mutable std::mutex m_lock;
    Shared<Observer> m_observers;
    Shared<MessageHandler> m_globalHandlers;
    std::map<TodoEnum, Shared<MessageHandler>> m_todoHandlers;
    std::atomic<bool> m_isPaused = false;
    std::deque<LifecycleNotice> m_pausedLifecycle;
};

} // namespace Network
