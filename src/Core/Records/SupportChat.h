#pragma once

#include "Core/Records/Field.h"

//! What the support-chat service is sent and answers.
namespace Goftino {

//! Opens the service that the local platform plays. Others have a key of their own, which is a setting.
inline constexpr char LocalKey[] = "local0platform0support0key0local0platform0support0key0local0key0";

struct create_chat {
    Q_GADGET
    FIELD(QString, user_message);
};

struct ResponseData {
    Q_GADGET
    FIELD(QString, chat_id);
    FIELD(QString, user_id);
};

struct Server_create_chat_Response {
    Q_GADGET
    FIELD(QString, status);
    FIELD(::Goftino::ResponseData, data);
};

struct send_message_from_user {
    Q_GADGET
    FIELD(QString, chat_id);
    FIELD(QString, message);
};

struct Sender {
    Q_GADGET
    FIELD(QString, from); //!< "operator" or "user"
    FIELD(QString, id);
};

struct GMessage {
    Q_GADGET
    FIELD(QString, message_id);
    FIELD(::Goftino::Sender, sender);
    FIELD(QString, date); //!< local time without a zone
    FIELD(QString, content);
    FIELD(QString, type);
    FIELD(bool, is_seen) = false;
};

struct GetMessageResponse {
    Q_GADGET
    FIELD(QString, status);
    FIELD(::Goftino::GMessage, data);
};

struct DataResponse {
    Q_GADGET
    FIELD(List<::Goftino::GMessage>, messages); //!< the newest first
    FIELD(int, messages_count) = 0;
    FIELD(QString, chat_status);
    FIELD(List<QString>, current_owner);
    FIELD(QString, user_id);
    FIELD(List<QString>, all_operators);
};

struct GetChatsDataResponse {
    Q_GADGET
    FIELD(QString, status);
    FIELD(::Goftino::DataResponse, data);
};

} // namespace Goftino
