/*
 * Keeps chats in a database file with two tables, one for the messages and one for the sync times.
 * Each SQL statement goes through run(), which throws when it fails; select() builds on it to turn
 * rows into records, and inTransaction() makes several statements count together or not at all.
 * Init() has to open the connection before other calls can work. As records are copies of rows, a
 * change to one reaches the table only when it is saved again.
 */
#include "DevTools/ChatStorage/SqliteStorageService.h"

#include "Core/Records/GuidText.h"
#include "Host/Files/AppFolders.h"
#include "Logging/VelkLog.h"

#include <QSqlError>
#include <QSqlQuery>

#include <algorithm>

namespace chatsample {

// A store that goes away without Close() still takes its connection out of Qt's list.
SqliteStorageService::~SqliteStorageService() { Close(); }

// The values fill the question marks in order. When the preparation fails, the statement is not
// executed, so the error that is thrown is the one from the preparation.
QSqlQuery SqliteStorageService::run(const QString& sql, const QVariantList& values) const {
    QSqlQuery query(db);
    bool isDone = query.prepare(sql);
    for (const QVariant& value : values)
        query.addBindValue(value);
    isDone = isDone && query.exec();
    if (!isDone) throw ChatStorageError(query.lastError().text());
    return query;
}

// A failed commit throws inside the try block, so it is rolled back like a failure of the work
// itself. The caller gets the first exception, since its text is taken before the rollback. The
// work must not begin a transaction of its own, because SQLite does not nest them.
void SqliteStorageService::inTransaction(const std::function<void()>& work) {
    if (!db.transaction()) throw ChatStorageError(db.lastError().text());
    try {
        work();
        if (!db.commit()) throw ChatStorageError(db.lastError().text());
    } catch (...) {
        db.rollback();
        throw;
    }
}

void SqliteStorageService::Init() {
    if (isInitialized) return;
    // Each connection has a name of its own: there may be several stores
    db = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), newGuidText());
    db.setDatabaseName(host::persistentFolder() + QStringLiteral("/chat.db"));
    if (!db.open()) throw ChatStorageError(db.lastError().text());
    // These run at each opening and leave existing tables as they are, so a column added here
    // would not appear in an older file. SaveMessage() relies on the order of the columns.
    // AUTOINCREMENT keeps the ids of deleted messages from being given out again.
    for (const char* statement : {
             "CREATE TABLE IF NOT EXISTS SqliteChatMessage (Id INTEGER PRIMARY KEY AUTOINCREMENT, ChatId "
             "TEXT, "
             "ChatType TEXT, SenderId TEXT, SenderName TEXT, Content TEXT, MessageType TEXT, Timestamp "
             "INTEGER, "
             "Status TEXT)",
             "CREATE INDEX IF NOT EXISTS SqliteChatMessage_ChatId ON SqliteChatMessage (ChatId)",
             "CREATE INDEX IF NOT EXISTS SqliteChatMessage_Timestamp ON SqliteChatMessage (Timestamp)",
             "CREATE TABLE IF NOT EXISTS SqliteSyncInfo (ChatId TEXT PRIMARY KEY, LastSyncedTimestamp "
             "INTEGER)",
         })
        run(QLatin1String(statement));
    isInitialized = true;
    VelkLog::Log(QStringLiteral("[Storage][SQLite] Initialized"));
}

// The name is read first, because the next line drops the handle that knows it. The handle must be
// gone before removeDatabase(), or Qt would find the connection still in use.
void SqliteStorageService::Close() {
    const QString connection = db.connectionName();
    db = {};
    if (!connection.isEmpty()) QSqlDatabase::removeDatabase(connection); // also one that failed to open
    if (!std::exchange(isInitialized, false)) return;
    VelkLog::Log(QStringLiteral("[Storage][SQLite] Closed"));
}

void SqliteStorageService::SaveMessage(const ChatMessagePtr& message) {
    QVariantList values = {message->ChatId,  message->ChatType,    message->SenderId,  message->SenderName,
                           message->Content, message->MessageType, message->Timestamp, message->Status};
    // Id 0 means that the message is new: the database picks the id, which is then written into
    // the caller's record. With any other id, say 12, row 12 is replaced, or made if there is
    // none.
    if (message->Id) {
        // This statement names no columns, so the values must follow the table's own order, in
        // which the id comes first.
        values.prepend(message->Id);
        run(QStringLiteral("INSERT OR REPLACE INTO SqliteChatMessage VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)"),
            values);
    } else {
        message->Id =
            run(QStringLiteral("INSERT INTO SqliteChatMessage (ChatId, ChatType, SenderId, SenderName, "
                               "Content, MessageType, Timestamp, Status) VALUES (?, ?, ?, ?, ?, ?, ?, ?)"),
                values)
                .lastInsertId()
                .toInt();
    }
}

void SqliteStorageService::SaveMessages(const QList<ChatMessagePtr>& messages) {
    // Remembers which messages came without an id, since SaveMessage() gives them one before the
    // commit. Take ids 0, 7 and 0 with a failure at the third: the first may have got 12 by then
    // and goes back to 0, while 7 stays. Otherwise a second try would take the first for a message
    // that was stored before.
    QList<ChatMessagePtr> unsaved = messages;
    unsaved.removeIf([](const ChatMessagePtr& message) { return message->Id != 0; });
    try {
        inTransaction([&] {
            for (const ChatMessagePtr& message : messages)
                SaveMessage(message);
        });
    } catch (...) {
        // None is in the table
        for (const ChatMessagePtr& message : std::as_const(unsaved))
            message->Id = 0;
        throw;
    }
}

// The condition becomes part of the SQL text, so what callers hand in belongs in the values. The
// column numbers below follow the order of the names in this SELECT and have to change with it.
QList<ChatMessagePtr> SqliteStorageService::select(const QString& condition,
                                                   const QVariantList& values) const {
    QSqlQuery rows =
        run(QStringLiteral("SELECT Id, ChatId, ChatType, SenderId, SenderName, Content, MessageType, "
                           "Timestamp, Status FROM SqliteChatMessage WHERE ") +
                condition,
            values);
    QList<ChatMessagePtr> messages;
    while (rows.next()) {
        const auto text = [&](int column) {
            return rows.isNull(column) ? QString() : rows.value(column).toString();
        };
        messages.append(std::make_shared<ChatMessage>(ChatMessage{.Id = rows.value(0).toInt(),
                                                                  .ChatId = text(1),
                                                                  .ChatType = text(2),
                                                                  .SenderId = text(3),
                                                                  .SenderName = text(4),
                                                                  .Content = text(5),
                                                                  .MessageType = text(6),
                                                                  .Timestamp = rows.value(7).toLongLong(),
                                                                  .Status = text(8)}));
    }
    return messages;
}

QList<ChatMessagePtr> SqliteStorageService::GetMessages(const QString& chatId, int limit,
                                                        qint64 beforeTimestamp) const {
    // The text and the values grow side by side, as they are matched by position: a bound of 500
    // and a limit of 10 give the chat, 500 and 10 for the three question marks. Sorting downwards
    // makes the limit keep the newest; the reversal then puts the oldest of them first.
    QString condition = QStringLiteral("ChatId = ?");
    QVariantList values = {chatId};
    if (beforeTimestamp > 0) {
        condition += QStringLiteral(" AND Timestamp < ?");
        values.append(beforeTimestamp);
    }
    values.append(std::max(limit, 0)); // below 0 the database means all
    QList<ChatMessagePtr> messages =
        select(condition + QStringLiteral(" ORDER BY Timestamp DESC LIMIT ?"), values);
    std::reverse(messages.begin(), messages.end());
    return messages;
}

ChatMessagePtr SqliteStorageService::FindMessage(int messageId) const {
    // For an empty list, value(0) gives a default pointer, which is null.
    return select(QStringLiteral("Id = ?"), {messageId}).value(0);
}

bool SqliteStorageService::UpdateMessageStatus(int messageId, const QString& newStatus) {
    const ChatMessagePtr message = FindMessage(messageId);
    if (!message) return false;
    message->Status = newStatus;
    // The record has the id of its row, so saving it replaces that row with all its other columns
    // unchanged.
    SaveMessage(message);
    return true;
}

qint64 SqliteStorageService::GetLastTimestamp(const QString& chatId) const {
    // MAX over no rows still gives one row, holding NULL, which COALESCE turns into 0.
    QSqlQuery row =
        run(QStringLiteral("SELECT COALESCE(MAX(Timestamp), 0) FROM SqliteChatMessage WHERE ChatId = ?"),
            {chatId});
    return row.next() ? row.value(0).toLongLong() : 0;
}

void SqliteStorageService::UpdateSyncTimestamp(const QString& chatId, qint64 timestamp) {
    // ChatId is the primary key, so a second time for the same chat replaces the first.
    run(QStringLiteral("INSERT OR REPLACE INTO SqliteSyncInfo VALUES (?, ?)"), {chatId, timestamp});
}

void SqliteStorageService::DeleteOldMessages(const QString& chatId, int keepCount) {
    QSqlQuery rows =
        run(QStringLiteral("SELECT Id FROM SqliteChatMessage WHERE ChatId = ? ORDER BY Timestamp DESC"),
            {chatId});
    QList<int> ids;
    while (rows.next())
        ids.append(rows.value(0).toInt());
    // Ends the reading before rows of the same table are deleted.
    rows.finish();
    if (keepCount >= ids.size()) return;
    // The ids run from newest to oldest, so the ones to delete are at the end: of five ids, a
    // keepCount of 2 leaves the last three, and one of 0 or less takes all five.
    const QList<int> old = ids.mid(std::max(keepCount, 0));
    inTransaction([&] {
        for (const int id : old)
            run(QStringLiteral("DELETE FROM SqliteChatMessage WHERE Id = ?"), {id});
    });
    VelkLog::Log(QStringLiteral("[Storage][SQLite] Deleted %1 old messages from chat").arg(old.size()));
}

void SqliteStorageService::ClearAll() {
    // Only rows go. The count behind AUTOINCREMENT stays, so new messages go on after the highest
    // id given so far and do not start at 1 again.
    run(QStringLiteral("DELETE FROM SqliteChatMessage"));
    run(QStringLiteral("DELETE FROM SqliteSyncInfo"));
    VelkLog::Log(QStringLiteral("[Storage][SQLite] All data cleared"));
}

} // namespace chatsample
