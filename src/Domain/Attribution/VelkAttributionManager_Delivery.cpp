/*
 * Works through the stored deliveries, hands those that may go to their providers, and arranges
 * its own next run. FlushAsync takes flushGate and calls deliver, which asks judge about a due
 * delivery and passes it on to dispatch; settle turns the provider's answer into the next state,
 * and persist writes that to the store. Deliveries are handled as copies, so a change counts only
 * once persist has stored it. A run that gets to its end may arm the one wakeup, which leads
 * through RunMaintenanceAsync back to FlushAsync.
 */
#include "Domain/Attribution/VelkAttributionManager.h"

#include <algorithm>

using std::chrono::milliseconds;

// An empty candidate changes nothing: 5000, then 3000, then none leaves 3000.
static void takeEarlier(std::optional<qint64>& earliest, std::optional<qint64> candidate) {
    if (candidate && (!earliest || *candidate < *earliest)) earliest = candidate;
}

QCoro::Task<> VelkAttributionManager::FlushAsync(Token token) {
    if (!isOpen()) co_return;
    const auto self = shared_from_this();
    host::AsyncLock::Holder held;
    try {
        // Two flushes at once would read the same pending records and send them twice. A wait that
        // is cancelled ends quietly and schedules nothing.
        held = co_await flushGate.lock(token);
    } catch (const host::Cancelled&) {
        co_return;
    }
    // Shutdown may have begun during the wait for the lock.
    if (shuttingDown) co_return;
    try {
        co_await deliver(token);
    } catch (...) {
        const QString type = currentErrorType();
        // A cancellation that neither the shutdown nor this token explains counts as a failure
        // like any other and gets a later run.
        if (type == "Cancelled" && (shuttingDown || token.isCancelled())) co_return;
        logger->Error("Flush failed (" + type + "); will retry later.");
        scheduleMaintenance();
    }
}

// The caller must hold flushGate. Failures to expire, commit or count are logged and passed over;
// a failed read or delivery write goes up to FlushAsync, which schedules the next try.
QCoro::Task<> VelkAttributionManager::deliver(Token token) {
    // An outbox that can't be written is delivered all the same, and at the same pace
    bool isWritten = true;
    const auto failedToWrite = [&] {
        logger->Error("Flush failed (" + currentErrorType() + "); will retry later.");
        isWritten = false;
    };
    try {
        co_await eventStore->RemoveExpiredAsync(AttributionTime::milliseconds(), token);
    } catch (const host::Cancelled&) {
        throw;
    } catch (...) {
        failedToWrite();
    }
    // All of them: records that wait for one provider must not hide those that another one would take
    const QList<AttributionRecord> records =
        co_await eventStore->GetPendingAsync(std::numeric_limits<int>::max(), token);
    // Taken after the read, so a slow store doesn't use up the time meant for sending.
    const auto started = host::RealTime::now();
    const auto budget = milliseconds(config->flushBudgetMilliseconds);
    std::optional<qint64> earliest;
    bool isUnfinished = false;
    int served = 0;
    for (const AttributionRecord& record : records) {
        bool isServed = false;
        for (ProviderDeliveryRecord delivery : record.deliveries) {
            if (!delivery.IsOpen()) continue;
            const qint64 now = AttributionTime::milliseconds();
            if (delivery.nextAttemptUnixMilliseconds > now) {
                takeEarlier(earliest, delivery.nextAttemptUnixMilliseconds);
                continue;
            }
            const Turn turn = judge(record.trackingEvent, delivery);
            // Adds no time to earliest, because consent or a provider's readiness has no due time.
            // It uses up neither the budget nor the event limit.
            if (turn == Turn::Waits) continue;
            // The limit counts events, not deliveries. With a limit of 2 and three due events, all
            // deliveries of the first two may go, and the first one of the third stops the run.
            // The budget is looked at before a delivery starts, so one that has started may
            // overrun it. Both must be above zero, or a run would send nothing and come back after
            // a millisecond.
            if (host::RealTime::now() - started >= budget ||
                (!isServed && served >= config->maximumPendingEventsPerFlush)) {
                isUnfinished = true;
                break;
            }
            token.throwIfCancelled();
            if (!std::exchange(isServed, true)) ++served;
            // judge has changed only this copy, so the end it set must be written here, or the
            // delivery would come up again.
            if (turn == Turn::Ended) {
                co_await persist(record.trackingEvent.eventId, delivery, token);
            } else {
                const std::optional<qint64> next = co_await dispatch(record.trackingEvent, delivery, token);
                takeEarlier(earliest, next);
            }
            if (shuttingDown) break;
        }
        if (isUnfinished || shuttingDown) break;
    }
    try {
        co_await eventStore->CommitAsync();
    } catch (...) {
        failedToWrite();
    }
    try {
        // If this fails, the counts of the last successful read stand and decide below.
        const AttributionStoreStats stats = co_await eventStore->GetStatsAsync(token);
        lastKnownPendingCount = stats.PendingRecords;
        lastKnownStoredCount = stats.StoredRecords;
    } catch (const host::Cancelled&) {
        throw;
    } catch (...) {
        logger->Warning("Outbox status read failed (" + currentErrorType() + ").");
    }
    // Work that is due now goes first, with a short pause that gives the main thread back.
    // Otherwise the earliest retry sets the delay: due at 61000 with the clock at 60000 gives 1000
    // ms, and a time already past gives 1. Records that only wait are looked at again after the
    // maintenance interval; with none pending and all written, no new wakeup is armed.
    if (isUnfinished)
        ScheduleWakeup(milliseconds(1));
    else if (earliest)
        ScheduleWakeup(milliseconds(std::max<qint64>(1, *earliest - AttributionTime::milliseconds())));
    else if (lastKnownPendingCount >= 1 || !isWritten)
        scheduleMaintenance();
}

// Changes the delivery only when it returns Ended; storing that is left to the caller. Asked
// before sending, again after the Dispatching mark is written, and once more after the result.
VelkAttributionManager::Turn VelkAttributionManager::judge(const TrackingEvent& event,
                                                           Delivery& delivery) const {
    const auto end = [&](ProviderDeliveryState state, const char* errorType) {
        delivery.state = state;
        delivery.lastErrorType = QString::fromLatin1(errorType);
        return Turn::Ended;
    };
    const Runtime runtime = find(delivery.providerName);
    if (!runtime || !runtime->Provider)
        return end(ProviderDeliveryState::FailedPermanent, "ProviderNotRegistered");
    // The provider's purpose and the event's own
    const ConsentState needed[] = {consentOf(*runtime), consent.Get(event.purpose)};
    // One denial is enough to end it, even if the other consent is still open.
    if (std::count(std::begin(needed), std::end(needed), ConsentState::Denied) > 0)
        return end(ProviderDeliveryState::Suppressed, "ConsentDenied");
    // Both must be granted: one Granted and one undecided counts 1, so the delivery waits. If both
    // purposes are the same, its consent is counted twice and still reaches 2.
    if (std::count(std::begin(needed), std::end(needed), ConsentState::Granted) < 2) return Turn::Waits;
    if (runtime->ConfigurationFaulted)
        return end(ProviderDeliveryState::FailedPermanent, "ProviderConfigurationFaulted");
    // A provider that isn't ready keeps its deliveries waiting rather than losing them.
    return runtime->State == ProviderState::Ready ? Turn::CanGo : Turn::Waits;
}

QCoro::Task<> VelkAttributionManager::persist(QString eventId, Delivery delivery, Token token) {
    delivery.lastUpdatedAtUtc = AttributionTime::stamp();
    co_await eventStore->UpdateDeliveryAsync(eventId, delivery.providerName, delivery, token);
}

QCoro::Task<std::optional<qint64>> VelkAttributionManager::dispatch(TrackingEvent event, Delivery delivery,
                                                                    Token token) {
    // May be null; it is used only after judge has said CanGo below, which requires a provider.
    const Runtime runtime = find(delivery.providerName);
    // Keeps the state from before the Dispatching mark, in case the delivery can't go after all.
    Delivery untouched = delivery;
    delivery.state = ProviderDeliveryState::Dispatching;
    co_await persist(event.eventId, delivery, token);
    // The outbox may have been busy, and consent withdrawn meanwhile
    if (judge(event, untouched) != Turn::CanGo) {
        // Stores either the earlier state or the end that judge has just set, without counting an
        // attempt. The empty token keeps a cancelled caller from leaving the Dispatching mark
        // behind.
        co_await persist(event.eventId, untouched, Token());
        co_return std::nullopt;
    }

    ProviderDispatchResult result;
    const host::CancellationSource timeout = limited(token, config->dispatchTimeoutSeconds);
    bool isCutOff = false;
    try {
        result = co_await DispatchToProviderAsync(runtime->Provider, event, timeout.token());
    } catch (const host::Cancelled&) {
        // Stays as if under way, to be tried again, when the caller gave up
        if (!shuttingDown) token.throwIfCancelled();
        // Only shutdown or the time limit gets here. On shutdown the Timeout result is ignored and
        // no attempt is counted; a real timeout goes through settle and uses one up.
        isCutOff = shuttingDown;
        result = ProviderDispatchResult::Retryable("Timeout");
    } catch (...) {
        const QString type = currentErrorType();
        result = ProviderDispatchResult::Retryable(type);
        logger->Warning("Provider=" + delivery.providerName + " EventId=" + event.eventId +
                        " Operation=Dispatch Error=" + type);
    }
    std::optional<qint64> next;
    if (isCutOff) {
        // The due time is left as it was, already past, so the next run can take it at once.
        delivery.state = ProviderDeliveryState::RetryPending;
        delivery.lastErrorType = "Shutdown";
    } else {
        next = settle(*runtime, event, delivery, result);
    }
    // What was refused while it was under way is not tried again
    if (delivery.IsOpen() && judge(event, delivery) == Turn::Ended) next.reset();
    // Whatever the caller wants by now, the provider has got it
    co_await persist(event.eventId, delivery, Token());
    co_return next;
}

std::optional<qint64> VelkAttributionManager::settle(RuntimeProvider& runtime, const TrackingEvent& event,
                                                     Delivery& delivery,
                                                     const ProviderDispatchResult& result) {
    const QString line =
        "Provider=" + delivery.providerName + " EventId=" + event.eventId + " Operation=Dispatch Result=";
    // Counted before the policy is asked, so CanRetry and GetDelay see 1 after the first try.
    ++delivery.attemptCount;
    delivery.lastErrorType = result.ErrorType;
    delivery.nextAttemptUnixMilliseconds = 0;
    switch (result.Kind) {
    case ProviderResultKind::AcceptedBySdk:
        delivery.state = ProviderDeliveryState::AcceptedBySdk;
        runtime.LastSuccessfulDispatchUtc = AttributionTime::utcNow();
        runtime.LastMessage = result.Message;
        runtime.PendingDeliveries = std::max(0, runtime.PendingDeliveries - 1);
        if (config->debugLogging) logger->Debug(line + "AcceptedBySdk");
        return {};
    case ProviderResultKind::PermanentFailure:
        delivery.state = ProviderDeliveryState::FailedPermanent;
        // Passes the present state back in: one refused event is noted as a failure but doesn't
        // take the provider out of service.
        setFailure(runtime, runtime.State, result.ErrorType, result.Message);
        logger->Warning(line + "PermanentFailure Error=" + result.ErrorType);
        return {};
    case ProviderResultKind::Unsupported:
        delivery.state = ProviderDeliveryState::Unsupported;
        logger->Info(line + "Unsupported " + result.Message);
        return {};
    default:
        break;
    }
    const QString attempts = QString::number(delivery.attemptCount);
    // Uses the provider's own policy. With the clock at 100000 and a delay of 5000, the delivery
    // is due at 105000, and that time travels back to deliver for the wakeup.
    if (runtime.RetryPolicy.CanRetry(delivery.attemptCount)) {
        delivery.state = ProviderDeliveryState::RetryPending;
        delivery.nextAttemptUnixMilliseconds =
            AttributionTime::milliseconds() + runtime.RetryPolicy.GetDelay(delivery.attemptCount).count();
        ++runtime.RetryCount;
        if (config->debugLogging) logger->Debug(line + "RetryPending attempt=" + attempts);
        return delivery.nextAttemptUnixMilliseconds;
    }
    delivery.state = ProviderDeliveryState::FailedPermanent;
    setFailure(runtime, runtime.State, result.ErrorType.isEmpty() ? "RetryExhausted" : result.ErrorType,
               "Retry attempts exhausted after " + attempts + "." +
                   (result.Message.isEmpty() ? QString() : ' ' + result.Message));
    logger->Warning(line + "RetryExhausted attempts=" + attempts);
    return {};
}

// What a provider can do is judged by the interfaces it implements. The actions hold their own
// copies of the event and the provider, which stay valid if ask stops waiting before the provider
// is done.
QCoro::Task<ProviderDispatchResult>
VelkAttributionManager::DispatchToProviderAsync(std::shared_ptr<IAttributionProvider> provider,
                                                TrackingEvent event, Token token) {
    std::function<QCoro::Task<ProviderDispatchResult>()> action;
    if (event.kind == TrackingEventKind::AdRevenue) {
        const auto able = std::dynamic_pointer_cast<IAdRevenueProvider>(provider);
        if (!able) co_return ProviderDispatchResult::Unsupported("Ad revenue tracking is not supported.");
        action = [able, event, token] { return able->TrackAdRevenueAsync(event, token); };
    } else if (event.kind == TrackingEventKind::Purchase) {
        const auto able = std::dynamic_pointer_cast<IPurchaseTrackingProvider>(provider);
        if (!able) co_return ProviderDispatchResult::Unsupported("Purchase tracking is not supported.");
        action = [able, event, token] { return able->TrackPurchaseAsync(event, token); };
    } else {
        const auto able = std::dynamic_pointer_cast<ITrackingProvider>(provider);
        if (!able) co_return ProviderDispatchResult::Unsupported("Event tracking is not supported.");
        action = [able, event, token] { return able->TrackEventAsync(event, token); };
    }
    co_return co_await ask(std::move(action), token);
}

// An interval under ten seconds, also zero or negative, becomes ten.
void VelkAttributionManager::scheduleMaintenance() {
    ScheduleWakeup(std::chrono::seconds(std::max(10, config->maintenanceIntervalSeconds)));
}

void VelkAttributionManager::ScheduleWakeup(milliseconds delay) {
    if (shuttingDown) return;
    host::CancellationSource previous = std::exchange(wakeup, host::CancellationSource{lifetime.token()});
    // Leaves one wakeup armed. A flush that the old wakeup started runs under the very token
    // cancelled here, so deliver must schedule last, with no cancellable wait after it.
    previous.cancel();
    host::detach(WakeupAsync(weak_from_this(), delay, wakeup.token()));
}

// Holds only a weak reference during the delay, so a pending wakeup doesn't keep the hub alive.
QCoro::Task<> VelkAttributionManager::WakeupAsync(std::weak_ptr<VelkAttributionManager> hub,
                                                  milliseconds delay, Token token) {
    co_await host::delay(delay, token);
    const auto self = hub.lock();
    if (!self) co_return;
    try {
        co_await self->RunMaintenanceAsync(token);
    } catch (const host::Cancelled&) {
    } catch (...) {
        self->logger->Warning("Scheduled maintenance failed (" + currentErrorType() + ").");
    }
}

QCoro::Task<> VelkAttributionManager::RunMaintenanceAsync(Token token) {
    constexpr qint64 hour = 3'600'000;
    if (!isOpen()) co_return;
    const qint64 now = AttributionTime::milliseconds();
    if (now - lastPruneUnixMilliseconds >= hour) {
        // Set before the wait, so a failed prune is also tried again only after an hour, not at
        // every wakeup.
        lastPruneUnixMilliseconds = now;
        try {
            const int pruned = co_await eventStore->PruneAsync(now, token);
            if (pruned >= 1 && config->debugLogging)
                logger->Debug(QString("Pruned %1 terminal outbox record(s).").arg(pruned));
        } catch (const host::Cancelled&) {
            throw;
        } catch (...) {
            logger->Warning("Outbox prune failed (" + currentErrorType() + ").");
        }
    }
    // Runs even when pruning failed, since the flush is what arms the next wakeup.
    co_await FlushAsync(token);
}
