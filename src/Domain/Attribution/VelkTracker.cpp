/*
 * Gives the whole app one shared attribution manager and forwards calls to it from any thread.
 * Calls that wait take a copy of the hub pointer under the lock, move to the main thread and then
 * call the hub. User id and consent are also remembered here, so they can be given before a hub
 * exists and are handed over by InitializeAsync. They outlive ShutdownAsync, so a later hub
 * receives them too.
 */
#include "Domain/Attribution/VelkTracker.h"

#include <mutex>

namespace {

//! Never held while the hub is called.
std::mutex gate;
// Guarded by gate, as are the two values below; null before the first InitializeAsync and again
// after ShutdownAsync.
std::shared_ptr<VelkAttributionManager> manager;
// What the app said last, for a hub that is yet to come
std::optional<ConsentSettings> latestConsent;
// Kept trimmed; empty means that there is no user to hand over.
QString latestUserId;

//! Goes on on the main thread.
QCoro::Task<> onMainThread() {
    if (!host::MainThread::isCurrent()) co_await host::MainThread::later();
}

//! To be read after the last wait: a refusal may have come during it.
std::optional<ConsentSettings> currentConsent() {
    const std::lock_guard lock(gate);
    return latestConsent;
}

TrackingReceipt notReady() {
    return {
        TrackingReceiptState::NotInitialized,
        {},
        "Attribution Hub is not initialized. Call VelkTracker.InitializeAsync from the first scene bootstrap "
        "before tracking events; the receipt is returned so the caller can react instead of losing the event "
        "silently.",
        {}};
}

} // namespace

// Returns a copy of the shared pointer, so a hub in use stays alive even if ShutdownAsync takes it
// out of manager meanwhile.
VelkTracker::Hub VelkTracker::CurrentOrNull() {
    const std::lock_guard lock(gate);
    return manager;
}

QCoro::Task<AttributionStatusSnapshot> VelkTracker::InitializeAsync(
    std::shared_ptr<const AttributionConfig> config, VelkAttributionManager::Providers providers,
    std::optional<ConsentSettings> consent, std::shared_ptr<IAttributionEventStore> store,
    std::shared_ptr<IAttributionDispatcher> dispatcher, std::shared_ptr<IAttributionLogger> logger,
    Token token) {
    // Thrown inside a coroutine, so the caller meets the exception when awaiting the task.
    if (!config) throw std::invalid_argument("config");
    // Consent left out does not erase what an earlier SetConsent stored; that value is then used
    // for the start.
    if (consent) {
        const std::lock_guard lock(gate);
        latestConsent = consent;
    }
    co_await onMainThread();
    Hub current;
    QString userId;
    {
        const std::lock_guard lock(gate);
        // Checked and made under one lock, so two concurrent calls share one hub. When a hub
        // exists already, the config, providers, store, dispatcher and logger passed here are not
        // used.
        if (!manager)
            manager = std::make_shared<VelkAttributionManager>(config, providers, store, dispatcher, logger);
        current = manager;
        userId = latestUserId;
    }
    // Done before the start, so that providers and events have the user from the beginning.
    if (!userId.isEmpty()) co_await current->SetUserId(userId, token);
    consent = currentConsent();
    co_return co_await current->InitializeAsync(consent, token);
}

QCoro::Task<> VelkTracker::ShutdownAsync() {
    co_await onMainThread();
    Hub taken;
    {
        const std::lock_guard lock(gate);
        // Taken out under the lock but shut down outside it: a second call finds null and does
        // nothing, and new calls see no hub while this one is still closing.
        taken = std::exchange(manager, nullptr);
    }
    if (taken) co_await taken->ShutdownAsync();
}

QCoro::Task<TrackingReceipt> VelkTracker::TrackEvent(QString eventName, TrackingMap parameters,
                                                     QString idempotencyKey, ConsentPurpose purpose,
                                                     TrackingPriority priority, Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return notReady();
    co_await onMainThread();
    co_return co_await hub->TrackEvent(eventName, parameters, idempotencyKey, purpose, priority, token);
}

QCoro::Task<TrackingReceipt> VelkTracker::TrackPurchase(PurchaseEvent purchase, Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return notReady();
    co_await onMainThread();
    co_return co_await hub->TrackPurchase(purchase, token);
}

QCoro::Task<TrackingReceipt> VelkTracker::TrackAdRevenue(AdRevenueEvent adRevenue, Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return notReady();
    co_await onMainThread();
    co_return co_await hub->TrackAdRevenue(adRevenue, token);
}

QCoro::Task<> VelkTracker::SetUserId(QString userId, Token token) {
    {
        const std::lock_guard lock(gate);
        // Remembered even when a hub exists, for the sake of a later one. A blank id is stored as
        // empty, which InitializeAsync treats as no user.
        latestUserId = userId.trimmed();
    }
    if (const Hub hub = CurrentOrNull()) {
        co_await onMainThread();
        co_await hub->SetUserId(userId, token);
    }
}

QCoro::Task<> VelkTracker::ClearUserId(Token token) {
    {
        const std::lock_guard lock(gate);
        latestUserId.clear();
    }
    if (const Hub hub = CurrentOrNull()) {
        co_await onMainThread();
        co_await hub->ClearUserId(token);
    }
}

QCoro::Task<> VelkTracker::SetConsent(ConsentSettings settings, Token token) {
    {
        const std::lock_guard lock(gate);
        latestConsent = settings;
    }
    if (const Hub hub = CurrentOrNull()) {
        co_await onMainThread();
        // Read again after the thread change, so the newest settings win: if one thread grants and
        // another denies while the first is waiting, both pass on the denial. The value is
        // present, since it was stored above and nothing here resets it.
        settings = *currentConsent();
        co_await hub->SetConsent(settings, token);
    }
}

QCoro::Task<> VelkTracker::FlushAsync(Token token) {
    if (const Hub hub = CurrentOrNull()) {
        co_await onMainThread();
        co_await hub->FlushAsync(token);
    }
}

QCoro::Task<> VelkTracker::RetryProvider(QString providerName, Token token) {
    if (const Hub hub = CurrentOrNull()) {
        co_await onMainThread();
        co_await hub->RetryProvider(providerName, token);
    }
}

QCoro::Task<std::optional<AttributionData>> VelkTracker::GetPrimaryAttributionAsync(Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return std::nullopt;
    co_await onMainThread();
    co_return co_await hub->GetPrimaryAttributionAsync(token);
}

QCoro::Task<QList<AttributionData>> VelkTracker::GetAllAttributionDataAsync(Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return QList<AttributionData>();
    co_await onMainThread();
    co_return co_await hub->GetAllAttributionDataAsync(token);
}

QCoro::Task<AttributionStatusSnapshot> VelkTracker::GetStatusAsync(Token token) {
    const Hub hub = CurrentOrNull();
    if (!hub) co_return AttributionStatusSnapshot();
    co_await onMainThread();
    co_return co_await hub->GetStatusAsync(token);
}

// Does not wait and so cannot change threads, which is why the caller must already be on the main
// one; the same holds for the three methods below.
AttributionStatusSnapshot VelkTracker::GetStatus() {
    const Hub hub = CurrentOrNull();
    return hub ? hub->GetStatus() : AttributionStatusSnapshot();
}

QList<AttributionDiagnosticEntry> VelkTracker::GetRecentDiagnostics() {
    const Hub hub = CurrentOrNull();
    return hub ? hub->Diagnostics().Snapshot() : QList<AttributionDiagnosticEntry>();
}

QString VelkTracker::DescribeProviders() {
    const Hub hub = CurrentOrNull();
    return hub ? hub->DescribeProviders() : QStringLiteral("Attribution hub is not initialized.");
}

RoutingDecision VelkTracker::DescribeRoute(const QString& eventName) {
    const Hub hub = CurrentOrNull();
    return hub ? hub->DescribeRoute(eventName) : RoutingDecision();
}
