/*
 * Declares a purely static front to the shared attribution manager, so callers need no object of
 * their own. InitializeAsync comes first and ShutdownAsync last; between them, calls are forwarded
 * to the current hub. Methods that return a task move to the main thread by themselves, while the
 * plain ones run on the caller's thread.
 */
#pragma once

#include "Domain/Attribution/VelkAttributionManager.h"

//! The entry to attribution, for any thread; all waits resume on the main one. Without a hub every call ends
//! at once and harmlessly, and the user and the consent are kept for the time when there is one.
class VelkTracker {
public:
    using Token = host::CancellationToken;

    // True as soon as the hub object exists, which is before InitializeAsync has finished starting
    // it.
    static bool IsInitialized() { return CurrentOrNull() != nullptr; }
    //! Makes the hub if there is none, and waits for its start.
    static QCoro::Task<AttributionStatusSnapshot>
    InitializeAsync(std::shared_ptr<const AttributionConfig> config,
                    VelkAttributionManager::Providers providers, std::optional<ConsentSettings> consent = {},
                    std::shared_ptr<IAttributionEventStore> store = {},
                    std::shared_ptr<IAttributionDispatcher> dispatcher = {},
                    std::shared_ptr<IAttributionLogger> logger = {}, Token token = {});
    // Forgets the hub but not the user or consent, so InitializeAsync can be called again
    // afterwards and builds a new one.
    static QCoro::Task<> ShutdownAsync();

    static QCoro::Task<TrackingReceipt> TrackEvent(QString eventName, TrackingMap parameters = {},
                                                   QString idempotencyKey = {},
                                                   ConsentPurpose purpose = ConsentPurpose::Analytics,
                                                   TrackingPriority priority = TrackingPriority::Normal,
                                                   Token token = {});
    // Turns the parameters back into a map and uses the overload above, so they pass through the
    // same limits in the manager.
    static QCoro::Task<TrackingReceipt> TrackEvent(QString eventName, TrackingParameters parameters,
                                                   QString idempotencyKey = {},
                                                   ConsentPurpose purpose = ConsentPurpose::Analytics,
                                                   TrackingPriority priority = TrackingPriority::Normal,
                                                   Token token = {}) {
        return TrackEvent(eventName, parameters.ToMap(), idempotencyKey, purpose, priority, token);
    }
    static QCoro::Task<TrackingReceipt> TrackPurchase(PurchaseEvent purchase, Token token = {});
    static QCoro::Task<TrackingReceipt> TrackAdRevenue(AdRevenueEvent adRevenue, Token token = {});

    // A blank id has the same effect as ClearUserId.
    static QCoro::Task<> SetUserId(QString userId, Token token = {});
    static QCoro::Task<> ClearUserId(Token token = {});
    static QCoro::Task<> SetConsent(ConsentSettings settings, Token token = {});
    static QCoro::Task<> FlushAsync(Token token = {});
    static QCoro::Task<> RetryProvider(QString providerName, Token token = {});

    static QCoro::Task<std::optional<AttributionData>> GetPrimaryAttributionAsync(Token token = {});
    static QCoro::Task<QList<AttributionData>> GetAllAttributionDataAsync(Token token = {});
    static QCoro::Task<AttributionStatusSnapshot> GetStatusAsync(Token token = {});

    // On the main thread only
    static AttributionStatusSnapshot GetStatus();
    static QList<AttributionDiagnosticEntry> GetRecentDiagnostics();
    static QString DescribeProviders();
    static RoutingDecision DescribeRoute(const QString& eventName);

private:
    using Hub = std::shared_ptr<VelkAttributionManager>;
    // The result must be checked for null, and kept in a local variable for as long as the hub is
    // used.
    static Hub CurrentOrNull();
};
