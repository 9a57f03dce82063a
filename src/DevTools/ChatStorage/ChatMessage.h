#pragma once

#include "Core/Records/Field.h"

//! A sample of keeping chats on the device. The app's own conversations don't use it.
namespace chatsample {

//! The fields are in the order of the files.
struct ChatMessage {
    Q_GADGET
    FIELD(int, Id) = 0; //!< 0: not stored yet
    FIELD(QString, ChatId);
    FIELD(QString, ChatType);
    FIELD(QString, SenderId);
    FIELD(QString, SenderName);
    FIELD(QString, Content);
    FIELD(QString, MessageType);
    FIELD(qint64, Timestamp) = 0; //!< milliseconds since 1970
    FIELD(QString, Status);       //!< "pending", "sent", "delivered" or "read"
};
using ChatMessagePtr = std::shared_ptr<ChatMessage>;

enum class StorageType : qint32 { SQLite = 0, Json = 1, Binary = 2 };

//! As it stands in the enumeration.
QString nameOf(StorageType type);

} // namespace chatsample
