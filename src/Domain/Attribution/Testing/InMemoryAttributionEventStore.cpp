/*
 * Keeps attribution records in a list and their idempotency keys in a hash with an end time, all
 * guarded by one mutex. SaveAsync() admits a record, GetPendingAsync() hands out copies of the
 * unfinished ones, and UpdateDeliveryAsync() writes an outcome back by event id and provider name.
 * The private helpers take no lock and rely on the caller holding it. A cancelled token throws
 * before anything is touched.
 */
#include "Domain/Attribution/Testing/InMemoryAttributionEventStore.h"

#include <algorithm>

using Lock = std::lock_guard<std::mutex>;

// Limits below 1 are raised to 1. The factor is a qint64 because 30 days are 2,592,000,000
// milliseconds, more than a 32-bit int can hold.
InMemoryAttributionEventStore::InMemoryAttributionEventStore(int records, int keys, int days)
    : maximumRecords(std::max(1, records)), maximumIdempotencyKeys(std::max(1, keys)),
      idempotencyRetentionMilliseconds(std::max(1, days) * qint64(86'400'000)) {}

// Needs the lock. A blank key matches nothing, or else all events without a key would count as
// duplicates of one another. A key outlives its record until its end time; an unknown key yields
// 0, which lies in the past.
bool InMemoryAttributionEventStore::isKnown(const QString& eventId, const QString& key) const {
    const bool hasKey = !isBlank(key);
    for (const AttributionRecord& record : records)
        if (record.trackingEvent.eventId == eventId || (hasKey && record.trackingEvent.idempotencyKey == key))
            return true;
    return hasKey && idempotencyKeys.value(key, 0) > AttributionTime::milliseconds();
}

// Needs the lock, and the pointer is good only while the lock is held and the list keeps its
// shape. It can stop at the first record with the id because SaveAsync() admits an id only once.
ProviderDeliveryRecord* InMemoryAttributionEventStore::find(const QString& eventId, const QString& provider) {
    for (AttributionRecord& record : records) {
        if (record.trackingEvent.eventId != eventId) continue;
        for (ProviderDeliveryRecord& delivery : record.deliveries)
            if (delivery.Is(provider)) return &delivery;
        break;
    }
    return nullptr;
}

QCoro::Task<EventStoreSaveResult> InMemoryAttributionEventStore::SaveAsync(AttributionRecord record,
                                                                           Token token) {
    token.throwIfCancelled();
    const QString key = record.trackingEvent.idempotencyKey;
    // Without an id the record could not be found again for an update, so it is refused with the
    // same result as a full store.
    if (isBlank(record.trackingEvent.eventId)) co_return EventStoreSaveResult::CapacityExceeded;
    const Lock lock(gate);
    // Runs before expired records are cleared, so an expired record that is still held makes its
    // event a duplicate.
    if (isKnown(record.trackingEvent.eventId, key)) co_return EventStoreSaveResult::Duplicate;
    const qint64 now = AttributionTime::milliseconds();
    // Expired records go first; otherwise an ended record could be evicted although there was room
    // to gain.
    removeRecords([now](const AttributionRecord& held) { return held.IsExpired(now); });
    if (records.size() >= maximumRecords) {
        // Records are appended at the end, so the first ended one found is the oldest. If none has
        // ended, the new record is refused rather than an undelivered one dropped.
        const auto ended =
            std::find_if(records.begin(), records.end(), std::mem_fn(&AttributionRecord::IsTerminal));
        if (ended == records.end()) co_return EventStoreSaveResult::CapacityExceeded;
        records.erase(ended);
    }
    records.append(record);
    if (!isBlank(key)) {
        // A full table is emptied as a whole: at a limit of 5000, the save that finds 5000 keys
        // leaves just its own. Records still in the list go on blocking their keys, as isKnown()
        // looks there too.
        if (idempotencyKeys.size() >= maximumIdempotencyKeys) idempotencyKeys.clear();
        idempotencyKeys[key] = now + idempotencyRetentionMilliseconds;
    }
    co_return EventStoreSaveResult::Saved;
}

// A delivery still marked as dispatching is taken for one that was cut off and is set back to be
// retried. Asking while a dispatch is under way therefore changes the state of that delivery too.
QCoro::Task<QList<AttributionRecord>> InMemoryAttributionEventStore::GetPendingAsync(int limit, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    for (AttributionRecord& record : records)
        for (ProviderDeliveryRecord& delivery : record.deliveries)
            if (delivery.state == ProviderDeliveryState::Dispatching) {
                delivery.state = ProviderDeliveryState::RetryPending;
                delivery.lastErrorType = "Interrupted";
            }
    const qint64 now = AttributionTime::milliseconds();
    removeRecords([now](const AttributionRecord& held) { return held.IsExpired(now); });
    QList<AttributionRecord> pending;
    for (const AttributionRecord& record : records)
        if (pending.size() < limit && !record.IsTerminal()) pending.append(record);
    co_return pending;
}

QCoro::Task<bool> InMemoryAttributionEventStore::UpdateDeliveryAsync(QString eventId, QString providerName,
                                                                     ProviderDeliveryRecord delivery,
                                                                     Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    ProviderDeliveryRecord* known = find(eventId, providerName);
    if (!known) co_return false;
    // The stored name is kept whatever the caller's record carries, so that later lookups still
    // find this delivery.
    delivery.providerName = known->providerName;
    *known = delivery;
    co_return true;
}

QCoro::Task<> InMemoryAttributionEventStore::CommitAsync(Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    ++commits;
    co_return;
}

// Judges by the time passed in and not by the clock, so a test can choose the moment.
QCoro::Task<int> InMemoryAttributionEventStore::RemoveExpiredAsync(qint64 now, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    co_return removeRecords([now](const AttributionRecord& held) { return held.IsExpired(now); });
}

// Drops whole records with all their deliveries. Their idempotency keys stay, so an event with the
// same key is still a duplicate until that key ends.
QCoro::Task<int> InMemoryAttributionEventStore::SuppressForPurposeAsync(ConsentPurpose purpose, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    co_return removeRecords(
        [purpose](const AttributionRecord& held) { return held.trackingEvent.purpose == purpose; });
}

// Leaves the records in place and closes just the open deliveries of one provider; those that
// already have an outcome keep it. The result counts deliveries, not records.
QCoro::Task<int> InMemoryAttributionEventStore::SuppressForProviderAsync(QString providerName, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    int count = 0;
    for (AttributionRecord& record : records)
        for (ProviderDeliveryRecord& delivery : record.deliveries) {
            if (!delivery.IsOpen() || !delivery.Is(providerName)) continue;
            delivery.state = ProviderDeliveryState::Suppressed;
            delivery.nextAttemptUnixMilliseconds = 0;
            delivery.lastUpdatedAtUtc = AttributionTime::stamp();
            ++count;
        }
    co_return count;
}

QCoro::Task<bool> InMemoryAttributionEventStore::ContainsAsync(QString eventId, QString key, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    co_return isKnown(eventId, key);
}

QCoro::Task<int> InMemoryAttributionEventStore::CountPendingAsync(Token token) {
    // GetStatsAsync() takes the mutex itself. Locking here as well would deadlock, since
    // std::mutex is not recursive.
    const AttributionStoreStats stats = co_await GetStatsAsync(token);
    co_return stats.PendingRecords;
}

QCoro::Task<AttributionStoreStats> InMemoryAttributionEventStore::GetStatsAsync(Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    AttributionStoreStats stats{.StoredRecords = int(records.size()),
                                .IdempotencyKeys = int(idempotencyKeys.size())};
    for (const AttributionRecord& record : records) {
        // The comparison adds 0 or 1, so each sum is a count of records and not of deliveries.
        stats.PendingRecords += !record.IsTerminal();
        stats.FailedRecords += record.IsFailed();
    }
    co_return stats;
}

QCoro::Task<int> InMemoryAttributionEventStore::PruneAsync(qint64, Token token) {
    token.throwIfCancelled();
    const Lock lock(gate);
    co_return removeRecords(std::mem_fn(&AttributionRecord::IsTerminal));
}

void InMemoryAttributionEventStore::ForceDeliveryState(const QString& eventId, const QString& provider,
                                                       ProviderDeliveryState state) {
    const Lock lock(gate);
    if (ProviderDeliveryRecord* delivery = find(eventId, provider)) delivery->state = state;
}

void InMemoryAttributionEventStore::ForceDeliveryDue(const QString& eventId, const QString& provider) {
    const Lock lock(gate);
    // A next attempt at time 0 lies before any current time, so the delivery no longer has to wait
    // out its delay.
    if (ProviderDeliveryRecord* delivery = find(eventId, provider)) delivery->nextAttemptUnixMilliseconds = 0;
}

std::optional<ProviderDeliveryRecord>
InMemoryAttributionEventStore::GetDelivery(const QString& eventId, const QString& provider) const {
    const Lock lock(gate);
    // The cast lets this const method share find(); nothing is changed through the pointer. The
    // result is a copy because the pointer must not outlive the lock.
    const auto* delivery = const_cast<InMemoryAttributionEventStore*>(this)->find(eventId, provider);
    return delivery ? std::optional(*delivery) : std::nullopt;
}

int InMemoryAttributionEventStore::RecordCount() const {
    const Lock lock(gate);
    return int(records.size());
}

int InMemoryAttributionEventStore::CommitCount() const {
    const Lock lock(gate);
    return commits;
}
