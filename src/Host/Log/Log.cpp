/*
 * Sends own entries and Qt's messages down one path: publish() writes the entry to stderr and then
 * calls the listeners on the thread that logs. The list of listeners is shared by all threads and
 * replaced under a mutex, while the callbacks run without it. Ending a subscription takes its
 * listener off the list and then waits for calls still in progress on other threads. Each listener
 * therefore counts its running calls, and each thread remembers which listeners it is inside of.
 */
#include "Host/Log/Log.h"

#include "Host/Log/StackTrace.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <vector>

namespace host {

class LogListener {
public:
    explicit LogListener(std::function<void(const LogEntry&)> callback) : m_callback(std::move(callback)) {}

    void call(const LogEntry& entry) {
        // A callback that logs comes back here on the same thread; without this it would call
        // itself without end.
        if (isRunningHere()) return;
        // Counted before m_removed is read, while remove() sets m_removed before it reads the
        // count. So either this call sees the removal or remove() sees this call and waits; in the
        // other order a callback could slip through.
        ++m_running;
        if (!m_removed) {
            runningHere().push_back(this);
            // An exception that got out would skip the countdown below and leave remove() waiting
            // for good.
            try {
                m_callback(entry);
            } catch (...) {
                std::fputs("A log callback threw an exception\n", stderr);
            }
            runningHere().pop_back();
        }
        --m_running;
        m_running.notify_all();
    }

    void remove() {
        m_removed = true;
        // A callback may end its own subscription. Waiting here would then be waiting for the very
        // call that it stands in.
        if (isRunningHere()) return;
        // wait() returns once the count differs from `running`, which need not mean 0: from 2 it
        // may fall to 1, and the loop waits again.
        for (int running = m_running; running > 0; running = m_running)
            m_running.wait(running);
    }

private:
    // The listeners that are being called on this thread, outermost first
    static std::vector<const LogListener*>& runningHere() {
        thread_local std::vector<const LogListener*> listeners;
        return listeners;
    }
    bool isRunningHere() const {
        const auto& running = runningHere();
        return std::find(running.begin(), running.end(), this) != running.end();
    }

    std::function<void(const LogEntry&)> m_callback;
    std::atomic<int> m_running = 0;
    std::atomic<bool> m_removed = false;
};

namespace {

using Listeners = std::vector<std::shared_ptr<LogListener>>;

struct LogState {
    std::mutex mutex;
    // Replaced whole at each change, so that a call in progress keeps its own list
    std::shared_ptr<const Listeners> listeners = std::make_shared<Listeners>();
    // Indexed by the value of LogKind.
    std::array<std::atomic<bool>, 5> stackTraces = {true, true, false, false, true};
};

LogState& state() {
    static auto* state = new LogState; // never destroyed: static destructors may still log
    return *state;
}

void publish(const LogEntry& entry, const QString& line) {
    QByteArray bytes = line.toUtf8();
    // The stack of other kinds reaches the listeners but not the error stream.
    if (entry.kind == LogKind::Exception && !entry.stackTrace.isEmpty())
        bytes += '\n' + entry.stackTrace.toUtf8();
    bytes += '\n';
    std::fwrite(bytes.constData(), 1, size_t(bytes.size()), stderr);
    std::fflush(stderr);

    std::shared_ptr<const Listeners> listeners;
    {
        // Held just long enough to copy the pointer. The mutex is not recursive, so a callback
        // that logs or subscribes would lock itself out if it were held during the calls.
        const std::lock_guard lock(state().mutex);
        listeners = state().listeners;
    }
    for (const auto& listener : *listeners)
        listener->call(entry);
}

LogKind kindOf(QtMsgType type, const QString& text) {
    switch (type) {
    case QtDebugMsg:
    case QtInfoMsg:
        return LogKind::Log;
    case QtWarningMsg:
        return LogKind::Warning;
    case QtFatalMsg:
        // Qt reports a failed Q_ASSERT as a fatal message that begins with this word.
        return text.startsWith(u"ASSERT") ? LogKind::Assert : LogKind::Error;
    case QtCriticalMsg:
        break;
    }
    return LogKind::Error;
}

void takeQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& text) {
    const LogKind kind = kindOf(type, text);
    // The return address has to be taken in this function itself: it lies in the caller, so the
    // trace starts there and leaves out the frames of the logging.
    publish(
        {kind, text, stackTraces(kind) ? currentStackTrace(__builtin_return_address(0)) : QString(), nullptr},
        qFormatLogMessage(type, context, text));
}

// In place before main() runs, so that nothing is missed
[[maybe_unused]] const QtMessageHandler previousHandler = qInstallMessageHandler(takeQtMessage);

} // namespace

const char* logKindName(LogKind kind) {
    // In the order of LogKind's values, which serve as the index.
    static constexpr std::array names = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names.at(size_t(kind));
}

void log(LogKind kind, const QString& text, QObject* context) {
    publish(
        {kind, text, stackTraces(kind) ? currentStackTrace(__builtin_return_address(0)) : QString(), context},
        text);
}

QString exceptionText(const std::exception_ptr& exception) {
    if (!exception) return {};
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        return QString::fromUtf8(error.what());
    } catch (...) {
        return QStringLiteral("an exception without a message");
    }
}

void logException(const std::exception_ptr& exception, const QString& what, QObject* context) {
    const QString message = exceptionText(exception);
    const QString text = what.isEmpty() ? message : what + QStringLiteral(": ") + message;
    QString stack;
    if (stackTraces(LogKind::Exception)) {
        stack = throwStackTrace(exception);
        // Just a limited number of throws is remembered. Where this one is no longer among them,
        // the stack of the place that logs it has to do.
        if (stack.isEmpty()) stack = currentStackTrace(__builtin_return_address(0));
    }
    publish({LogKind::Exception, text, stack, context}, text);
}

void setStackTraces(LogKind kind, bool recorded) { state().stackTraces.at(size_t(kind)) = recorded; }

bool stackTraces(LogKind kind) { return state().stackTraces.at(size_t(kind)); }

LogSubscription onLog(std::function<void(const LogEntry&)> callback) {
    auto listener = std::make_shared<LogListener>(std::move(callback));
    // Copying the list and putting the new one in place need one lock around both, or two changes
    // at the same time would start from the same list and one would be lost.
    const std::lock_guard lock(state().mutex);
    auto listeners = std::make_shared<Listeners>(*state().listeners);
    listeners->push_back(listener);
    state().listeners = std::move(listeners);
    return LogSubscription(std::move(listener));
}

LogSubscription& LogSubscription::operator=(LogSubscription&& other) noexcept {
    if (this != &other) {
        // Ends the subscription held so far; otherwise its callback would stay in the list with
        // nothing left to remove it.
        reset();
        m_listener = std::move(other.m_listener);
    }
    return *this;
}

void LogSubscription::reset() {
    if (!m_listener) return;
    {
        const std::lock_guard lock(state().mutex);
        auto listeners = std::make_shared<Listeners>(*state().listeners);
        std::erase(*listeners, m_listener);
        state().listeners = std::move(listeners);
    }
    // Outside the lock, since remove() may wait for a callback that is itself logging and needs
    // the mutex. Threads that copied the old list can still reach the listener, but find it
    // removed. The exchange leaves null behind, so a second reset() does nothing.
    std::exchange(m_listener, nullptr)->remove();
}

} // namespace host
