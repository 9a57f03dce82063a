#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Model/Sticker.h"

//! Conversations and their messages.
namespace Velk::Model::Social {

namespace ConversationTypes {
inline constexpr int PrivateChat = 1;
inline constexpr int Group = 2;
inline constexpr int Channel = 3;
inline constexpr int GameRoom = 4;
} // namespace ConversationTypes

namespace ConversationRoles {
inline constexpr quint8 Admin = 1;
inline constexpr quint8 Member = 2;
} // namespace ConversationRoles

namespace MessageTypes {
inline constexpr quint8 Text = 1;
inline constexpr quint8 Image = 2;
inline constexpr quint8 Video = 3;
inline constexpr quint8 Link = 4;
inline constexpr quint8 Game = 5;
inline constexpr quint8 Gift = 6;
inline constexpr quint8 Coin = 7;
inline constexpr quint8 Gem = 8;
inline constexpr quint8 System = 9;
inline constexpr quint8 Sticker = 10;     //!< in a conversation
inline constexpr quint8 StickerGame = 11; //!< in the chat of a game room
} // namespace MessageTypes

enum class MessageSenderType : int { User = 0, System = 1 };

struct ConversationDto {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, AvatarPic);
    FIELD(QString, Type);
    FIELD(quint8, TypeId) = 0;     //!< ConversationTypes
    FIELD(QString, OtherUserName); //!< the other party of a private chat, as are the next two
    FIELD(QString, OtherUserAvatar);
    FIELD(std::optional<int>, OtherUserId);
    FIELD(QString, LastMessagePreview);
    FIELD(QString, LastMessageAt);
    FIELD(std::optional<qint64>, LastMessageId);
    FIELD(int, UnreadCount) = 0;
    FIELD(quint8, UserRole) = 0; //!< ConversationRoles of the asking user
    FIELD(bool, PeerLeft) = false;
    FIELD(QString, RegisterDateTime);
    FIELD(bool, IsDeleted) = false;
    FIELD(bool, IsBlocked) = false;
    FIELD(int, GameId) = 0;
    FIELD(qint64, RoomId) = 0;
};

struct ConversationMember {
    Q_GADGET
    FIELD(int, UserId) = 0;
    FIELD(quint8, RoleId) = 0; //!< ConversationRoles
    FIELD(bool, IsRemoved) = false;
    FIELD(QString, id);
    FIELD(QString, username);
    FIELD(QString, avatar);
};

struct MessageDto {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, SenderId) = 0;
    FIELD(QString, SenderName);
    FIELD(QString, SenderAvatar);
    FIELD(qint64, ConversationId) = 0;
    FIELD(std::optional<qint64>, RoomId);
    FIELD(std::optional<qint64>, ReplyToMessageId);
    FIELD(std::shared_ptr<MessageDto>, ReplyToMessage);
    FIELD(QString, MessageType) = QStringLiteral("Text");
    FIELD_KEY(quint8, TypeId, "typeId") = 0; //!< MessageTypes
    FIELD(QString, Body);
    FIELD_KEY(std::optional<::Velk::Model::Sticker::StickerMessagePayload>, Sticker, "sticker");
    FIELD(QString, SentAt);
    FIELD(QString, ModifiedAt); //!< set when edited
    FIELD(bool, IsDeleted) = false;
};

struct MessageListResponse {
    Q_GADGET
    FIELD(QList<MessageDto>, Messages);
    FIELD(std::optional<qint64>, NextBeforeId); //!< where the next, older page begins
    FIELD(bool, HasMore) = false;
};

struct CreateConversationRequest {
    Q_GADGET
    FIELD(int, typeId) = 1; //!< ConversationTypes
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, avatarPic);
    FIELD(QList<int>, memberIds);
};

struct SendMessageRequest {
    Q_GADGET
    FIELD(QString, body);
    FIELD(int, typeId) = 0; //!< MessageTypes
    FIELD(std::optional<qint64>, replyToMessageId);
};

struct EditMessageRequest {
    Q_GADGET
    FIELD(QString, newBody);
};

struct AddMemberRequest {
    Q_GADGET
    FIELD(int, UserId) = 0;
    FIELD(quint8, Role) = 2; //!< ConversationRoles
};

struct OperationResult {
    Q_GADGET
    FIELD(bool, Success) = false;
    FIELD(QString, Message);
    FIELD(QString, DataRawJson);
};

struct SendRoomMessageRequest {
    Q_GADGET
    FIELD(qint64, RoomId) = 0;
    FIELD(std::optional<int>, SenderUserId);
    FIELD(MessageSenderType, SenderType) = MessageSenderType::User;
    FIELD(QString, Body);
    FIELD(quint8, MessageType) = 1;
    FIELD(std::optional<qint64>, ReplyToMessageId);
};

} // namespace Velk::Model::Social
