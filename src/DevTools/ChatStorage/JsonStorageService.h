#pragma once

#include "DevTools/ChatStorage/IChatStorageService.h"

#include <map>

namespace chatsample {

//! Keeps each chat in a JSON file, and all of them in memory. Callers share the records that they save and
//! read: what they change in one is kept with the next change of its chat.
class JsonStorageService final : public IChatStorageService {
public:
    void Init() override;
    void Close() override;
    void SaveMessage(const ChatMessagePtr& message) override { SaveMessages({message}); }
    void SaveMessages(const QList<ChatMessagePtr>& messages) override;
    QList<ChatMessagePtr> GetMessages(const QString& chatId, int limit = 30,
                                      qint64 beforeTimestamp = 0) const override;
    bool UpdateMessageStatus(int messageId, const QString& newStatus) override;
    qint64 GetLastTimestamp(const QString& chatId) const override;
    void UpdateSyncTimestamp(const QString& chatId, qint64 timestamp) override;
    void DeleteOldMessages(const QString& chatId, int keepCount) override;
    void ClearAll() override;
    QString StorageType() const override { return QStringLiteral("JSON"); }
    bool IsInitialized() const override { return isInitialized; }
    ChatMessagePtr FindMessage(int messageId) const override;

private:
    void LoadAll();
    void LoadChatFile(const QString& name);
    void SaveAll();
    void SaveChatFile(const QString& chatId) const;
    void SaveSyncFile() const;
    void put(const ChatMessagePtr& message);

    QString basePath;
    std::map<QString, QList<ChatMessagePtr>> chatData;
    std::map<QString, qint64> syncData;
    bool isInitialized = false;
    int nextId = 1;
};

} // namespace chatsample
