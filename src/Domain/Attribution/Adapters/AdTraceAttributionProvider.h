/*
 * Declares the AdTrace adapter: one object that serves tracking, purchases, ad revenue, identity,
 * consent, attribution data, the start gate and diagnostics on top of AdTraceSdk. Values taken at
 * construction are const, while consent, the user's id, the latest attribution and the counters
 * change as the app runs. The public tasks bring work in from the hub, and the private on...
 * handlers have the shape of the SDK's callbacks, through which reports come back. Both sides meet
 * in the same unlocked fields.
 */
#pragma once

#include "Domain/Attribution/Adapters/AdTraceSdk.h"
#include "Domain/Attribution/AttributionContracts.h"
#include "Host/Scene/Ref.h"

//! Hands events, revenue, consent and the user's id to AdTrace. For the main thread.
class AdTraceAttributionProvider final : public IAttributionProvider,
                                         public IProviderCapabilities,
                                         public ITrackingProvider,
                                         public IPurchaseTrackingProvider,
                                         public IAdRevenueProvider,
                                         public IIdentityProvider,
                                         public IConsentProvider,
                                         public IAttributionDataProvider,
                                         public IProviderInitializationGate,
                                         public IProviderDiagnostics,
                                         public std::enable_shared_from_this<AdTraceAttributionProvider> {
public:
    using Token = host::CancellationToken;
    static constexpr const char* DefaultBridgeName = "VelkAdTraceBridge";
    static constexpr const char* DefaultAdRevenueSource = "engine_ads_sdk";

    // The object has to be owned by a shared_ptr, as with std::make_shared: shared_from_this
    // throws std::bad_weak_ptr on an object that has no such owner, and also inside this
    // constructor. A logger that is left out arrives as an empty pointer.
    explicit AdTraceAttributionProvider(AttributionProviderSettings settings,
                                        std::shared_ptr<IAttributionLogger> logger = {});

    QString Name() const override { return "AdTrace"; }
    // Asked afresh at each call, so the answer follows a later AdTraceSdk::use.
    bool IsStandIn() const override { return AdTraceSdk::current().IsStandIn(); }
    // 63 sets the six lowest bits, 1 + 2 + 4 + 8 + 16 + 32, so changing the enum's values changes
    // what this adapter claims.
    ProviderCapabilities Capabilities() const override { return ProviderCapabilities(63); }
    // Without requireUserId the gate is open from the start; with it, the gate stays shut while
    // externalDeviceId is empty.
    bool CanInitialize() const override { return !requireUserId || !externalDeviceId.isEmpty(); }
    QString WaitingReason() const override;
    QString DescribeState() const override;
    QString BridgeObjectName() const;

    // The arguments of these tasks are taken by value because a coroutine can outlive the caller's
    // variables; a reference could dangle after a suspension.
    QCoro::Task<> InitializeAsync(Token token) override;
    QCoro::Task<> ApplyConsentAsync(ConsentSettings newConsent, Token token) override;
    QCoro::Task<> SetUserIdAsync(QString userId, Token token) override;
    QCoro::Task<> ClearUserIdAsync(Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent trackingEvent, Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackPurchaseAsync(TrackingEvent purchase, Token token) override;
    QCoro::Task<ProviderDispatchResult> TrackAdRevenueAsync(TrackingEvent adRevenue, Token token) override;
    QCoro::Task<std::optional<AttributionData>> GetAttributionAsync(Token token) override;

private:
    AdTraceLogLevel parseLogLevel() const;
    AdTraceConfig buildConfig();
    void findBridge();
    void passConsent();
    ProviderDispatchResult track(const TrackingEvent& event, bool isPurchase);
    std::optional<AttributionData> convert(const AdTraceAttributionSnapshot& snapshot) const;

    void onAttribution(const AdTraceAttributionSnapshot& snapshot);
    // The SDK's config has separate callbacks for success and failure; here one handler takes
    // both, told apart by the flag.
    void onEvent(const AdTraceReport& report, bool succeeded);
    void onSession(const AdTraceReport& report, bool succeeded);
    void onDeeplink(const QString& link);

    // Members are initialised in the order of declaration, so settings has to stay above any value
    // that is derived from it.
    const AttributionProviderSettings settings;
    const std::shared_ptr<IAttributionLogger> logger;
    const AttributionEventMapper mapper;
    const QString appToken;
    const AdTraceEnvironment environment;
    const AdTraceLogLevel logLevel;
    const bool requireUserId, sendValueParameters, disableSdkWhenDenied;
    const QString adRevenueSource;
    const int maximumParameterValueLength;

    ConsentSettings consent;
    // Being optional, it can tell "nothing applied yet" from "applied, with everything refused".
    std::optional<ConsentSettings> appliedConsent;
    QString externalDeviceId, lastDeeplinkHost, lastAcknowledgedToken;
    std::optional<AttributionData> cachedAttribution;
    host::Ref<host::SceneObject> bridge;
    bool started = false, sessionEstablished = false, lastFailureWillRetry = false;
    int eventAcknowledgements = 0, eventFailures = 0, sessionSuccesses = 0, sessionFailures = 0,
        attributionUpdates = 0;
    std::optional<DateTime> lastEventAcknowledgementUtc, lastEventFailureUtc, lastSessionUtc;
};
