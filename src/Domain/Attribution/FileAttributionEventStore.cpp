/*
 * Keeps the outbox of events in memory and mirrors it to one file. Public calls hold the gate
 * while they use the shared state; all but CommitAsync take it through open(), which loads the
 * file on first use. Saving, suppressing and pruning write at once, while UpdateDeliveryAsync only
 * sets `dirty` and leaves the writing to CommitAsync. A write encodes the whole envelope and
 * replaces the file on a worker, with the former one as backup.
 */
#include "Domain/Attribution/FileAttributionEventStore.h"

#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Tasks/WorkerPool.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <algorithm>

namespace {

class IOException : public std::runtime_error {
    using std::runtime_error::runtime_error;
};
// Derived from IOException, so the handlers in SaveAsync and GetPendingAsync treat a full outbox
// like a failed write.
class CapacityExceededException : public IOException {
    using IOException::IOException;
};

// As qint64 they keep the products below from overflowing an int: 30 days are 2,592,000,000
// milliseconds, more than 2,147,483,647.
constexpr qint64 HourMilliseconds = 3'600'000, DayMilliseconds = 24 * HourMilliseconds;

//! Puts the text in the file's place; the old file becomes the backup. On a worker.
void replace(const QString& path, const QByteArray& text, const host::CancellationToken& token) {
    // The text goes to a second file first, so a failure or cancellation before the exchange
    // leaves the current file as it was.
    const QString temporaryPath = path + ".tmp";
    QDir().mkpath(QFileInfo(path).path());
    QFile file(temporaryPath);
    if (!file.open(QIODevice::WriteOnly | QIODevice::Truncate, QFile::ReadOwner | QFile::WriteOwner))
        throw IOException(file.errorString().toStdString());
    if (file.write(text) != text.size()) throw IOException(file.errorString().toStdString());
    // Has to reach the device before the exchange; else a power cut could leave incomplete
    // contents under the real name.
    if (const host::FileOutcome flushed = host::flushToDevice(file); !flushed)
        throw IOException(flushed.error.toStdString());
    file.close();
    token.throwIfCancelled();
    if (const host::FileOutcome done = host::replaceFile(temporaryPath, path, path + ".bak"); !done)
        throw IOException(done.error.toStdString());
}

} // namespace

void FileAttributionEventStore::throwCapacityExceeded() {
    throw CapacityExceededException("Attribution outbox capacity limit reached.");
}

AttributionOutboxLimits AttributionOutboxLimits::of(const AttributionConfig& config) {
    // Filled by position, so the order has to be that of the struct's fields; swapped ints would
    // still compile.
    return {config.maximumStoredEvents, config.maximumOutboxBytes, config.maximumIdempotencyKeys,
            config.terminalRecordRetentionHours, config.idempotencyRetentionDays};
}

FileAttributionEventStore::FileAttributionEventStore(Limits chosen, std::shared_ptr<IAttributionLogger> log)
    : FileAttributionEventStore(host::persistentFolder() + "/velk-attribution-outbox.json", chosen,
                                std::move(log)) {}

// Too small a record or byte limit is refused with an exception, while the other three limits are
// raised to 1: a retention of 0 hours becomes 1 hour. A null logger is replaced, so the other
// methods call it without a test.
FileAttributionEventStore::FileAttributionEventStore(const QString& path, Limits chosen,
                                                     std::shared_ptr<IAttributionLogger> log)
    : filePath(path), limits(chosen), logger(log ? std::move(log) : NullAttributionLogger::Instance()) {
    if (isBlank(path)) throw std::invalid_argument("A storage path is required. (filePath)");
    if (limits.maximumRecords < 1) throw std::out_of_range("maximumRecords");
    if (limits.maximumBytes < 1024) throw std::out_of_range("maximumBytes");
    for (int* limit :
         {&limits.maximumIdempotencyKeys, &limits.terminalRetentionHours, &limits.idempotencyRetentionDays})
        *limit = std::max(1, *limit);
}

// The caller must keep the returned holder for as long as it uses `cached`, because the gate opens
// when it goes. Loading happens under the gate, so calls that arrive together load once. A
// cancelled load leaves `loaded` false, and the next call tries again.
QCoro::Task<host::AsyncLock::Holder> FileAttributionEventStore::open(Token token) {
    host::AsyncLock::Holder held = co_await gate.lock(token);
    if (!loaded) co_await load(token);
    co_return held;
}

// Takes the file, else the backup, else an empty envelope. What was accepted is marked with the
// current version, so the next write stores it as such.
QCoro::Task<> FileAttributionEventStore::load(Token token) {
    std::optional<Envelope> found = co_await read(filePath, token);
    if (!found) found = co_await read(filePath + ".bak", token);
    if (found && found->schemaVersion != 1 && found->schemaVersion != CurrentSchemaVersion) {
        archive(QString("unsupported-schema-%1").arg(found->schemaVersion));
        logger->Warning(QString("Outbox schema v%1 is unsupported; archived and started empty.")
                            .arg(found->schemaVersion));
        found.reset();
    }
    cached = found.value_or(Envelope());
    cached.schemaVersion = CurrentSchemaVersion;
    loaded = true;
}

QCoro::Task<std::optional<FileAttributionEventStore::Envelope>> FileAttributionEventStore::read(QString path,
                                                                                                Token token) {
    try {
        const int maximumBytes = limits.maximumBytes;
        std::function<std::optional<Envelope>()> work = [path, maximumBytes]() -> std::optional<Envelope> {
            QFile file(path);
            if (!file.exists()) return std::nullopt;
            if (!file.open(QIODevice::ReadOnly)) throw IOException(file.errorString().toStdString());
            // Checked before reading, to keep an oversized file out of memory. With a limit of
            // 1024 bytes, 1027 pass here, but once the mark is cut off at most 1024 may remain.
            if (file.size() > maximumBytes + 3)
                throw IOException("Outbox exceeds size limit."); // 3: its mark
            QByteArray text = file.readAll();
            if (text.startsWith("\xEF\xBB\xBF")) text.remove(0, 3);
            // A blank file counts as missing, which makes load() turn to the backup.
            if (text.trimmed().isEmpty()) return std::nullopt;
            if (text.size() > maximumBytes) throw IOException("Outbox exceeds size limit.");
            return parse(text);
        };
        std::optional<Envelope> envelope = co_await host::onWorker(std::move(work), token);
        co_return envelope;
    } catch (const host::Cancelled&) {
        // Must not become an empty result: load() would take it for a missing file and start with
        // an empty outbox.
        throw;
    } catch (...) {
        logger->Warning("Outbox file could not be read (" + currentErrorType() + "); trying the backup.");
    }
    co_return std::nullopt;
}

void FileAttributionEventStore::archive(const QString& reason) {
    if (!QFile::exists(filePath)) return;
    const QString time = AttributionTime::utcNow().toQDateTime().toString("yyyyMMddHHmmss");
    // QFile::rename doesn't overwrite, so an existing target makes this fail and the file stays
    // where it is.
    if (!QFile::rename(filePath, filePath + '.' + reason + '-' + time + ".json"))
        logger->Warning("Outbox quarantine failed (IOException).");
}

// Needs the gate. Encoding happens before the worker starts, so the worker has a text of its own
// and doesn't read `cached`. `dirty` is cleared only after success, so changes that didn't reach
// the file are still due.
QCoro::Task<> FileAttributionEventStore::write(Token token) {
    const QByteArray text = encode();
    std::function<void()> work = [path = filePath, text, token] { replace(path, text, token); };
    co_await host::onWorker(std::move(work), token);
    dirty = false;
}

bool FileAttributionEventStore::isKnown(const QString& eventId, const QString& key) const {
    // Events without a key must not match each other, so a blank one is compared with nothing. A
    // remembered key still counts after its record has been removed.
    const bool hasKey = !isBlank(key);
    for (const Stored& stored : cached.records) {
        const TrackingEvent& event = stored.record.trackingEvent;
        if (event.eventId == eventId || (hasKey && event.idempotencyKey == key)) return true;
    }
    return hasKey && std::any_of(cached.idempotencyKeys.begin(), cached.idempotencyKeys.end(),
                                 [&](const IdempotencyEntry& entry) { return entry.key == key; });
}

// Renews a known key in place; a new one goes to the end and the front makes room: with a limit of
// 2, a and b become b and c. The loop also copes with a loaded list longer than the limit. `dirty`
// stays untouched, as SaveAsync writes right after.
void FileAttributionEventStore::remember(const QString& key, qint64 now) {
    if (isBlank(key)) return;
    QList<IdempotencyEntry>& keys = cached.idempotencyKeys;
    const qint64 expiry = now + limits.idempotencyRetentionDays * DayMilliseconds;
    const auto known = std::find_if(keys.begin(), keys.end(), [&](const auto& e) { return e.key == key; });
    if (known != keys.end()) {
        known->expiresAtUnixMilliseconds = expiry;
        return;
    }
    while (keys.size() >= limits.maximumIdempotencyKeys)
        keys.removeFirst();
    keys.append({key, expiry});
}

template <class Predicate>
int FileAttributionEventStore::removeRecords(Predicate isUnwanted) {
    const auto removed =
        cached.records.removeIf([&](const Stored& stored) { return isUnwanted(stored.record); });
    if (removed > 0) dirty = true;
    return int(removed);
}

// The result counts records only, while `changed` tells of keys too: three forgotten keys and no
// expired record give 0 and true.
int FileAttributionEventStore::dropExpired(qint64 now, bool keysToo, bool& changed) {
    const int removed =
        removeRecords([now](const AttributionRecord& record) { return record.IsExpired(now); });
    const auto forgotten = keysToo ? cached.idempotencyKeys.removeIf([now](const IdempotencyEntry& entry) {
        return entry.expiresAtUnixMilliseconds <= now;
    })
                                   : 0;
    if (forgotten > 0) dirty = true;
    changed = removed > 0 || forgotten > 0;
    return removed;
}

bool FileAttributionEventStore::evictOldestTerminal() {
    // SaveAsync appends, so the first terminal record is the one stored longest ago. Records still
    // to be delivered aren't given up for space.
    const auto oldest = std::find_if(cached.records.begin(), cached.records.end(),
                                     [](const Stored& stored) { return stored.record.IsTerminal(); });
    if (oldest == cached.records.end()) return false;
    cached.records.erase(oldest);
    dirty = true;
    logger->Debug("Outbox evicted 1 terminal record(s) for capacity.");
    return true;
}

QCoro::Task<EventStoreSaveResult> FileAttributionEventStore::SaveAsync(AttributionRecord record,
                                                                       Token token) {
    const TrackingEvent& event = record.trackingEvent;
    if (isBlank(event.eventId)) co_return EventStoreSaveResult::CapacityExceeded;
    const auto held = co_await open(token);
    // Tested before space is made, so a full outbox still reports a duplicate as one and evicts
    // nothing for it.
    if (isKnown(event.eventId, event.idempotencyKey)) co_return EventStoreSaveResult::Duplicate;
    const qint64 now = AttributionTime::milliseconds();
    bool changed = false;
    dropExpired(now, true, changed);
    if (cached.records.size() >= limits.maximumRecords && !evictOldestTerminal())
        co_return EventStoreSaveResult::CapacityExceeded;

    // remember() may push out old keys, so taking back means restoring the whole list.
    const QList<IdempotencyEntry> keysBefore = cached.idempotencyKeys;
    cached.records.append({record, {}});
    remember(event.idempotencyKey, now);
    const auto takeBack = [&] {
        // By its id: the write may have made room before it failed
        cached.records.removeIf(
            [&](const Stored& s) { return s.record.trackingEvent.eventId == event.eventId; });
        cached.idempotencyKeys = keysBefore;
    };
    // The record counts as saved only when the write has succeeded. Trouble with the file becomes
    // a result; other exceptions, such as a cancellation, reach the caller after the same undoing.
    try {
        co_await write(token);
    } catch (const IOException&) {
        takeBack();
        logger->Warning("Outbox write rejected: capacity limit reached (" + currentErrorType() + ").");
        co_return EventStoreSaveResult::CapacityExceeded;
    } catch (...) {
        takeBack();
        throw;
    }
    co_return EventStoreSaveResult::Saved;
}

QCoro::Task<QList<AttributionRecord>> FileAttributionEventStore::GetPendingAsync(int limit, Token token) {
    const auto held = co_await open(token);
    // A delivery marked Dispatching here is taken as cut short before its outcome was stored, and
    // is queued again.
    for (Stored& stored : cached.records)
        for (ProviderDeliveryRecord& delivery : stored.record.deliveries)
            if (delivery.state == ProviderDeliveryState::Dispatching) {
                delivery.state = ProviderDeliveryState::RetryPending;
                delivery.lastErrorType = "Interrupted";
                stored.json.clear();
                dirty = true;
            }
    bool changed = false;
    dropExpired(AttributionTime::milliseconds(), false, changed);

    // Positions are sorted instead of records, because evictOldestTerminal relies on the order of
    // the list.
    QList<qsizetype> order;
    for (qsizetype i = 0; i < cached.records.size(); ++i)
        if (!cached.records[i].record.IsTerminal()) order.append(i);
    // Higher priority first, then the earlier creation time; equal ones keep the stored order.
    // Records with priorities 1, 5, 5 created at times 1, 3, 2 come out as third, second, first.
    std::stable_sort(order.begin(), order.end(), [this](qsizetype a, qsizetype b) {
        const TrackingEvent& first = cached.records[a].record.trackingEvent;
        const TrackingEvent& second = cached.records[b].record.trackingEvent;
        if (first.priority != second.priority) return first.priority > second.priority;
        return first.createdAtUtc < second.createdAtUtc;
    });
    QList<AttributionRecord> pending;
    // A negative limit becomes 0, since mid() takes -1 as everything.
    for (const qsizetype i : order.mid(0, std::max(0, limit)))
        pending.append(cached.records[i].record);
    try {
        if (dirty) co_await write(token);
    } catch (const IOException&) {
        // Delivering them is what makes room again
        logger->Warning("Outbox write failed (" + currentErrorType() + "); the changes stay in memory.");
    }
    co_return pending;
}

QCoro::Task<bool> FileAttributionEventStore::UpdateDeliveryAsync(QString eventId, QString providerName,
                                                                 ProviderDeliveryRecord delivery,
                                                                 Token token) {
    if (isBlank(eventId) || isBlank(providerName)) co_return false;
    const auto held = co_await open(token);
    for (Stored& stored : cached.records) {
        if (stored.record.trackingEvent.eventId != eventId) continue;
        for (ProviderDeliveryRecord& known : stored.record.deliveries) {
            if (!known.Is(providerName)) continue;
            // Replaces the whole delivery, in memory only. The text kept beside the record is
            // emptied because it no longer matches.
            known = delivery;
            stored.json.clear();
            dirty = true;
            co_return true;
        }
        break;
    }
    co_return false;
}

QCoro::Task<> FileAttributionEventStore::CommitAsync(Token token) {
    // Without open(): before the first load there are no changes to write, so the file needn't be
    // read.
    const auto held = co_await gate.lock(token);
    if (loaded && dirty) co_await write(token);
}

QCoro::Task<int> FileAttributionEventStore::RemoveExpiredAsync(qint64 now, Token token) {
    const auto held = co_await open(token);
    bool changed = false;
    const int removed = dropExpired(now, true, changed);
    // Tests `changed` and not `removed`, since forgotten keys alone have to be written too.
    if (changed) co_await write(token);
    co_return removed;
}

QCoro::Task<int> FileAttributionEventStore::SuppressForPurposeAsync(ConsentPurpose purpose, Token token) {
    const auto held = co_await open(token);
    // Removes whole records, finished ones as well. Their idempotency keys stay, so the same key
    // is still refused as a duplicate.
    const int removed = removeRecords(
        [purpose](const AttributionRecord& record) { return record.trackingEvent.purpose == purpose; });
    if (removed > 0) co_await write(token);
    co_return removed;
}

QCoro::Task<int> FileAttributionEventStore::SuppressForProviderAsync(QString providerName, Token token) {
    if (isBlank(providerName)) co_return 0;
    const auto held = co_await open(token);
    const QString stamp = AttributionTime::stamp();
    int count = 0;
    for (Stored& stored : cached.records)
        for (ProviderDeliveryRecord& delivery : stored.record.deliveries) {
            // Unlike with a purpose, the records stay: only this provider's open deliveries are
            // closed, and those for others in the same record go on.
            if (!delivery.IsOpen() || !delivery.Is(providerName)) continue;
            delivery.state = ProviderDeliveryState::Suppressed;
            delivery.nextAttemptUnixMilliseconds = 0;
            delivery.lastUpdatedAtUtc = stamp;
            stored.json.clear();
            dirty = true;
            ++count;
        }
    if (count > 0) co_await write(token);
    co_return count;
}

QCoro::Task<bool> FileAttributionEventStore::ContainsAsync(QString eventId, QString key, Token token) {
    const auto held = co_await open(token);
    co_return isKnown(eventId, key);
}

QCoro::Task<int> FileAttributionEventStore::CountPendingAsync(Token token) {
    const auto held = co_await open(token);
    co_return int(std::count_if(cached.records.begin(), cached.records.end(),
                                [](const Stored& stored) { return !stored.record.IsTerminal(); }));
}

QCoro::Task<AttributionStoreStats> FileAttributionEventStore::GetStatsAsync(Token token) {
    const auto held = co_await open(token);
    AttributionStoreStats stats{.StoredRecords = int(cached.records.size()),
                                .IdempotencyKeys = int(cached.idempotencyKeys.size())};
    for (const Stored& stored : cached.records) {
        stats.PendingRecords += !stored.record.IsTerminal();
        stats.FailedRecords += stored.record.IsFailed();
    }
    // The size on disk: changes not yet written aren't in it, and without a file it is 0.
    stats.ApproximateBytes = QFileInfo(filePath).size();
    co_return stats;
}

QCoro::Task<int> FileAttributionEventStore::PruneAsync(qint64 now, Token token) {
    const auto held = co_await open(token);
    // Age counts from creation, not from the end of delivery. With 24 hours the cut-off is now
    // minus 86,400,000, and a terminal record from exactly then goes.
    const qint64 cutOff = now - limits.terminalRetentionHours * HourMilliseconds;
    const int removed = removeRecords([cutOff](const AttributionRecord& record) {
        if (!record.IsTerminal()) return false;
        const auto created = DateTime::fromText(record.trackingEvent.createdAtUtc.toStdString());
        // A time that can't be read counts as old, as such a record would otherwise never reach
        // the cut-off.
        return !created || AttributionTime::millisecondsOf(created->toUtc()) <= cutOff;
    });
    if (removed > 0) co_await write(token);
    co_return removed;
}
