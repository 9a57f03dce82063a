/*
 * Passes events, purchases and the user's id on to the current GameAnalyticsSdk, without ever
 * starting it. Each task first checks its token and then whether the SDK is up. Initialising or
 * setting an id too early throws, whereas tracking too early returns a retryable result. Events
 * become a map of typed fields, and purchases become whole minor units with a currency.
 */
#include "Domain/Attribution/Adapters/GameAnalyticsProvider.h"

#include "Analytics/GameAnalyticsSdk.h"

#include <QVariantMap>

#include <limits>

static GameAnalyticsSdk& sdk() { return GameAnalyticsSdk::current(); }

static void requireSdk() {
    if (!sdk().IsInitialized())
        throw InvalidOperationException("GameAnalytics is initialized by the existing Velk bootstrap.");
}

static QVariant fieldOf(const TrackingParameter& parameter) {
    switch (parameter.kind) {
    case TrackingValueKind::Boolean:
        return parameter.boolValue;
    case TrackingValueKind::Int64:
        return parameter.longValue;
    case TrackingValueKind::Double:
        return parameter.doubleValue;
    // Kinds without a case of their own travel as text.
    default:
        return parameter.ToInvariantString();
    }
}

//! Hundredths, halves away from zero. None when they don't fit.
static std::optional<int> minorUnits(Decimal amount) {
    // The limits are those of int moved two decimal places, so the largest is 21474836.47.
    // Comparing before multiplying means the conversion to int below can't overflow.
    const Decimal largest = Decimal::scaled(std::numeric_limits<int>::max(), 2);
    const Decimal smallest = Decimal::scaled(std::numeric_limits<int>::min(), 2);
    if (amount > largest || amount < smallest) return std::nullopt;
    // The half takes the sign of the amount, as truncation goes towards zero: 4.995 gives 499.5 +
    // 0.5 = 500, -4.995 gives -500, and 1.234 gives 123.9, cut to 123.
    const Decimal half = Decimal::scaled(amount < Decimal(0) ? -5 : 5, 1);
    return int((amount * Decimal(100) + half).truncated());
}

bool GameAnalyticsProvider::IsStandIn() const { return sdk().IsStandIn(); }

bool GameAnalyticsProvider::CanInitialize() const { return sdk().IsInitialized(); }

QString GameAnalyticsProvider::WaitingReason() const {
    return CanInitialize() ? QString() : "GameAnalytics is initialized by the existing Velk bootstrap.";
}

QCoro::Task<> GameAnalyticsProvider::InitializeAsync(Token token) {
    token.throwIfCancelled();
    requireSdk();
    co_return;
}

QCoro::Task<> GameAnalyticsProvider::SetUserIdAsync(QString userId, Token token) {
    token.throwIfCancelled();
    requireSdk();
    sdk().SetCustomUserId(userId);
    co_return;
}

QCoro::Task<> GameAnalyticsProvider::ClearUserIdAsync(Token token) {
    token.throwIfCancelled();
    // Before the SDK is up this ends quietly instead of throwing as SetUserIdAsync does, so a
    // sign-out can't fail for that reason.
    if (sdk().IsInitialized()) sdk().SetCustomUserId({});
    co_return;
}

QCoro::Task<ProviderDispatchResult> GameAnalyticsProvider::TrackEventAsync(TrackingEvent event, Token token) {
    token.throwIfCancelled();
    // The app may start the SDK later, so the event is reported as worth another try rather than
    // as lost.
    if (!sdk().IsInitialized()) co_return ProviderDispatchResult::Retryable("NotInitialized");
    // A key that occurs twice keeps its last value, and the map orders fields by key, not as they
    // came.
    QVariantMap fields;
    for (const TrackingParameter& parameter : event.parameters)
        fields[parameter.key] = fieldOf(parameter);
    sdk().NewDesignEvent(event.eventName, fields);
    co_return ProviderDispatchResult::Accepted();
}

QCoro::Task<ProviderDispatchResult> GameAnalyticsProvider::TrackPurchaseAsync(TrackingEvent purchase,
                                                                              Token token) {
    token.throwIfCancelled();
    if (!sdk().IsInitialized()) co_return ProviderDispatchResult::Retryable("NotInitialized");
    const std::optional<int> amount = minorUnits(purchase.Amount());
    // An amount outside int's range or a blank currency would fail the same way on each try, hence
    // Unsupported and not Retryable. Zero and negative amounts within the range pass.
    if (!amount || isBlank(purchase.currency))
        co_return ProviderDispatchResult::Unsupported(
            "GameAnalytics business event supports integer minor units and a currency code.");
    sdk().NewBusinessEvent(purchase.currency, *amount, "purchase", purchase.productId, "Velk");
    co_return ProviderDispatchResult::Accepted();
}
