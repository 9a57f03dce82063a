#pragma once

#include "Core/Records/SupportChat.h"
#include "platform/Server/RateLimit.h"
#include "platform/Server/Server.h"

namespace platform {

struct SupportConversation {
    Q_GADGET
    FIELD(QString, chatId);
    FIELD(QString, userId);
    FIELD(QList<::Goftino::GMessage>, messages); //!< the oldest first
    FIELD(DateTime, unansweredSince);            //!< the first moment where nothing waits for an answer
    FIELD(int, answers) = 0;
};

struct SupportChatState {
    Q_GADGET
    FIELD(QList<SupportConversation>, conversations);
};

//! Plays the outside service through which people talk with the support. It knows no accounts: who has its
//! key and the id of a conversation takes part in it.
class SupportChat {
public:
    explicit SupportChat(Server& server);

    const QList<SupportConversation>& conversations() const { return m_state.conversations; }

private:
    Goftino::Server_create_chat_Response create(const Call& call, const Goftino::create_chat& body);
    Goftino::GetMessageResponse send(const Call& call, const Goftino::send_message_from_user& body);
    Goftino::GetChatsDataResponse read(const Call& call);

    void requireKey(const Call& call) const;
    SupportConversation& find(const QString& chatId);
    const Goftino::GMessage& append(SupportConversation& conversation, const QString& from,
                                    const QString& text, DateTime time);
    void answerWhatWaits(SupportConversation& conversation);
    //! Drops what is beyond the limits, but never this conversation. Moves the conversations.
    void makeRoom(const QString& inUse);
    QString newId();

    Server& m_server;
    SupportChatState m_state;
    RateLimitBy<QString> m_creating{m_server.settings.newGuests}; //!< by address
};

} // namespace platform
