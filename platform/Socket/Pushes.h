#pragma once

#include "platform/Chat/Conversations.h"
#include "platform/Economy/Wallet.h"
#include "platform/Socket/SocketHub.h"

namespace platform {

//! Tells connected users at once what others changed for them: messages and balances.
class Pushes {
public:
    Pushes(SocketHub& hub, Wallet& wallet, Conversations& conversations);
};

} // namespace platform
