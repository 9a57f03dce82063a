/*
 * Implements the helpers around the provider contracts: dispatchers that choose the thread of a
 * call, loggers, and a short history of routing decisions. The main-thread dispatcher runs an
 * action directly when it can, and otherwise posts it and carries its outcome back to the waiting
 * caller.
 */
#include "Domain/Attribution/AttributionContracts.h"

#include "Host/Log/Log.h"
#include "Host/Tasks/Detach.h"
#include "Logging/ExceptionName.h"

// Call this from within a catch block: it rethrows the current exception to learn its type, and a
// bare throw with none in flight ends the process.
QString currentErrorType() {
    try {
        throw;
    } catch (const std::exception& error) {
        // Keeps what follows the last "::", so "std::runtime_error" becomes "runtime_error".
        return exceptionName(error).section(QStringLiteral("::"), -1);
    } catch (...) {
        return QStringLiteral("UnknownException");
    }
}

QCoro::Task<> SynchronizationContextAttributionDispatcher::InvokeAsync(Action action,
                                                                       host::CancellationToken token) {
    if (!action) throw std::invalid_argument("action");
    // A caller already on the main thread needs no post, so the action starts within this call
    // instead of on a later turn.
    if (host::MainThread::isCurrent()) {
        co_await action();
        co_return;
    }
    token.throwIfCancelled();
    const host::Completion<> result;
    // Cancelling wakes the caller at once but doesn't stop an action that is already running; such
    // an action has to watch the token itself.
    const auto released = token.onCancel([result] { result.cancel(); });
    // Captured by value, since after a cancel the caller's frame may be gone before the posted
    // work runs.
    host::MainThread::post([result, action, token] {
        host::detach([result, action, token]() -> QCoro::Task<> {
            try {
                // The token may have been cancelled between posting and running; then the action
                // is never started.
                token.throwIfCancelled();
                co_await action();
                result.complete();
            } catch (...) {
                // Nobody awaits the detached task, so the exception is carried over to be thrown
                // where the caller waits.
                result.fail(std::current_exception());
            }
        });
    });
    co_await result;
}

QCoro::Task<> InlineAttributionDispatcher::InvokeAsync(Action action, host::CancellationToken token) {
    token.throwIfCancelled();
    co_await action();
}

void EngineConsoleAttributionLogger::Log(AttributionLogLevel level, const QString& message) {
    if (!IsEnabled(level)) return;
    // Debug and Info share the plain kind.
    const host::LogKind kind = level == AttributionLogLevel::Warning ? host::LogKind::Warning
                               : level == AttributionLogLevel::Error ? host::LogKind::Error
                                                                     : host::LogKind::Log;
    host::log(kind, "[VelkAttribution] " + message);
}

std::shared_ptr<IAttributionLogger> NullAttributionLogger::Instance() {
    static const auto instance = std::make_shared<NullAttributionLogger>();
    return instance;
}

void AttributionDiagnostics::Record(const TrackingEvent& event, const RoutingDecision& decision,
                                    const ConsentSettings& consent) {
    entries.push_front({event.eventId, event.eventName, event.createdAtUtc, decision.SelectedProviders,
                        decision.Excluded, decision.UsedDefaultPolicy, consent.ToString()});
    // One entry comes in at the front, so dropping one from the back is enough to keep to the
    // capacity.
    if (int(entries.size()) > capacity) entries.pop_back();
}

QString AttributionDiagnostics::Describe(int maximumEntries) const {
    QString text;
    for (const AttributionDiagnosticEntry& entry : entries) {
        // Counts down as it goes: 10 allows ten lines, and zero or less gives an empty text.
        if (maximumEntries-- <= 0) break;
        // A line reads like "level_up [42] -> AdTrace,GameAnalytics | default-policy".
        text += entry.EventName + " [" + entry.EventId + "] -> " +
                (entry.Targets.isEmpty() ? "(no target)" : entry.Targets.join(','));
        QStringList excluded;
        for (const RoutingExclusion& exclusion : entry.Excluded)
            excluded += exclusion.ToString();
        if (!excluded.isEmpty()) text += " | excluded: " + excluded.join(';');
        if (entry.UsedDefaultPolicy) text += " | default-policy";
        text += '\n';
    }
    return text;
}
