#pragma once

#include "Core/Records/DateTime.h"
#include "Core/Records/Decimal.h"
#include "Core/Records/Text.h"
#include "Domain/Attribution/ConsentSettings.h"

#include <QList>
#include <QStringList>

#include <functional>
#include <optional>
#include <utility>
#include <variant>

// Values all through: whoever keeps one has a copy of its own. A text that is missing is empty.

//! The time by which events are stamped, expire and are tried again.
struct AttributionTime {
    static DateTime utcNow();
    //! Since the Unix epoch.
    static qint64 milliseconds() { return millisecondsOf(utcNow()); }
    static qint64 millisecondsOf(DateTime utc);
    static QString stamp() { return QString::fromStdString(utcNow().toFullText()); }
    //! Another clock for tests; none brings back the device's.
    static void use(std::function<DateTime()> clock);
};

inline bool isBlank(const QString& text) { return QStringView(text).trimmed().isEmpty(); }

//! What a parameter may be given; std::monostate for a missing value.
using TrackingValue = std::variant<std::monostate, QString, bool, qint64, quint64, double, Decimal>;
//! In the caller's order.
using TrackingMap = QList<std::pair<QString, TrackingValue>>;

struct TrackingParameter {
    QString key;
    TrackingValueKind kind = TrackingValueKind::String;
    QString stringValue; //!< a decimal's digits, too
    qint64 longValue = 0;
    double doubleValue = 0;
    bool boolValue = false;

    //! None for a blank key, a missing value, a number without end or one too large.
    static std::optional<TrackingParameter> TryCreate(const QString& key, const TrackingValue& value);

    TrackingValue ToObject() const;
    //! Numbers as in code, not as the device's language writes them.
    QString ToInvariantString() const;
    std::optional<double> TryGetDouble() const;
    bool operator==(const TrackingParameter&) const = default;
};

//! Builds a list of parameters with distinct keys.
class TrackingParameters {
public:
    //! Replaces the value of a key that is there. Throws std::invalid_argument for what cannot be a
    //! parameter.
    TrackingParameters& Add(const QString& key, const TrackingValue& value);
    std::optional<TrackingParameter> TryGet(const QString& key) const;
    int Count() const { return int(m_list.size()); }
    const QList<TrackingParameter>& Snapshot() const { return m_list; }
    TrackingMap ToMap() const;

    //! Parameters from a caller's map within these limits; longer texts are cut. When it returns false,
    //! `error` says why.
    static bool TryFrom(const TrackingMap& source, int maximumCount, TrackingParameters& parameters,
                        QString& error, int maximumValueLength = std::numeric_limits<int>::max());

private:
    QList<TrackingParameter> m_list;
};

//! What is tracked, stored and delivered.
struct TrackingEvent {
    int schemaVersion = 1;
    QString eventId;
    QString eventName;
    QString idempotencyKey;
    QString userId;
    QString createdAtUtc;
    qint64 expiresAtUnixMilliseconds = 0; //!< never when it is 0 or less
    TrackingPriority priority = TrackingPriority::Normal;
    ConsentPurpose purpose = ConsentPurpose::Analytics;
    TrackingEventKind kind = TrackingEventKind::Event;
    QList<TrackingParameter> parameters;
    QString transactionId, productId, currency;
    QString adNetwork, adUnit, adFormat, placement, precision;
    QString amountInvariant;
    int quantity = 1;

    //! 0 when there is none.
    Decimal Amount() const;
    void SetAmount(Decimal amount) { amountInvariant = QString::fromStdString(amount.toText()); }
};

struct PurchaseEvent {
    QString transactionId, productId;
    Decimal price;
    QString currency;
    int quantity = 1;
    TrackingParameters additionalParameters;
};

struct AdRevenueEvent {
    Decimal revenue;
    QString currency, adNetwork, adUnit, adFormat, placement, precision;
    TrackingParameters additionalParameters;
};

//! What a provider knows of how the user came to install the app.
struct AttributionData {
    QString providerName, network, campaign, adGroup, creative, clickLabel, adid;
    std::optional<bool> isFirstLaunch, isOrganic;
    QString rawDataJson, receivedAtUtc;
};

//! One provider's delivery of one event.
struct ProviderDeliveryRecord {
    QString providerName;
    ProviderDeliveryState state = ProviderDeliveryState::Pending;
    int attemptCount = 0;
    qint64 nextAttemptUnixMilliseconds = 0; //!< 0: at once
    QString lastErrorType;
    QString lastUpdatedAtUtc;

    //! Whether there is still something to do.
    bool IsOpen() const {
        return state == ProviderDeliveryState::Pending || state == ProviderDeliveryState::Dispatching ||
               state == ProviderDeliveryState::RetryPending;
    }
    bool Is(const QString& provider) const {
        return providerName.compare(provider, Qt::CaseInsensitive) == 0;
    }
};

struct AttributionRecord {
    TrackingEvent trackingEvent;
    QList<ProviderDeliveryRecord> deliveries;

    const ProviderDeliveryRecord* FindDelivery(const QString& providerName) const;
    //! Every delivery has ended, in whichever way.
    bool IsTerminal() const;
    bool IsFullyAccepted() const;
    bool IsFailed() const;
    bool IsExpired(qint64 nowUnixMilliseconds) const;
};

//! The answer to one tracking call.
struct TrackingReceipt {
    TrackingReceiptState State = TrackingReceiptState::Rejected;
    QString EventId, Message;
    QStringList Targets;

    bool IsPersisted() const { return State == TrackingReceiptState::Persisted; }
    bool IsDuplicate() const { return State == TrackingReceiptState::Duplicate; }
    bool IsRejected() const { return State == TrackingReceiptState::Rejected; }
    QString ToString() const;
};

//! A provider's answer to one delivery.
struct ProviderDispatchResult {
    ProviderResultKind Kind = ProviderResultKind::AcceptedBySdk;
    QString ErrorType, Message;

    bool IsAccepted() const { return Kind == ProviderResultKind::AcceptedBySdk; }
    static ProviderDispatchResult Accepted(const QString& message = {}) {
        return {ProviderResultKind::AcceptedBySdk, {}, message};
    }
    static ProviderDispatchResult Retryable(const QString& errorType, const QString& message = {}) {
        return {ProviderResultKind::RetryableFailure, errorType, message};
    }
    static ProviderDispatchResult Permanent(const QString& errorType, const QString& message = {}) {
        return {ProviderResultKind::PermanentFailure, errorType, message};
    }
    static ProviderDispatchResult Unsupported(const QString& message = {}) {
        return {ProviderResultKind::Unsupported, {}, message};
    }
};

struct ProviderStatusSnapshot {
    QString Name;
    ProviderState State = ProviderState::NotRegistered;
    ProviderCapabilities Capabilities = ProviderCapabilities::None;
    QString LastFailureType;
    std::optional<DateTime> LastInitializationUtc, LastSuccessfulDispatchUtc, LastFailureUtc;
    int RetryCount = 0, PendingDeliveries = 0;
    QString LastMessage;
};

struct AttributionStatusSnapshot {
    AttributionSystemState State = AttributionSystemState::Uninitialized;
    QList<ProviderStatusSnapshot> Providers;
    int PendingEventCount = 0, FailedEventCount = 0, StoredRecordCount = 0, QueueCapacity = 0;
    ConsentSettings Consent;
};

struct AttributionStoreStats {
    int StoredRecords = 0, PendingRecords = 0, FailedRecords = 0, IdempotencyKeys = 0;
    qint64 ApproximateBytes = 0;
};
