#pragma once

#include "platform/Chat/Conversations.h"
#include "platform/Economy/Wallet.h"
#include "platform/Socket/SocketHub.h"

#include <QTimer>

#include <set>

namespace platform {

//! Tells connected users at once what others changed for them, messages and balances, and soon what time
//! brings into their wallets.
class Pushes {
public:
    Pushes(SocketHub& hub, Wallet& wallet, Conversations& conversations);

private:
    QTimer m_timer;
    std::set<int> m_online;
};

} // namespace platform
