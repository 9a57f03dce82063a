#include "platform/Socket/Pushes.h"

namespace platform {

using TodoEnum = SocketHub::TodoEnum;

Pushes::Pushes(SocketHub& hub, Wallet& wallet, Conversations& conversations) {
    // Who is away for a moment gets them with the next connection; after longer, everything is asked for
    // again
    conversations.onMessage([&](const Conversations::MessageDto& message, const QList<int>& users) {
        for (const int user : users)
            if (hub.isRemembered(user)) hub.send(user, SocketHub::message(TodoEnum::AddMessage, message));
    });
    wallet.onChanged([&](int user) {
        if (hub.isRemembered(user))
            hub.send(user, SocketHub::message(TodoEnum::GetUserGameStatistics, wallet.rows(user)));
    });
}

} // namespace platform
