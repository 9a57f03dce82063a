/*
 * Keeps three kinds of receivers and calls them for messages and connection notices. The lists are
 * never changed in place: add and remove build a new vector and swap it in under the lock, while a
 * dispatch walks the one it fetched. Callbacks therefore run without the lock and may register or
 * unregister themselves. Pausing drops messages but queues notices, which Resume delivers in their
 * order.
 */
#include "Network/Socket/Observers/SocketObserverRegistry.h"

#include "Host/Log/Log.h"
#include "Host/Scene/SceneComponent.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Protocol/WireLog.h"

#include <ranges>

namespace Network {

// A receiver that is no QObject can't be watched and counts as alive, so it must unregister before
// it is destroyed. A scene component counts as dead as soon as it reports itself gone, even if the
// object still exists.
bool ReceiverGuard::isAlive() const {
    if (!m_isObject) return true;
    const auto* component = qobject_cast<host::SceneComponent*>(m_object);
    return m_object && !(component && component->isGone());
}

// The interface isn't a QObject itself, hence the cast across; other observers get the type name
// the compiler supplies.
static QString classOf(const ISocketObserver* observer) {
    const auto* object = dynamic_cast<const QObject*>(observer);
    return QString::fromLatin1(object ? object->metaObject()->className() : typeid(*observer).name());
}

//! Calls all living entries, newest first. `place` names one that throws, for the log.
template <class T, class Call, class Place>
static void callEach(const std::shared_ptr<const std::vector<T>>& list, Call&& call, Place&& place) {
    if (!list) return;
    for (const T& entry : *list | std::views::reverse) {
        // Asked right before each call, because a receiver called earlier in this round may have
        // destroyed this one.
        if (!entry.isAlive()) continue;
        try {
            call(entry);
        } catch (...) {
            VelkLog::Error(QStringLiteral("[SocketObserverRegistry] %1: %2")
                               .arg(place(entry), host::exceptionText(std::current_exception())));
        }
    }
}

// Call with m_lock held. Adding C to [A, B] where B is dead gives a new [A, C], while a dispatch
// under way still walks [A, B].
template <class T>
void SocketObserverRegistry::add(Shared<T>& list, const T& entry) {
    // A repeated registration keeps its old place and doesn't become the newest.
    if (list && std::find(list->begin(), list->end(), entry) != list->end()) return;
    auto changed = list ? std::make_shared<std::vector<T>>(*list) : std::make_shared<std::vector<T>>();
    std::erase_if(*changed, [](const T& old) { return !old.isAlive(); });
    changed->push_back(entry);
    list = std::move(changed);
}

template <class T>
void SocketObserverRegistry::remove(Shared<T>& list, const T& entry) {
    if (!list) return;
    auto changed = std::make_shared<std::vector<T>>(*list);
    std::erase(*changed, entry);
    list = std::move(changed);
}

// Only the pointer is copied under the lock. Holding the lock through the callbacks would deadlock
// as soon as one of them registered something, as the mutex isn't recursive.
template <class T>
SocketObserverRegistry::Shared<T> SocketObserverRegistry::current(const Shared<T>& list) const {
    const std::lock_guard lock(m_lock);
    return list;
}

void SocketObserverRegistry::Register(ISocketObserver* observer) {
    if (!observer) return;
    const ReceiverGuard guard(dynamic_cast<QObject*>(observer));
    const std::lock_guard lock(m_lock);
    add(m_observers, Observer{observer, guard});
}

void SocketObserverRegistry::Unregister(ISocketObserver* observer) {
    const std::lock_guard lock(m_lock);
    // An empty guard will do, since observers are compared by address alone.
    remove(m_observers, Observer{observer, {}});
}

void SocketObserverRegistry::RegisterGlobalHandler(const MessageHandler& handler) {
    if (handler.isNull()) return;
    const std::lock_guard lock(m_lock);
    add(m_globalHandlers, handler);
}

void SocketObserverRegistry::UnregisterGlobalHandler(const MessageHandler& handler) {
    const std::lock_guard lock(m_lock);
    remove(m_globalHandlers, handler);
}

void SocketObserverRegistry::RegisterTodoHandler(TodoEnum todo, const MessageHandler& handler) {
    if (handler.isNull()) return;
    const std::lock_guard lock(m_lock);
    add(m_todoHandlers[todo], handler);
}

void SocketObserverRegistry::UnregisterTodoHandler(TodoEnum todo, const MessageHandler& handler) {
    const std::lock_guard lock(m_lock);
    remove(m_todoHandlers[todo], handler);
}

// Observers that were destroyed without unregistering are counted until the next new registration
// sweeps them out.
int SocketObserverRegistry::Count() const {
    const auto observers = current(m_observers);
    return observers ? int(observers->size()) : 0;
}

// Waiting notices go too, but a pause stays in force.
void SocketObserverRegistry::Clear() {
    const std::lock_guard lock(m_lock);
    m_observers.reset();
    m_globalHandlers.reset();
    m_todoHandlers.clear();
    m_pausedLifecycle.clear();
}

void SocketObserverRegistry::DispatchMessage(const ObjectForSend& message) {
    // Asked once for each message: a receiver that pauses the registry doesn't stop the round it
    // is called in.
    if (m_isPaused) return;
    const auto handle = [&](const MessageHandler& handler) { handler(message); };
    callEach(current(m_globalHandlers), handle,
             [](const MessageHandler&) { return QStringLiteral("GlobalHandler error"); });
    // Each group's list is fetched when its turn comes, so an observer registered by a global
    // handler still sees this message.
    callEach(
        current(m_observers), [&](const Observer& entry) { entry.observer->OnMessageReceived(message); },
        [](const Observer& entry) {
            return QStringLiteral("DispatchMessage error in ") + classOf(entry.observer);
        });
    Shared<MessageHandler> ofCode;
    {
        // The lock covers the search as well, since a registration may insert into the map
        // meanwhile. Using find keeps codes without handlers from adding entries.
        const std::lock_guard lock(m_lock);
        if (const auto found = m_todoHandlers.find(message.code()); found != m_todoHandlers.end())
            ofCode = found->second;
    }
    callEach(ofCode, handle, [&](const MessageHandler&) {
        return QStringLiteral("TodoHandler error [%1]").arg(nameOf(message.code()));
    });
}

void SocketObserverRegistry::notify(const LifecycleNotice& notice) {
    if (!m_isPaused) return deliver(notice);
    if (!ReplayPausedLifecycleEvents) return;
    // A capacity below 1 counts as 1. The loop also copes with a lowered limit: with three waiting
    // and a capacity of 2, two are dropped and the new one makes two again.
    while (int(m_pausedLifecycle.size()) >= std::max(1, PausedLifecycleEventCapacity))
        m_pausedLifecycle.pop_front();
    m_pausedLifecycle.push_back(notice);
}

void SocketObserverRegistry::Resume() {
    // Cleared before the replay, so a notice raised by an observer during it is delivered at once,
    // ahead of those still to come.
    m_isPaused = false;
    for (const LifecycleNotice& notice : std::exchange(m_pausedLifecycle, {}))
        if (ReplayPausedLifecycleEvents) deliver(notice);
}

void SocketObserverRegistry::deliver(const LifecycleNotice& notice) {
    // Indexed by LifecycleKind, so both must keep the same order.
    static constexpr const char* Names[] = {"OnConnected", "OnAuthenticated", "OnDisconnected",
                                            "OnReconnecting", "OnError"};
    const auto tell = [&](const Observer& entry) {
        switch (notice.Kind) {
        case LifecycleKind::Connected:
            return entry.observer->OnConnected();
        case LifecycleKind::Authenticated:
            return entry.observer->OnAuthenticated();
        case LifecycleKind::Disconnected:
            return entry.observer->OnDisconnected(notice.Text);
        case LifecycleKind::Reconnecting:
            return entry.observer->OnReconnecting(notice.Attempt);
        case LifecycleKind::Error:
            return entry.observer->OnError(notice.Text);
        }
    };
    callEach(current(m_observers), tell, [&](const Observer& entry) {
        return QStringLiteral("%1 error in %2").arg(Names[int(notice.Kind)], classOf(entry.observer));
    });
}

} // namespace Network
