/*
 * Passes changes of user id and consent on to the attribution providers, and reads attribution
 * data and status back. Capabilities are found with as<...>(), and a provider without the needed
 * one is skipped. Provider calls run inside a try, so one that throws is logged and the next still
 * gets its turn. SetUserId and SetConsent store the new value before their first wait, then tell
 * the providers, then start eligible providers and flush if the manager is running. The coroutines
 * other than attributionOf hold shared_from_this(), so the manager outlives their suspensions.
 */
#include "Domain/Attribution/VelkAttributionManager.h"

// A blank id means clearing: "  " trims to empty and goes to ClearUserId, so SetUserIdAsync is not
// called with an empty id.
QCoro::Task<> VelkAttributionManager::SetUserId(QString newUserId, Token token) {
    const auto self = shared_from_this();
    const QString id = newUserId.trimmed();
    if (id.isEmpty()) {
        co_await ClearUserId(token);
        co_return;
    }
    // Stored before any wait, because CreateEvent copies userId: events made while the providers
    // are still being told already carry the new id.
    userId = id;
    for (const Runtime& runtime : SnapshotProviders()) {
        const auto identifying = runtime->as<IIdentityProvider>();
        if (!identifying) continue;
        try {
            std::function<QCoro::Task<>()> set = [identifying, id, token] {
                return identifying->SetUserIdAsync(id, token);
            };
            co_await call(std::move(set), token);
        } catch (...) {
            logger->Warning("Provider=" + runtime->name() +
                            " Operation=SetUserId Error=" + currentErrorType());
        }
    }
    // Before the start, as when VelkTracker::InitializeAsync sets the remembered user first, the
    // id is stored and passed on, but nothing is started or flushed yet.
    if (!initialized) co_return;
    co_await InitializeEligibleProvidersAsync(token);
    co_await FlushAsync(token);
}

// Events built earlier keep their id, since CreateEvent copied it into them; only later events go
// without one.
QCoro::Task<> VelkAttributionManager::ClearUserId(Token token) {
    const auto self = shared_from_this();
    userId.clear();
    for (const Runtime& runtime : SnapshotProviders()) {
        const auto identifying = runtime->as<IIdentityProvider>();
        if (!identifying) continue;
        try {
            std::function<QCoro::Task<>()> clear = [identifying, token] {
                return identifying->ClearUserIdAsync(token);
            };
            co_await call(std::move(clear), token);
        } catch (...) {
            logger->Warning("Provider=" + runtime->name() +
                            " Operation=ClearUserId Error=" + currentErrorType());
        }
    }
}

QCoro::Task<> VelkAttributionManager::SetConsent(ConsentSettings next, Token token) {
    const auto self = shared_from_this();
    const ConsentSettings previous = std::exchange(consent, next);
    logger->Info("Consent changed (" + previous.ToString() + " -> " + next.ToString() + ").");
    // Only the step into denial counts: Granted to Denied and Unknown to Denied are revocations,
    // Denied to Denied is not, so repeating the same settings suppresses nothing again.
    const auto isRevoked = [&](ConsentPurpose purpose) {
        return next.IsDenied(purpose) && !previous.IsDenied(purpose);
    };
    for (const Runtime& runtime : SnapshotProviders()) {
        if (const auto consenting = runtime->as<IConsentProvider>()) {
            // Made anew for each provider, so a slow one uses up its own time limit and not that
            // of the providers after it.
            const host::CancellationSource timeout =
                limited(token, config->providerInitializationTimeoutSeconds);
            try {
                // Takes the consent member and not next: if another SetConsent ran during an
                // earlier wait, the provider gets the newer settings.
                std::function<QCoro::Task<>()> apply = [consenting, now = consent, limit = timeout.token()] {
                    return consenting->ApplyConsentAsync(now, limit);
                };
                co_await call(std::move(apply), timeout.token());
            } catch (...) {
                // Unlike a failed identity call, a failed consent call is also recorded on the
                // runtime and not just logged.
                setFailure(*runtime, ProviderState::Failed, "ConsentApplyFailed",
                           host::exceptionText(std::current_exception()));
                runtime->heldBack.reset();
                logger->Warning("Provider=" + runtime->name() +
                                " Operation=ApplyConsent Error=" + currentErrorType());
            }
        }
        // Stands outside the capability check and the try, so it also covers providers that take
        // no consent calls or have just failed at one. With deletePendingOnConsentRevoked set it
        // is skipped, and the pass by purpose below takes over.
        if (config->suppressPendingOnConsentRevoked && !config->deletePendingOnConsentRevoked &&
            isRevoked(runtime->Config.requiredConsent))
            co_await eventStore->SuppressForProviderAsync(runtime->name().trimmed(), token);
    }
    if (config->deletePendingOnConsentRevoked) {
        for (const ConsentPurpose purpose : {ConsentPurpose::Analytics, ConsentPurpose::Attribution,
                                             ConsentPurpose::Advertising, ConsentPurpose::Personalization}) {
            if (!isRevoked(purpose)) continue;
            const int removed = co_await eventStore->SuppressForPurposeAsync(purpose, token);
            logger->Info(QString("Deleted %1 pending event(s) for revoked purpose %2.")
                             .arg(removed)
                             .arg(nameOf(purpose)));
        }
    }
    if (!isOpen()) co_return;
    co_await InitializeEligibleProvidersAsync(token);
    co_await FlushAsync(token);
}

// Gives nothing for a provider that lacks the capability, is not Ready, or throws: after a throw,
// data is still empty. The callers keep the manager alive.
QCoro::Task<std::optional<AttributionData>> VelkAttributionManager::attributionOf(Runtime runtime,
                                                                                  Token token) {
    const auto knowing = runtime->as<IAttributionDataProvider>();
    if (!knowing || runtime->State != ProviderState::Ready) co_return std::nullopt;
    std::optional<AttributionData> data;
    try {
        std::function<QCoro::Task<std::optional<AttributionData>>()> get = [knowing, token] {
            return knowing->GetAttributionAsync(token);
        };
        data = co_await ask(std::move(get), token);
    } catch (...) {
        logger->Warning("Provider=" + runtime->name() +
                        " Operation=GetAttribution Error=" + currentErrorType());
    }
    // Fills gaps only; a name or time the provider supplied itself stays as it is.
    if (data && data->providerName.isEmpty()) data->providerName = runtime->name();
    if (data && data->receivedAtUtc.isEmpty()) data->receivedAtUtc = AttributionTime::stamp();
    co_return data;
}

QCoro::Task<std::optional<AttributionData>> VelkAttributionManager::GetPrimaryAttributionAsync(Token token) {
    const auto self = shared_from_this();
    const Runtime primary =
        isBlank(config->primaryProviderName) ? nullptr : find(config->primaryProviderName);
    if (!primary) co_return std::nullopt;
    co_return co_await attributionOf(primary, token);
}

QCoro::Task<QList<AttributionData>> VelkAttributionManager::GetAllAttributionDataAsync(Token token) {
    const auto self = shared_from_this();
    QList<AttributionData> all;
    for (const Runtime& runtime : SnapshotProviders())
        if (const auto data = co_await attributionOf(runtime, token)) all.append(*data);
    co_return all;
}

// Needs no wait, because the two event counts are the ones last remembered, for instance by
// GetStatusAsync, and not a fresh read of the store.
AttributionStatusSnapshot VelkAttributionManager::GetStatus() const {
    const QList<ProviderStatusSnapshot> snapshots = SnapshotProviderStatus();
    return {.State = ComputeSystemState(snapshots),
            .Providers = snapshots,
            .PendingEventCount = lastKnownPendingCount,
            .StoredRecordCount = lastKnownStoredCount,
            .QueueCapacity = config->maximumStoredEvents,
            .Consent = consent};
}

QCoro::Task<AttributionStatusSnapshot> VelkAttributionManager::GetStatusAsync(Token token) {
    const auto self = shared_from_this();
    AttributionStoreStats stats;
    try {
        stats = co_await eventStore->GetStatsAsync(token);
        lastKnownPendingCount = stats.PendingRecords;
        lastKnownStoredCount = stats.StoredRecords;
    } catch (const host::Cancelled&) {
        // Cancellation goes on to the caller, while other errors are logged and a status is still
        // returned.
        throw;
    } catch (...) {
        logger->Warning("Status read failed (" + currentErrorType() + ").");
    }
    AttributionStatusSnapshot status = GetStatus();
    status.PendingEventCount = stats.PendingRecords;
    status.FailedEventCount = stats.FailedRecords;
    status.StoredRecordCount = stats.StoredRecords;
    co_return status;
}

QString VelkAttributionManager::DescribeProviders() const {
    QStringList all;
    for (const ProviderStatusSnapshot& provider : SnapshotProviderStatus()) {
        // Optional parts appear only when they say something: with 2 retries and 0 pending
        // deliveries the text gains " retries=2" and no "queued" part.
        QString text = provider.Name + '=' + nameOf(provider.State);
        if (!provider.LastFailureType.isEmpty()) text += " (" + provider.LastFailureType + ")";
        if (provider.RetryCount > 0) text += " retries=" + QString::number(provider.RetryCount);
        if (provider.PendingDeliveries > 0) text += " queued=" + QString::number(provider.PendingDeliveries);
        all += text;
    }
    return all.join(" | ");
}
