#pragma once

#include "Domain/Attribution/AttributionRecords.h"
#include "Domain/Attribution/AttributionRouter.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

#include <deque>
#include <functional>
#include <memory>
#include <stdexcept>

// An adapter of an outside service is one object: an IAttributionProvider and whichever others of these
// contracts the service can serve. The hub calls it on the main thread. Tasks end early, with
// host::Cancelled, when their token is cancelled.

class IAttributionProvider {
public:
    virtual ~IAttributionProvider() = default;
    virtual QString Name() const = 0;
    //! Ends once the service can be used, else throws.
    virtual QCoro::Task<> InitializeAsync(host::CancellationToken token) = 0;
    //! Whether what it accepts stays on the device.
    virtual bool IsStandIn() const { return false; }
};

class IProviderCapabilities {
public:
    virtual ~IProviderCapabilities() = default;
    virtual ProviderCapabilities Capabilities() const = 0;
};

class ITrackingProvider {
public:
    virtual ~ITrackingProvider() = default;
    virtual QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent trackingEvent,
                                                                host::CancellationToken token) = 0;
};

class IPurchaseTrackingProvider {
public:
    virtual ~IPurchaseTrackingProvider() = default;
    virtual QCoro::Task<ProviderDispatchResult> TrackPurchaseAsync(TrackingEvent purchase,
                                                                   host::CancellationToken token) = 0;
};

class IAdRevenueProvider {
public:
    virtual ~IAdRevenueProvider() = default;
    virtual QCoro::Task<ProviderDispatchResult> TrackAdRevenueAsync(TrackingEvent adRevenue,
                                                                    host::CancellationToken token) = 0;
};

class IIdentityProvider {
public:
    virtual ~IIdentityProvider() = default;
    virtual QCoro::Task<> SetUserIdAsync(QString userId, host::CancellationToken token) = 0;
    virtual QCoro::Task<> ClearUserIdAsync(host::CancellationToken token) = 0;
};

class IConsentProvider {
public:
    virtual ~IConsentProvider() = default;
    virtual QCoro::Task<> ApplyConsentAsync(ConsentSettings settings, host::CancellationToken token) = 0;
};

class IAttributionDataProvider {
public:
    virtual ~IAttributionDataProvider() = default;
    //! None while the service has none.
    virtual QCoro::Task<std::optional<AttributionData>>
    GetAttributionAsync(host::CancellationToken token) = 0;
};

//! An adapter that may have to wait before it can start.
class IProviderInitializationGate {
public:
    virtual ~IProviderInitializationGate() = default;
    virtual bool CanInitialize() const = 0;
    virtual QString WaitingReason() const = 0;
};

class IProviderDiagnostics {
public:
    virtual ~IProviderDiagnostics() = default;
    virtual QString DescribeState() const = 0;
};

//! An adapter cannot start, and won't without a change.
class ProviderInitializationException : public std::runtime_error {
public:
    ProviderInitializationException(const QString& errorType, const QString& message)
        : std::runtime_error(message.toStdString()),
          ErrorType(isBlank(errorType) ? QStringLiteral("Configuration") : errorType) {}
    const QString ErrorType;
};

//! An adapter's service cannot do this.
class NotSupportedException : public std::logic_error {
    using std::logic_error::logic_error;
};
class InvalidOperationException : public std::logic_error {
    using std::logic_error::logic_error;
};
class TimeoutException : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

//! Where providers are called.
class IAttributionDispatcher {
public:
    using Action = std::function<QCoro::Task<>()>;
    virtual ~IAttributionDispatcher() = default;
    virtual QCoro::Task<> InvokeAsync(Action action, host::CancellationToken token) = 0;
};

//! On the main thread: at once for callers there, else posted. Then the caller is released as soon as the
//! token is cancelled.
class SynchronizationContextAttributionDispatcher final : public IAttributionDispatcher {
public:
    QCoro::Task<> InvokeAsync(Action action, host::CancellationToken token) override;
};

//! On the caller's thread.
class InlineAttributionDispatcher final : public IAttributionDispatcher {
public:
    QCoro::Task<> InvokeAsync(Action action, host::CancellationToken token) override;
};

class IAttributionLogger {
public:
    virtual ~IAttributionLogger() = default;
    virtual void Log(AttributionLogLevel level, const QString& message) = 0;
    virtual bool IsEnabled(AttributionLogLevel level) const = 0;

    void Debug(const QString& message) { Log(AttributionLogLevel::Debug, message); }
    void Info(const QString& message) { Log(AttributionLogLevel::Info, message); }
    void Warning(const QString& message) { Log(AttributionLogLevel::Warning, message); }
    void Error(const QString& message) { Log(AttributionLogLevel::Error, message); }
};

//! Into the process's log.
class EngineConsoleAttributionLogger final : public IAttributionLogger {
public:
    explicit EngineConsoleAttributionLogger(bool debug = false) : debugEnabled(debug) {}
    void Log(AttributionLogLevel level, const QString& message) override;
    bool IsEnabled(AttributionLogLevel level) const override {
        return debugEnabled || level >= AttributionLogLevel::Info;
    }

private:
    const bool debugEnabled;
};

class NullAttributionLogger final : public IAttributionLogger {
public:
    static std::shared_ptr<IAttributionLogger> Instance();
    void Log(AttributionLogLevel, const QString&) override {}
    bool IsEnabled(AttributionLogLevel) const override { return false; }
};

struct AttributionDiagnosticEntry {
    QString EventId, EventName, CreatedAtUtc;
    QStringList Targets;
    QList<RoutingExclusion> Excluded;
    bool UsedDefaultPolicy = false;
    QString ConsentSummary;
};

//! The newest routing decisions.
class AttributionDiagnostics {
public:
    explicit AttributionDiagnostics(int historySize) : capacity(std::max(1, historySize)) {}

    int Capacity() const { return capacity; }
    void Record(const TrackingEvent& trackingEvent, const RoutingDecision& decision,
                const ConsentSettings& consent);
    //! Newest first.
    QList<AttributionDiagnosticEntry> Snapshot() const { return {entries.begin(), entries.end()}; }
    void Clear() { entries.clear(); }
    //! A line for each.
    QString Describe(int maximumEntries = 10) const;

private:
    int capacity;
    std::deque<AttributionDiagnosticEntry> entries;
};

//! The short type of the exception that is being handled.
QString currentErrorType();
