#pragma once

#include "Domain/Attribution/AttributionRecords.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

//! The outbox: events with their deliveries, from tracking until every provider is done with them. It runs
//! one operation at a time, and hands out copies.
class IAttributionEventStore {
public:
    using Token = host::CancellationToken;
    virtual ~IAttributionEventStore() = default;

    //! `Duplicate` when the event's id or its idempotency key is known.
    virtual QCoro::Task<EventStoreSaveResult> SaveAsync(AttributionRecord record, Token token = {}) = 0;
    //! Records with open deliveries. A delivery that was cut off while under way can be tried again: so only
    //! one caller at a time may deliver.
    virtual QCoro::Task<QList<AttributionRecord>> GetPendingAsync(int limit, Token token = {}) = 0;
    //! False when there is no such delivery. Lasting with the next commit.
    virtual QCoro::Task<bool> UpdateDeliveryAsync(QString eventId, QString providerName,
                                                  ProviderDeliveryRecord delivery, Token token = {}) = 0;
    virtual QCoro::Task<> CommitAsync(Token token = {}) = 0;
    virtual QCoro::Task<int> RemoveExpiredAsync(qint64 nowUnixMilliseconds, Token token = {}) = 0;
    //! Removes the purpose's records, delivered ones too.
    virtual QCoro::Task<int> SuppressForPurposeAsync(ConsentPurpose purpose, Token token = {}) = 0;
    //! Ends the provider's open deliveries.
    virtual QCoro::Task<int> SuppressForProviderAsync(QString providerName, Token token = {}) = 0;
    virtual QCoro::Task<bool> ContainsAsync(QString eventId, QString idempotencyKey, Token token = {}) = 0;
    virtual QCoro::Task<int> CountPendingAsync(Token token = {}) = 0;
    virtual QCoro::Task<AttributionStoreStats> GetStatsAsync(Token token = {}) = 0;
    //! Removes records that are done.
    virtual QCoro::Task<int> PruneAsync(qint64 nowUnixMilliseconds, Token token = {}) = 0;
};
