/*
 * Stores chats in SQLite through a Qt connection that belongs to one object, from Init() until
 * Close() or the destructor. Callers see only the common interface, while the private helpers
 * carry the SQL and its error handling.
 */
#pragma once

#include "DevTools/ChatStorage/IChatStorageService.h"

#include <QSqlDatabase>
#include <QVariantList>

namespace chatsample {

//! Keeps the messages in a database, and nothing in memory: each read gives new records.
class SqliteStorageService final : public IChatStorageService {
public:
    ~SqliteStorageService() override;

    void Init() override;
    void Close() override;
    void SaveMessage(const ChatMessagePtr& message) override;
    void SaveMessages(const QList<ChatMessagePtr>& messages) override;
    QList<ChatMessagePtr> GetMessages(const QString& chatId, int limit = 30,
                                      qint64 beforeTimestamp = 0) const override;
    bool UpdateMessageStatus(int messageId, const QString& newStatus) override;
    qint64 GetLastTimestamp(const QString& chatId) const override;
    void UpdateSyncTimestamp(const QString& chatId, qint64 timestamp) override;
    void DeleteOldMessages(const QString& chatId, int keepCount) override;
    void ClearAll() override;
    QString StorageType() const override { return QStringLiteral("SQLite"); }
    bool IsInitialized() const override { return isInitialized; }
    ChatMessagePtr FindMessage(int messageId) const override;

private:
    // Throws ChatStorageError on failure, so a query that comes back has been executed.
    QSqlQuery run(const QString& sql, const QVariantList& values = {}) const;
    // The condition is all that follows WHERE, and may go on with ORDER BY and LIMIT.
    QList<ChatMessagePtr> select(const QString& condition, const QVariantList& values) const;
    void inTransaction(const std::function<void()>& work);

    // Has no connection name before Init() and after Close(), which tells Close() that there is
    // nothing to remove.
    QSqlDatabase db;
    bool isInitialized = false;
};

} // namespace chatsample
