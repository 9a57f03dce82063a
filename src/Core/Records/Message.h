/*
 * Carries what is exchanged in a game room: chat messages, stickers shown to everyone and voice
 * requests. The three records stand on their own; Message alone refers to another of its kind,
 * through ReplyToMessage.
 */
#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Model/Sticker.h"

//! A chat message within a game room.
struct Message {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, SenderId) = 0;
    FIELD(QString, SenderName) = QStringLiteral("");
    FIELD(QString, SenderAvatar);
    FIELD(qint64, ConversationId) = 0;
    FIELD(std::optional<qint64>, RoomId);
    FIELD(std::optional<qint64>, ReplyToMessageId);
    // Held by pointer because a struct cannot contain itself by value; copies of a message share
    // the one they reply to.
    FIELD(std::shared_ptr<::Message>, ReplyToMessage);
    FIELD(QString, MessageType) = QStringLiteral("Text");
    FIELD_KEY(quint8, TypeId, "typeId") = 0; //!< Velk::Model::Social::MessageTypes
    FIELD(QString, Body) = QStringLiteral("");
    FIELD_KEY(std::optional<::Velk::Model::Sticker::StickerMessagePayload>, Sticker, "sticker");
    FIELD(DateTime, SentAt);
    FIELD(std::optional<DateTime>, ModifiedAt);
    FIELD(bool, IsDeleted) = false;
};

//! A sticker shown to everyone in a room.
struct StickerAction {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(QString, Name);
    FIELD(std::optional<int>, IdGameContent);
    FIELD(int, IdUser) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<qint64>, IdPresent);
    FIELD(std::optional<qint64>, IdRoom);
    FIELD(std::optional<DateTime>, ActionDateTime);
};

//! A request about the voice room of a game room.
struct StreamModel {
    Q_GADGET
    FIELD(qint64, roomId) = 0;
    // Several ids may stand here despite the singular name; null and empty are distinct.
    FIELD(List<int>, userId);
    FIELD(QString, sdp);
    FIELD(QString, rTCIceCandidateInit);
};
