/*
 * Declares a provider for tests that implements the tracking, purchase, ad revenue, identity,
 * consent and attribution data contracts in one class, along with the initialization gate. A test
 * sets the public behavior fields, lets the code under test call the provider, and then reads the
 * counters and received events. Nothing here is locked, so the fields should be used from the
 * thread on which the provider is called.
 */
#pragma once

#include "Domain/Attribution/AttributionContracts.h"

#include <chrono>

// Chooses the outcome of a call. Retryable, Permanent and Unsupported become results of a
// dispatch, while Throw raises an exception. For a start, Retryable, Permanent and Throw raise
// different exceptions, and Unsupported has no effect.
enum class MockProviderBehavior : int {
    Accept = 0,
    Retryable = 1,
    Permanent = 2,
    Unsupported = 3,
    Throw = 4
};

//! A provider without a service, for tests: it does as it is told, and remembers what it got.
class MockAttributionProvider final : public IAttributionProvider,
                                      public IProviderCapabilities,
                                      public ITrackingProvider,
                                      public IPurchaseTrackingProvider,
                                      public IAdRevenueProvider,
                                      public IIdentityProvider,
                                      public IConsentProvider,
                                      public IAttributionDataProvider,
                                      public IProviderInitializationGate {
public:
    using Token = host::CancellationToken;
    using Behavior = MockProviderBehavior;

    // Uses the one behavior for starting and dispatching alike.
    explicit MockAttributionProvider(const QString& name, Behavior behavior = Behavior::Accept)
        : MockAttributionProvider(name, behavior, behavior, ProviderCapabilities::None) {}
    //! No declared capability stands for all.
    MockAttributionProvider(const QString& name, Behavior dispatchBehavior, Behavior initializeBehavior,
                            ProviderCapabilities declaredCapabilities);

    QString Name() const override { return name; }
    ProviderCapabilities Capabilities() const override { return capabilities; }
    // With RequiresUserId set, the gate stays closed until SetUserIdAsync() has brought an id that
    // isn't empty, and ClearUserIdAsync() closes it again.
    bool CanInitialize() const override { return !RequiresUserId || !LastUserId.isEmpty(); }
    bool AllowInitialization() const { return CanInitialize(); }
    QString WaitingReason() const override { return CanInitialize() ? QString() : "Waiting for a user id."; }

    QCoro::Task<> InitializeAsync(Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent trackingEvent, Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackPurchaseAsync(TrackingEvent purchase, Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackAdRevenueAsync(TrackingEvent adRevenue, Token token) override;
    QCoro::Task<> SetUserIdAsync(QString newUserId, Token token) override;
    QCoro::Task<> ClearUserIdAsync(Token token) override;
    QCoro::Task<> ApplyConsentAsync(ConsentSettings settings, Token token) override;
    QCoro::Task<std::optional<AttributionData>> GetAttributionAsync(Token token) override;

    // Read at the time of each call, so a test can let a provider fail first and recover later.
    Behavior DispatchBehavior, InitializeBehavior;
    // Zero means that no timed delay is awaited.
    std::chrono::milliseconds InitializeDelay{0}, DispatchDelay{0};
    bool RequiresUserId = false;
    // What GetAttributionAsync() returns; empty until a test sets it.
    std::optional<AttributionData> Attribution;

    // What it got
    int InitializeCount = 0, EventCount = 0, PurchaseCount = 0, AdRevenueCount = 0, ConsentCount = 0,
        IdentityCount = 0, AttributionFetchCount = 0;
    QString LastUserId;
    QList<TrackingEvent> ReceivedEvents; //!< those that it accepted

private:
    // The common path of the three tracking methods; operation goes into the failure texts and
    // counter is the member to raise.
    QCoro::Task<ProviderDispatchResult> receive(TrackingEvent event, QString operation, int& counter,
                                                Token token);

    const QString name;
    const ProviderCapabilities capabilities;
};
