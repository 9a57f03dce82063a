#pragma once

#include "platform/Chat/Conversations.h"
#include "platform/Friends/Friends.h"

#include <QObject>

namespace platform {

//! Lets the players who are not people answer: they accept friendships, greet newcomers and reply to who
//! writes to them alone.
class Residents : public QObject {
public:
    Residents(Server& server, Accounts& accounts, Friends& friends, Conversations& conversations);

private:
    void answer(int resident, int user, qint64 chat);

    Server& m_server;
    Conversations& m_conversations;
    QSet<qint64> m_answering; //!< chats in which an answer is on its way
};

} // namespace platform
