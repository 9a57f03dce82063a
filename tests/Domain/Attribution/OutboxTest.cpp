/*
 * Tests the outbox file itself: its exact text, its recovery from damage, failed writes and its
 * limits. Each test works on one path in its own temporary folder. Tests damage or block files
 * there directly and then look at the result through a store, and opening a second store shows
 * what really reached the disk. Records are built by hand with one delivery, so no hub or provider
 * takes part.
 */
#include "Domain/Attribution/FileAttributionEventStore.h"
#include "Domain/Attribution/HubFixture.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

using Delivery = ProviderDeliveryState;

class OutboxTest : public testing::Test {
protected:
    // Each call makes a new store on the same path, so it can know only what the files tell it.
    std::shared_ptr<FileAttributionEventStore> open(AttributionOutboxLimits limits = {}) const {
        return std::make_shared<FileAttributionEventStore>(path, limits);
    }
    static AttributionRecord record(const QString& id, Delivery state = Delivery::Pending,
                                    const QString& key = {}) {
        AttributionRecord made;
        made.trackingEvent.eventId = id;
        made.trackingEvent.eventName = "e";
        made.trackingEvent.idempotencyKey = key;
        made.trackingEvent.createdAtUtc = AttributionTime::stamp();
        made.deliveries = {{.providerName = "a", .state = state}};
        return made;
    }
    static QByteArray read(const QString& file) {
        QFile opened(file);
        // A file that cannot be opened reads as empty.
        return opened.open(QFile::ReadOnly) ? opened.readAll() : QByteArray();
    }
    static void write(const QString& file, const QByteArray& text) {
        QFile opened(file);
        ASSERT_TRUE(opened.open(QFile::WriteOnly));
        opened.write(text);
    }

    using Saved = EventStoreSaveResult;
    SteppedHours time;
    QTemporaryDir folder;
    // Must stay below folder, since members are initialised in the order they are declared.
    const QString path = folder.filePath("outbox.json");
};

TEST_F(OutboxTest, TheFileIsAsOtherVersionsKnowIt) {
    AttributionRecord all = record("id", Delivery::Pending, "purchase:1");
    TrackingEvent& event = all.trackingEvent;
    event.createdAtUtc = "2026-01-02T03:04:05.0000000Z";
    event.kind = TrackingEventKind::Purchase;
    // "z" is added before "a" to show that the order of adding is kept. The quote and the Persian
    // letter show what is escaped and what is written as plain UTF-8.
    event.parameters = TrackingParameters().Add("z", 0.1).Add("a", QString("\"س")).Snapshot();
    event.SetAmount(Decimal::scaled(150, 2));
    ASSERT_EQ(time.await(open()->SaveAsync(all)), Saved::Saved);
    QByteArray text = read(path);
    // Only the part before the keys can be compared letter by letter.
    text = text.left(text.indexOf("\"idempotencyKeys\"")); // its time is now
    EXPECT_EQ(
        QString::fromUtf8(text),
        QString::fromUtf8(
            R"({"schemaVersion":2,"records":[{"trackingEvent":{"schemaVersion":1,"eventId":"id","eventName":"e",)"
            R"("idempotencyKey":"purchase:1","userId":"","createdAtUtc":"2026-01-02T03:04:05.0000000Z",)"
            R"("expiresAtUnixMilliseconds":0,"priority":1,"purpose":0,"kind":1,"parameters":[)"
            R"({"key":"z","kind":3,"stringValue":"","longValue":0,"doubleValue":0.1,"boolValue":false},)"
            R"({"key":"a","kind":0,"stringValue":"\"س","longValue":0,"doubleValue":0.0,"boolValue":false}],)"
            R"("transactionId":"","productId":"","currency":"","adNetwork":"","adUnit":"","adFormat":"",)"
            R"("placement":"","precision":"","amountInvariant":"1.50","quantity":1},"deliveries":[{"providerName":"a",)"
            R"("state":0,"attemptCount":0,"nextAttemptUnixMilliseconds":0,"lastErrorType":"","lastUpdatedAtUtc":""}]}],)"));
    const auto back = time.await(open()->GetPendingAsync(9));
    ASSERT_EQ(back.size(), 1);
    EXPECT_EQ(back[0].trackingEvent.parameters, event.parameters);
    // A different event id with the same key is refused by a newly opened store, so the key was
    // read back from the file.
    EXPECT_EQ(time.await(open()->SaveAsync(record("other", Delivery::Pending, "purchase:1"))),
              Saved::Duplicate);
}

TEST_F(OutboxTest, ADamagedFileGivesWayToItsBackup) {
    const auto store = open();
    time.await(store->SaveAsync(record("1")));
    // The second save leaves the state before it as the backup. That holds record "1" alone, which
    // is why the damaged rows below expect 1.
    time.await(store->SaveAsync(record("2")));
    const struct {
        QByteArray text;
        int left;
        bool isArchived;
    } rows[] = {{"{\"schemaVersion\":2,\"rec", 1, false},
                {"", 1, false},
                {"null", 1, false},
                {"[]", 1, false},
                {"0", 1, false},
                {R"({"schemaVersion":3,"records":7})", 0, true}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.text.toStdString());
        write(path, row.text);
        EXPECT_EQ(time.await(open()->CountPendingAsync()), row.left);
        EXPECT_EQ(!QDir(folder.path()).entryList({"outbox.json.unsupported-schema-3-*.json"}).isEmpty(),
                  row.isArchived);
    }
}

TEST_F(OutboxTest, ARecordWithoutAnEventIsExpired) {
    // The delivery is pending by its state, but without an event there is nothing to send, so the
    // record is dropped on loading and not kept as waiting.
    write(path, R"({"schemaVersion":2,"records":[{"deliveries":[{"providerName":"a","state":0}]}]})");
    const auto store = open();
    EXPECT_TRUE(time.await(store->GetPendingAsync(9)).isEmpty());
    EXPECT_EQ(time.await(store->GetStatsAsync()).StoredRecords, 0);
}

TEST_F(OutboxTest, AFailedWriteTakesTheEventBackWithItsKey) {
    const auto store = open();
    // A folder with something in it stands where the store writes its temporary file, so the write
    // fails.
    ASSERT_TRUE(QDir().mkpath(path + ".tmp/in-the-way"));
    EXPECT_EQ(time.await(store->SaveAsync(record("1", Delivery::Pending, "purchase:1"))),
              Saved::CapacityExceeded);
    QDir(path + ".tmp").removeRecursively();
    // The same key is accepted now, so the failed save did not keep it. Otherwise a purchase could
    // be lost as its own duplicate.
    EXPECT_EQ(time.await(store->SaveAsync(record("2", Delivery::Pending, "purchase:1"))), Saved::Saved);
}

TEST_F(OutboxTest, EndedRecordsMakeRoomForNewOnes) {
    // The same steps run once against a limit on records and once against a limit on bytes.
    for (const AttributionOutboxLimits limits :
         {AttributionOutboxLimits{.maximumRecords = 3}, AttributionOutboxLimits{.maximumBytes = 2600}}) {
        QFile::remove(path);
        // The backup has to go as well, or the new store could bring back the records of the round
        // before.
        QFile::remove(path + ".bak");
        const auto store = open(limits);
        time.await(store->SaveAsync(record("open")));
        for (int i = 0; i < 10; ++i)
            EXPECT_EQ(time.await(store->SaveAsync(record(QString::number(i), Delivery::AcceptedBySdk))),
                      Saved::Saved);
        EXPECT_TRUE(time.await(store->ContainsAsync("open", {})));
        // Ten ended records do not fit, so the oldest of them made way, while "open" is older
        // still and stays because it is not delivered.
        EXPECT_FALSE(time.await(store->ContainsAsync("0", {})));
        Saved last = Saved::Saved;
        // These are pending, so they may not push each other out. With three places the outbox
        // fills up and the last save has to be refused.
        for (int i = 10; i < 20; ++i)
            last = time.await(store->SaveAsync(record(QString::number(i))));
        EXPECT_EQ(last, Saved::CapacityExceeded);
        EXPECT_LE(read(path).size(), limits.maximumBytes);
    }
}
