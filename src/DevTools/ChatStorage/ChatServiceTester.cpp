#include "DevTools/ChatStorage/ChatServiceTester.h"

#include "Logging/VelkLog.h"

#include <QDateTime>
#include <QElapsedTimer>

using namespace chatsample;

static const QString Rule(38, u'═');

static ChatMessagePtr MakeMessage(const QString& chatId, const QString& senderId, const QString& content,
                                  qint64 timestamp) {
    return std::make_shared<ChatMessage>(ChatMessage{.ChatId = chatId,
                                                     .ChatType = "private",
                                                     .SenderId = senderId,
                                                     .SenderName = senderId == "user_A" ? "Sara" : "Reza",
                                                     .Content = content,
                                                     .MessageType = "text",
                                                     .Timestamp = timestamp,
                                                     .Status = "sent"});
}

//! "Msg 1" to "Msg 10", a second apart.
static QList<ChatMessagePtr> tenMessages(const QString& chatId) {
    QList<ChatMessagePtr> messages;
    for (int i = 1; i <= 10; ++i)
        messages.append(MakeMessage(chatId, "user_A", QString("Msg %1").arg(i), i * 1000));
    return messages;
}

//! Of the message at this place; null when there are fewer.
static QString contentAt(const QList<ChatMessagePtr>& messages, qsizetype place) {
    const ChatMessagePtr message = messages.value(place);
    return message ? message->Content : QString();
}

void ChatServiceTester::onStarted() {
    if (runOnStart) run();
}

void ChatServiceTester::run() {
    const auto test = [this](StorageType type) {
        try {
            RunAllTests(type);
        } catch (const std::exception& error) {
            VelkLog::Error(QString("[Test] %1 storage failed: %2").arg(nameOf(type), error.what()));
            ++failCount;
        }
    };
    if (testSQLite) test(StorageType::SQLite);
    if (testJSON) test(StorageType::Json);
    VelkLog::Log(Rule);
    VelkLog::Log(QString("  FINAL RESULT: ✅ %1 passed, ❌ %2 failed").arg(passCount).arg(failCount));
    VelkLog::Log(Rule);
    emit ended();
}

void ChatServiceTester::RunAllTests(StorageType type) {
    const QString name = nameOf(type);
    VelkLog::Log('\n' + Rule);
    VelkLog::Log("  TESTING: " + name);
    VelkLog::Log(Rule);
    storageManager->SwitchStorage(type);
    Storage* storage = storageManager->Storage();
    if (!storage) {
        VelkLog::Error(QString("[Test] Failed to initialize %1 storage!").arg(name));
        ++failCount;
        return;
    }
    storage->ClearAll();
    const std::pair<const char*, void (ChatServiceTester::*)(Storage&, const QString&)> tests[] = {
        {"SaveAndRead", &ChatServiceTester::Test_SaveAndRead},
        {"Pagination", &ChatServiceTester::Test_Pagination},
        {"UpdateStatus", &ChatServiceTester::Test_UpdateStatus},
        {"SyncTimestamp", &ChatServiceTester::Test_SyncTimestamp},
        {"DeleteOld", &ChatServiceTester::Test_DeleteOld},
        {"ClearAll", &ChatServiceTester::Test_ClearAll},
        {"Performance", &ChatServiceTester::Test_Performance},
    };
    for (const auto& [test, method] : tests) {
        const QString prefix = QString("[%1][%2]").arg(name, QLatin1String(test));
        storage->ClearAll();
        (this->*method)(*storage, prefix);
        VelkLog::Log(prefix + " ✅ PASSED");
    }
    VelkLog::Log(QString("[%1] All tests completed.\n").arg(name));
}

void ChatServiceTester::Assert(bool condition, const QString& message) {
    ++(condition ? passCount : failCount);
    if (!condition) VelkLog::Error("❌ ASSERT FAILED: " + message);
}

void ChatServiceTester::Test_SaveAndRead(Storage& storage, const QString& prefix) {
    const auto first = MakeMessage("chat_1", "user_A", "Hello!", 1000);
    const auto second = MakeMessage("chat_1", "user_B", "Hi there!", 2000);
    for (const auto& message : {first, second, MakeMessage("chat_2", "user_A", "Different chat", 3000)})
        storage.SaveMessage(message);
    const auto one = storage.GetMessages("chat_1"), two = storage.GetMessages("chat_2");
    Assert(one.size() == 2, QString("%1 chat_1 should have 2 messages, got %2").arg(prefix).arg(one.size()));
    Assert(contentAt(one, 0) == "Hello!", prefix + " First message should be 'Hello!'");
    Assert(contentAt(one, 1) == "Hi there!", prefix + " Second message should be 'Hi there!'");
    Assert(two.size() == 1, QString("%1 chat_2 should have 1 message, got %2").arg(prefix).arg(two.size()));
    Assert(first->Id > 0, QString("%1 msg1.Id should be > 0, got %2").arg(prefix).arg(first->Id));
    Assert(second->Id > 0, QString("%1 msg2.Id should be > 0, got %2").arg(prefix).arg(second->Id));
    Assert(first->Id != second->Id, prefix + " msg1 and msg2 should have different Ids");
}

void ChatServiceTester::Test_Pagination(Storage& storage, const QString& prefix) {
    storage.SaveMessages(tenMessages("chat_page"));
    const auto newest = storage.GetMessages("chat_page", 3, 0);
    Assert(newest.size() == 3, QString("%1 Should get 3 messages, got %2").arg(prefix).arg(newest.size()));
    Assert(contentAt(newest, 0) == "Msg 8",
           prefix + " First should be 'Msg 8', got '" + contentAt(newest, 0) + '\'');
    Assert(contentAt(newest, 2) == "Msg 10",
           prefix + " Last should be 'Msg 10', got '" + contentAt(newest, newest.size() - 1) + '\'');
    const auto older = storage.GetMessages("chat_page", 3, 8000);
    Assert(older.size() == 3,
           QString("%1 Should get 3 messages before ts 8000, got %2").arg(prefix).arg(older.size()));
    Assert(contentAt(older, 0) == "Msg 5",
           prefix + " First should be 'Msg 5', got '" + contentAt(older, 0) + '\'');
    Assert(contentAt(older, 2) == "Msg 7",
           prefix + " Last should be 'Msg 7', got '" + contentAt(older, older.size() - 1) + '\'');
}

void ChatServiceTester::Test_UpdateStatus(Storage& storage, const QString& prefix) {
    const auto message = MakeMessage("chat_status", "user_A", "Test msg", 5000);
    message->Status = "pending";
    storage.SaveMessage(message);
    Assert(message->Id > 0, prefix + " Saved message should have valid Id");
    Assert(storage.UpdateMessageStatus(message->Id, "delivered"),
           prefix + " UpdateMessageStatus should return true");
    const auto read = storage.GetMessages("chat_status");
    Assert(read.size() == 1, prefix + " Should have 1 message");
    const QString status = read.isEmpty() ? QString() : read[0]->Status;
    Assert(status == "delivered", prefix + " Status should be 'delivered', got '" + status + '\'');
    Assert(!storage.UpdateMessageStatus(99999, "read"),
           prefix + " Should return false for non-existent message");
}

void ChatServiceTester::Test_SyncTimestamp(Storage& storage, const QString& prefix) {
    const auto check = [&](qint64 expected, const char* failure) {
        const qint64 last = storage.GetLastTimestamp("chat_sync");
        Assert(last == expected, prefix + QString(failure).arg(last));
    };
    check(0, " Empty chat should return 0, got %1");
    storage.SaveMessage(MakeMessage("chat_sync", "user_A", "First", 1000));
    storage.SaveMessage(MakeMessage("chat_sync", "user_A", "Second", 5000));
    storage.SaveMessage(MakeMessage("chat_sync", "user_A", "Third", 3000));
    check(5000, " Last timestamp should be 5000, got %1");
    storage.UpdateSyncTimestamp("chat_sync", 5000);
    storage.UpdateSyncTimestamp("chat_sync", 7000);
    check(5000, " Message timestamp should still be 5000, got %1");
}

void ChatServiceTester::Test_DeleteOld(Storage& storage, const QString& prefix) {
    for (const auto& message : tenMessages("chat_del"))
        storage.SaveMessage(message);
    storage.DeleteOldMessages("chat_del", 3);
    const auto left = storage.GetMessages("chat_del", 100, 0);
    Assert(left.size() == 3, QString("%1 Should have 3 messages, got %2").arg(prefix).arg(left.size()));
    Assert(contentAt(left, 0) == "Msg 8",
           prefix + " Oldest remaining should be 'Msg 8', got '" + contentAt(left, 0) + '\'');
    Assert(contentAt(left, 2) == "Msg 10",
           prefix + " Newest should be 'Msg 10', got '" + contentAt(left, left.size() - 1) + '\'');
}

void ChatServiceTester::Test_ClearAll(Storage& storage, const QString& prefix) {
    storage.SaveMessage(MakeMessage("chat_clear", "user_A", "Test", 1000));
    storage.UpdateSyncTimestamp("chat_clear", 1000);
    storage.ClearAll();
    const auto left = storage.GetMessages("chat_clear");
    const qint64 last = storage.GetLastTimestamp("chat_clear");
    Assert(left.isEmpty(),
           QString("%1 Should have 0 messages after clear, got %2").arg(prefix).arg(left.size()));
    Assert(last == 0, QString("%1 Timestamp should be 0 after clear, got %2").arg(prefix).arg(last));
}

void ChatServiceTester::Test_Performance(Storage& storage, const QString& prefix) {
    constexpr int count = 500, updates = 50;
    QList<ChatMessagePtr> messages;
    for (int i = 0; i < count; ++i)
        messages.append(MakeMessage("chat_perf", "user_A",
                                    QString("Performance test message number %1").arg(i),
                                    QDateTime::currentMSecsSinceEpoch() + i));
    QElapsedTimer timer;
    timer.start();
    storage.SaveMessages(messages);
    const qint64 write = timer.restart();
    const auto read = storage.GetMessages("chat_perf", count, 0);
    const qint64 reading = timer.elapsed();
    Assert(read.size() == count,
           QString("%1 Should read %2 messages, got %3").arg(prefix).arg(count).arg(read.size()));
    timer.restart();
    for (const ChatMessagePtr& message : read.mid(0, updates))
        storage.UpdateMessageStatus(message->Id, "read");
    VelkLog::Log(QString("%1 Write %2: %3ms | Read %2: %4ms | Update %5: %6ms")
                     .arg(prefix)
                     .arg(count)
                     .arg(write)
                     .arg(reading)
                     .arg(updates)
                     .arg(timer.elapsed()));
}
