/*
 * Plays an attribution provider whose outcomes are set by two behaviors, one for starting and one
 * for dispatching. The three tracking methods differ only in their name and counter and share
 * receive(), which waits, then fails as told or records the event. Identity, consent and
 * attribution calls ignore the behaviors: they succeed unless cancelled and leave a trace in the
 * counters.
 */
#include "Domain/Attribution/Testing/MockAttributionProvider.h"

#include "Host/Tasks/Detach.h"

MockAttributionProvider::MockAttributionProvider(const QString& ownName, Behavior dispatch,
                                                 Behavior initialize, ProviderCapabilities declared)
    : DispatchBehavior(dispatch), InitializeBehavior(initialize), name(ownName),
      capabilities(declared == ProviderCapabilities::None ? ProviderCapabilities(63) : declared) {}

QCoro::Task<> MockAttributionProvider::InitializeAsync(Token token) {
    // Counted before the delay and the outcome, so starts that fail or are cancelled count as
    // well.
    ++InitializeCount;
    if (InitializeDelay.count() > 0) co_await host::delay(InitializeDelay, token);
    switch (InitializeBehavior) {
    case Behavior::Retryable:
        throw TimeoutException("Mock transient initialization failure.");
    case Behavior::Permanent:
        throw ProviderInitializationException("MockPermanent", "Mock permanent initialization failure.");
    case Behavior::Throw:
        throw InvalidOperationException("Mock initialization failure.");
    // Accept and Unsupported both end here: for a start, Unsupported is a success.
    default:
        co_return;
    }
}

// The counter is a reference to a member that is used after a wait, so the provider has to outlive
// the task.
QCoro::Task<ProviderDispatchResult> MockAttributionProvider::receive(TrackingEvent event, QString operation,
                                                                     int& counter, Token token) {
    // One of the two is awaited in either case, and the behavior is read only afterwards. A test
    // can therefore change DispatchBehavior while a call is waiting and see the new one take
    // effect.
    if (DispatchDelay.count() > 0)
        co_await host::delay(DispatchDelay, token);
    else
        co_await host::MainThread::later();
    switch (DispatchBehavior) {
    case Behavior::Retryable:
        co_return ProviderDispatchResult::Retryable("MockRetryable",
                                                    operation + " simulated transient failure.");
    case Behavior::Permanent:
        co_return ProviderDispatchResult::Permanent("MockPermanent",
                                                    operation + " simulated permanent failure.");
    case Behavior::Unsupported:
        co_return ProviderDispatchResult::Unsupported(operation + " is not supported by this mock.");
    case Behavior::Throw:
        // Leaves as an exception and not as a result, to exercise the caller's handling of an
        // adapter that throws.
        throw InvalidOperationException((operation + " simulated exception.").toStdString());
    default:
        break;
    }
    // Reached only on acceptance: refused events show up neither in the list nor in the counters.
    ReceivedEvents.append(event);
    ++counter;
    co_return ProviderDispatchResult::Accepted();
}

QCoro::Task<ProviderDispatchResult> MockAttributionProvider::TrackEventAsync(TrackingEvent event,
                                                                             Token token) {
    // Hands on the task of receive() directly, without being a coroutine itself.
    return receive(event, "TrackEventAsync", EventCount, token);
}
QCoro::Task<ProviderDispatchResult> MockAttributionProvider::TrackPurchaseAsync(TrackingEvent event,
                                                                                Token token) {
    return receive(event, "TrackPurchaseAsync", PurchaseCount, token);
}
QCoro::Task<ProviderDispatchResult> MockAttributionProvider::TrackAdRevenueAsync(TrackingEvent event,
                                                                                 Token token) {
    return receive(event, "TrackAdRevenueAsync", AdRevenueCount, token);
}

QCoro::Task<> MockAttributionProvider::SetUserIdAsync(QString newUserId, Token token) {
    token.throwIfCancelled();
    LastUserId = newUserId;
    // Setting and clearing share this counter, so setting an id and clearing it again gives 2.
    ++IdentityCount;
    co_return;
}

QCoro::Task<> MockAttributionProvider::ClearUserIdAsync(Token token) {
    token.throwIfCancelled();
    LastUserId.clear();
    ++IdentityCount;
    co_return;
}

// The settings are not kept; a test can see only how often consent was applied.
QCoro::Task<> MockAttributionProvider::ApplyConsentAsync(ConsentSettings, Token token) {
    token.throwIfCancelled();
    ++ConsentCount;
    co_return;
}

QCoro::Task<std::optional<AttributionData>> MockAttributionProvider::GetAttributionAsync(Token token) {
    token.throwIfCancelled();
    ++AttributionFetchCount;
    co_return Attribution;
}
