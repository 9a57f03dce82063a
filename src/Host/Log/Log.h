#pragma once

#include <QObject>
#include <QString>

#include <exception>
#include <functional>
#include <memory>

namespace host {

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

//! The kind's name as log files print it.
const char* logKindName(LogKind kind);

struct LogEntry {
    LogKind kind = LogKind::Log;
    QString text;
    //! One frame a line; empty when stack traces are off for this kind.
    QString stackTrace;
    //! The object that the entry is about, or null. Valid only during the callback.
    QObject* context = nullptr;
};

//! Writes one entry: a line on the process's error stream, and every log callback. Any thread may call it.
void log(LogKind kind, const QString& text, QObject* context = nullptr);

//! Logs an exception under the kind Exception, with the stack it was thrown from where that is known.
//! `what` says where it was caught and stands before the message; it may be empty.
void logException(const std::exception_ptr& exception, const QString& what = {}, QObject* context = nullptr);

//! The message of an exception, also of one that is no std::exception.
QString exceptionText(const std::exception_ptr& exception);

//! Switches the recording of stack traces. At first they are on for Error, Assert and Exception.
void setStackTraces(LogKind kind, bool recorded);
bool stackTraces(LogKind kind);

class LogListener;

//! Keeps a log callback in place. Once it is reset or destroyed, the callback is neither running on another
//! thread nor called again; so don't hold a lock then which the callback takes.
class LogSubscription {
public:
    LogSubscription() = default;
    explicit LogSubscription(std::shared_ptr<LogListener> listener) : m_listener(std::move(listener)) {}
    LogSubscription(LogSubscription&&) = default;
    LogSubscription& operator=(LogSubscription&& other) noexcept;
    ~LogSubscription() { reset(); }

    void reset();
    explicit operator bool() const { return m_listener != nullptr; }

private:
    std::shared_ptr<LogListener> m_listener;
};

//! Calls `callback` for every entry from now on, on the thread that logs: own entries and those of Qt, QML
//! and libraries that log through Qt. A callback may log; it does not see the entries that it causes itself,
//! the others do.
[[nodiscard]] LogSubscription onLog(std::function<void(const LogEntry&)> callback);

} // namespace host
