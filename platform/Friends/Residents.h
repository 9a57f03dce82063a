#pragma once

#include "platform/Chat/Conversations.h"
#include "platform/Friends/Friends.h"

#include <QObject>

namespace platform {

//! Lets the players who are not people answer: they accept friendships, greet newcomers and reply to
//! messages.
class Residents : public QObject {
public:
    Residents(Server& server, Accounts& accounts, Friends& friends, Conversations& conversations);

private:
    Server& m_server;
};

} // namespace platform
