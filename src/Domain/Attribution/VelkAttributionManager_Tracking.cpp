/*
 * Turns tracking calls into stored events and answers each with a receipt. The three Track methods
 * check their input, build a TrackingEvent through CreateEvent and hand it to TrackCoreAsync. That
 * method checks consent, asks ResolveTargets which providers may have the event, saves one record
 * with a delivery per target, and only then counts, logs and flushes. Refusals come back as
 * receipts and not as exceptions, though cancellation during the save is thrown on. Consent counts
 * twice: for the event's purpose, and for each provider.
 */
#include "Domain/Attribution/VelkAttributionManager.h"

#include "Core/Records/GuidText.h"

#include <algorithm>

static TrackingReceipt receipt(TrackingReceiptState state, const QString& message,
                               const QString& eventId = {}, const QStringList& targets = {}) {
    return {state, eventId, message, targets};
}

static TrackingReceipt rejected(const QString& message) {
    return receipt(TrackingReceiptState::Rejected, message);
}

static TrackingReceipt notInitialized() {
    return receipt(TrackingReceiptState::NotInitialized, "Attribution Hub is not initialized.");
}

static bool ContainsControl(const QString& text) {
    return std::any_of(text.begin(), text.end(),
                       [](QChar c) { return c.category() == QChar::Other_Control; });
}

// Tests the form only, without trimming or a list of currencies: "usd" passes and is upper-cased
// by the callers, while "US1" and " usd" fail.
static bool IsCurrencyCode(const QString& text) {
    return text.size() == 3 && std::all_of(text.begin(), text.end(), [](QChar c) { return c.isLetter(); });
}

// The casts yield a pointer that becomes the bool, so a null result means the provider lacks the
// interface for this kind. Kinds other than purchase and ad revenue need ITrackingProvider.
static bool SupportsKind(IAttributionProvider* provider, TrackingEventKind kind) {
    switch (kind) {
    case TrackingEventKind::Purchase:
        return dynamic_cast<IPurchaseTrackingProvider*>(provider);
    case TrackingEventKind::AdRevenue:
        return dynamic_cast<IAdRevenueProvider*>(provider);
    default:
        return dynamic_cast<ITrackingProvider*>(provider);
    }
}

QCoro::Task<TrackingReceipt> VelkAttributionManager::TrackEvent(QString eventName, TrackingMap source,
                                                                QString idempotencyKey,
                                                                ConsentPurpose purpose,
                                                                TrackingPriority priority, Token token) {
    if (!isOpen()) co_return notInitialized();
    const QString name = eventName.trimmed();
    if (name.isEmpty()) co_return rejected("Event name is empty.");
    // Measured after trimming, and the limit itself is allowed: with a maximum of 40, a name of 40
    // characters passes and one of 41 is rejected.
    if (name.size() > config->maximumEventNameLength)
        co_return rejected("Event name exceeds the configured maximum length.");
    if (ContainsControl(name)) co_return rejected("Event name contains control characters.");
    TrackingParameters parameters;
    QString problem;
    // On failure, problem holds the text that becomes the message of the receipt.
    if (!TrackingParameters::TryFrom(source, config->maximumParametersPerEvent, parameters, problem,
                                     config->maximumParameterValueLength))
        co_return rejected(problem);
    const TrackingEvent event = CreateEvent(name, parameters, idempotencyKey, purpose, priority);
    co_return co_await TrackCoreAsync(event, token);
}

// The input is checked before isOpen(), so a malformed purchase is answered with Rejected even
// when the manager is not open; TrackEvent does it the other way round.
QCoro::Task<TrackingReceipt> VelkAttributionManager::TrackPurchase(PurchaseEvent purchase, Token token) {
    const QString transaction = purchase.transactionId.trimmed(), product = purchase.productId.trimmed();
    if (transaction.isEmpty() || product.isEmpty())
        co_return rejected("Purchase transactionId and productId are required.");
    if (purchase.price < Decimal(0)) co_return rejected("Purchase price must not be negative.");
    if (purchase.quantity < 1) co_return rejected("Purchase quantity must be at least 1.");
    if (!IsCurrencyCode(purchase.currency))
        co_return rejected("Purchase currency must be a 3 letter ISO code.");
    if (!isOpen()) co_return notInitialized();
    // The key comes from the trimmed transaction id, so " T1 " and "T1" both give "purchase:T1"
    // and a repeated report can be recognised by the store as a duplicate.
    TrackingEvent event =
        CreateEvent("purchase_completed", purchase.additionalParameters, "purchase:" + transaction,
                    ConsentPurpose::Analytics, TrackingPriority::Critical);
    event.kind = TrackingEventKind::Purchase;
    event.transactionId = transaction;
    event.productId = product;
    event.SetAmount(purchase.price);
    event.currency = purchase.currency.toUpper();
    event.quantity = purchase.quantity;
    co_return co_await TrackCoreAsync(event, token);
}

QCoro::Task<TrackingReceipt> VelkAttributionManager::TrackAdRevenue(AdRevenueEvent revenue, Token token) {
    if (revenue.revenue < Decimal(0)) co_return rejected("Ad revenue must not be negative.");
    if (!IsCurrencyCode(revenue.currency))
        co_return rejected("Ad revenue currency must be a 3 letter ISO code.");
    if (isBlank(revenue.adNetwork)) co_return rejected("Ad revenue requires an ad network.");
    if (!isOpen()) co_return notInitialized();
    // No idempotency key is passed, as two equal revenue reports may both be real; each event
    // still gets its own eventId.
    TrackingEvent event = CreateEvent("ad_revenue", revenue.additionalParameters, {},
                                      ConsentPurpose::Advertising, TrackingPriority::Normal);
    event.kind = TrackingEventKind::AdRevenue;
    event.SetAmount(revenue.revenue);
    event.currency = revenue.currency.toUpper();
    event.adNetwork = revenue.adNetwork.trimmed();
    event.adUnit = revenue.adUnit;
    event.adFormat = revenue.adFormat;
    event.placement = revenue.placement;
    event.precision = revenue.precision;
    co_return co_await TrackCoreAsync(event, token);
}

TrackingEvent VelkAttributionManager::CreateEvent(const QString& name, const TrackingParameters& parameters,
                                                  const QString& idempotencyKey, ConsentPurpose purpose,
                                                  TrackingPriority priority) const {
    constexpr qint64 hour = 3'600'000;
    TrackingEvent event;
    event.eventId = newGuidText();
    event.eventName = name;
    event.idempotencyKey = idempotencyKey.trimmed();
    event.userId = userId;
    // At least one hour is granted: a setting of 0 or less gives 3,600,000 ms, and 72 gives
    // 259,200,000 ms. The hour constant is 64 bits wide so that the product is too; in 32 bits it
    // would overflow from 597 hours on.
    event.expiresAtUnixMilliseconds =
        AttributionTime::milliseconds() + std::max(1, config->eventLifetimeHours) * hour;
    event.createdAtUtc = AttributionTime::stamp();
    event.priority = priority;
    event.purpose = purpose;
    event.parameters = parameters.Snapshot();
    return event;
}

// Lets the router choose among the registered providers, then filters its choice by existence,
// capability and consent, in that order, and notes the first reason that applies. With queueOnly,
// providers whose consent is still Unknown are kept too, so the event can wait for them; Denied
// ones are left out either way.
RoutingDecision VelkAttributionManager::ResolveTargets(const TrackingEvent& event, bool queueOnly) const {
    QList<AttributionProviderConfig> candidates;
    for (const Runtime& runtime : providers)
        if (runtime->Provider) candidates.append(runtime->Config);
    RoutingDecision decision = router.Resolve(event.eventName, candidates);
    QStringList selected;
    for (const QString& name : decision.SelectedProviders) {
        const Runtime runtime = find(name);
        // Unknown is only a placeholder for a missing runtime, which the first branch below
        // excludes before the state is looked at.
        const ConsentState state = runtime ? consentOf(*runtime) : ConsentState::Unknown;
        if (!runtime || !runtime->Provider)
            decision.Excluded.append({name, RoutingExclusionReason::ProviderNotRegistered});
        else if (!SupportsKind(runtime->Provider.get(), event.kind))
            decision.Excluded.append({name, RoutingExclusionReason::MissingCapability});
        else if (state == ConsentState::Granted || (queueOnly && state == ConsentState::Unknown))
            selected.append(name);
        else
            decision.Excluded.append({name, RoutingExclusionReason::ConsentNotGranted});
    }
    // Replaced after the loop, because the loop is still reading the old list.
    decision.SelectedProviders = selected;
    return decision;
}

// Describes the route for a default event with this name and with queueOnly off, so providers with
// Unknown consent are shown as excluded even though an event waiting for consent could be queued
// for them.
RoutingDecision VelkAttributionManager::DescribeRoute(const QString& eventName) const {
    TrackingEvent event;
    event.eventName = eventName.trimmed();
    return ResolveTargets(event, false);
}

QCoro::Task<TrackingReceipt> VelkAttributionManager::TrackCoreAsync(TrackingEvent event, Token token) {
    const auto self = shared_from_this();
    // Copied before the first wait, so the diagnostics show the consent this decision was based
    // on, even if SetConsent runs during the save.
    const ConsentSettings consentSnapshot = consent;
    const ConsentState state = consent.Get(event.purpose);
    const bool queueOnly = state != ConsentState::Granted;
    const QString purpose = "Consent for purpose " + nameOf(event.purpose);
    if (state == ConsentState::Denied) co_return rejected(purpose + " is denied; nothing was stored.");
    // With any other policy, an event of unknown consent goes on to be stored and waits in the
    // outbox.
    if (queueOnly && config->unknownConsentPolicy == ConsentUnknownPolicy::RejectEvent)
        co_return rejected(purpose + " is unknown; nothing was stored (policy=RejectEvent).");

    const RoutingDecision decision = ResolveTargets(event, queueOnly);
    const QStringList& targets = decision.SelectedProviders;
    if (targets.isEmpty()) {
        QStringList reasons;
        for (const RoutingExclusion& exclusion : decision.Excluded)
            reasons += exclusion.ToString();
        co_return rejected("Event was not stored: " +
                           (reasons.isEmpty() ? "no provider matched the route"
                                              : "no eligible target (" + reasons.join(", ") + ")") +
                           ".");
    }

    AttributionRecord record{.trackingEvent = event};
    const QString stamp = AttributionTime::stamp();
    // Each target gets its own delivery entry within the one record, so two targets mean one
    // record with two deliveries.
    for (const QString& name : targets)
        record.deliveries.append({.providerName = name, .lastUpdatedAtUtc = stamp});
    EventStoreSaveResult result = EventStoreSaveResult::CapacityExceeded;
    try {
        result = co_await eventStore->SaveAsync(record, token);
    } catch (const host::Cancelled&) {
        throw;
    } catch (...) {
        logger->Error("Outbox save failed (" + currentErrorType() + ").");
        // The receipt still names the event id and targets, so the caller can tell which event was
        // lost.
        co_return receipt(TrackingReceiptState::StorageFailure, "The event could not be persisted.",
                          event.eventId, targets);
    }
    if (result == EventStoreSaveResult::Duplicate)
        co_return receipt(TrackingReceiptState::Duplicate,
                          "Event id or idempotency key already exists; it was not stored twice.",
                          event.eventId, targets);
    if (result != EventStoreSaveResult::Saved)
        co_return receipt(TrackingReceiptState::StorageFailure,
                          "The outbox is full; the event was not stored.", event.eventId, targets);

    // Counted only after a successful save; a duplicate or a full outbox has returned above and
    // leaves the counters alone.
    for (const QString& name : targets)
        ++find(name)->PendingDeliveries;
    diagnostics.Record(event, decision, consentSnapshot);
    if (config->debugLogging || config->logEventNames)
        logger->Info("Queued " + nameOf(event.kind) + " '" + event.eventName + "' [" + event.eventId +
                     "] -> " + targets.join(',') + (queueOnly ? " (queued until consent decision)" : ""));
    co_await FlushAsync(token);
    // Persisted speaks of the local store only, not of delivery to a provider, although a flush
    // has been run by now.
    co_return receipt(TrackingReceiptState::Persisted,
                      queueOnly ? "Persisted; waiting for a consent decision."
                                : "Persisted to the local outbox.",
                      event.eventId, targets);
}
