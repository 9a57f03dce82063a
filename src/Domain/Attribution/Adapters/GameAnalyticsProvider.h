#pragma once

#include "Domain/Attribution/AttributionContracts.h"

//! Hands events and purchases to the game-analytics service, which the app itself starts.
class GameAnalyticsProvider final : public IAttributionProvider,
                                    public ITrackingProvider,
                                    public IPurchaseTrackingProvider,
                                    public IIdentityProvider,
                                    public IProviderInitializationGate {
public:
    using Token = host::CancellationToken;

    QString Name() const override { return "GameAnalytics"; }
    bool IsStandIn() const override;
    bool CanInitialize() const override;
    QString WaitingReason() const override;
    // Starts nothing itself: it ends normally if the SDK is already up and throws
    // InvalidOperationException if not.
    QCoro::Task<> InitializeAsync(Token token) override;
    QCoro::Task<> SetUserIdAsync(QString userId, Token token) override;
    QCoro::Task<> ClearUserIdAsync(Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent trackingEvent, Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackPurchaseAsync(TrackingEvent purchase, Token token) override;
};
