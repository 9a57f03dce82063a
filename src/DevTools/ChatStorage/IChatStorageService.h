#pragma once

#include "DevTools/ChatStorage/ChatMessage.h"

#include <stdexcept>

namespace chatsample {

//! A store could not do what it was asked for.
class ChatStorageError : public std::runtime_error {
public:
    explicit ChatStorageError(const QString& what) : std::runtime_error(what.toStdString()) {}
};

//! What every store of chats can do. Between Init() and Close() each change is on the disk when its call
//! returns. For one thread; whatever fails throws.
class IChatStorageService {
public:
    virtual ~IChatStorageService() = default;

    // Neither does anything when it is done already
    virtual void Init() = 0;
    virtual void Close() = 0;

    //! Without an id the message gets a new one; with one it takes the place of the message with that id, if
    //! there is one.
    virtual void SaveMessage(const ChatMessagePtr& message) = 0;
    //! The same for all of them, or for none.
    virtual void SaveMessages(const QList<ChatMessagePtr>& messages) = 0;
    //! The newest messages before a time (0: of all times), the oldest of them first.
    virtual QList<ChatMessagePtr> GetMessages(const QString& chatId, int limit = 30,
                                              qint64 beforeTimestamp = 0) const = 0;
    //! False when there is no such message.
    virtual bool UpdateMessageStatus(int messageId, const QString& newStatus) = 0;
    //! Of the newest message; 0 for a chat without one.
    virtual qint64 GetLastTimestamp(const QString& chatId) const = 0;
    virtual void UpdateSyncTimestamp(const QString& chatId, qint64 timestamp) = 0;
    //! Removes all but the newest ones.
    virtual void DeleteOldMessages(const QString& chatId, int keepCount) = 0;
    virtual void ClearAll() = 0;
    //! For people to read.
    virtual QString StorageType() const = 0;
    virtual bool IsInitialized() const = 0;

    //! Null when there is none.
    virtual ChatMessagePtr FindMessage(int messageId) const = 0;
};

} // namespace chatsample
