/*
 * Declares an outbox that lives in memory and implements the same asynchronous interface as other
 * event stores. Below the interface come synchronous methods with which a test forces a delivery
 * into a state or looks at the result. Records and idempotency keys are held apart, so that a key
 * can go on blocking duplicates after its record is gone, and one mutex guards both.
 */
#pragma once

#include "Domain/Attribution/IAttributionEventStore.h"

#include <QHash>

#include <memory>
#include <mutex>

//! An outbox without a file, for tests: they can look at single deliveries and put them into any state. Any
//! thread may use it.
class InMemoryAttributionEventStore final : public IAttributionEventStore {
public:
    explicit InMemoryAttributionEventStore(int maximumRecords = 2000, int maximumIdempotencyKeys = 5000,
                                           int idempotencyRetentionDays = 30);

    QCoro::Task<EventStoreSaveResult> SaveAsync(AttributionRecord record, Token token = {}) override;
    QCoro::Task<QList<AttributionRecord>> GetPendingAsync(int limit, Token token = {}) override;
    QCoro::Task<bool> UpdateDeliveryAsync(QString eventId, QString providerName,
                                          ProviderDeliveryRecord delivery, Token token = {}) override;
    QCoro::Task<> CommitAsync(Token token = {}) override;
    QCoro::Task<int> RemoveExpiredAsync(qint64 nowUnixMilliseconds, Token token = {}) override;
    QCoro::Task<int> SuppressForPurposeAsync(ConsentPurpose purpose, Token token = {}) override;
    QCoro::Task<int> SuppressForProviderAsync(QString providerName, Token token = {}) override;
    QCoro::Task<bool> ContainsAsync(QString eventId, QString idempotencyKey, Token token = {}) override;
    QCoro::Task<int> CountPendingAsync(Token token = {}) override;
    QCoro::Task<AttributionStoreStats> GetStatsAsync(Token token = {}) override;
    //! Removes whatever is done, however new.
    QCoro::Task<int> PruneAsync(qint64 nowUnixMilliseconds, Token token = {}) override;

    void ForceDeliveryState(const QString& eventId, const QString& provider, ProviderDeliveryState state);
    void ForceDeliveryDue(const QString& eventId, const QString& provider);
    std::optional<ProviderDeliveryRecord> GetDelivery(const QString& eventId, const QString& provider) const;
    int RecordCount() const;
    int CommitCount() const;

private:
    // This helper and the two after it expect the caller to hold gate; taking it inside them would
    // deadlock.
    bool isKnown(const QString& eventId, const QString& idempotencyKey) const;
    ProviderDeliveryRecord* find(const QString& eventId, const QString& provider);
    template <class Predicate>
    int removeRecords(Predicate isUnwanted) {
        // Returns how many records went, which the removing methods pass on as their result.
        return int(records.removeIf(isUnwanted));
    }

    // Mutable so that const methods can lock it.
    mutable std::mutex gate;
    // In the order of saving, which makes the first ended record the oldest.
    QList<AttributionRecord> records;
    // Each key with the time in Unix milliseconds until which it blocks duplicates.
    QHash<QString, qint64> idempotencyKeys;
    int maximumRecords, maximumIdempotencyKeys;
    qint64 idempotencyRetentionMilliseconds;
    // Counts calls of CommitAsync(), which has nothing to write here.
    int commits = 0;
};
