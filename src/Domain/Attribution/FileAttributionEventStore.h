#pragma once

#include "Domain/Attribution/AttributionContracts.h"
#include "Domain/Attribution/IAttributionEventStore.h"
#include "Host/Tasks/AsyncLock.h"

struct AttributionOutboxLimits {
    int maximumRecords = 2000;
    int maximumBytes = 2'097'152;
    int maximumIdempotencyKeys = 5000;
    int terminalRetentionHours = 24;
    int idempotencyRetentionDays = 30;

    static AttributionOutboxLimits of(const AttributionConfig& config);
};

//! The outbox in one JSON file, replaced as a whole with each change that must last; the file before it is
//! kept as its backup. For the main thread; files are read and written on workers.
class FileAttributionEventStore final : public IAttributionEventStore {
public:
    static constexpr int CurrentSchemaVersion = 2;
    using Limits = AttributionOutboxLimits;

    //! In the app's folder of stored files.
    explicit FileAttributionEventStore(Limits limits = {}, std::shared_ptr<IAttributionLogger> logger = {});
    //! Throws std::invalid_argument for a blank path and std::out_of_range for limits that hold nothing.
    FileAttributionEventStore(const QString& filePath, Limits limits,
                              std::shared_ptr<IAttributionLogger> logger = {});

    const QString& FilePath() const { return filePath; }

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
    QCoro::Task<int> PruneAsync(qint64 nowUnixMilliseconds, Token token = {}) override;

private:
    struct Stored {
        AttributionRecord record;
        QByteArray json; //!< empty after a change
    };
    struct IdempotencyEntry {
        QString key;
        qint64 expiresAtUnixMilliseconds = 0;
    };
    struct Envelope {
        int schemaVersion = CurrentSchemaVersion;
        QList<Stored> records;
        QList<IdempotencyEntry> idempotencyKeys;
    };

    QCoro::Task<host::AsyncLock::Holder> open(Token token);
    QCoro::Task<> load(Token token);
    QCoro::Task<std::optional<Envelope>> read(QString path, Token token);
    static Envelope parse(const QByteArray& text);
    void archive(const QString& reason);
    QCoro::Task<> write(Token token);
    //! The file's text; ended records give way when it is too large.
    QByteArray encode();
    [[noreturn]] static void throwCapacityExceeded();

    bool isKnown(const QString& eventId, const QString& idempotencyKey) const;
    void remember(const QString& key, qint64 now);
    //! How many records went; `changed` also tells of forgotten keys.
    int dropExpired(qint64 now, bool keysToo, bool& changed);
    bool evictOldestTerminal();
    template <class Predicate>
    int removeRecords(Predicate isUnwanted);

    const QString filePath;
    Limits limits;
    std::shared_ptr<IAttributionLogger> logger;
    host::AsyncLock gate;
    Envelope cached;
    bool loaded = false;
    bool dirty = false;
};
