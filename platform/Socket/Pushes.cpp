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

    hub.onPresence([&](int user, bool isOnline) {
        if (isOnline)
            m_online.insert(user);
        else
            m_online.erase(user);
    });
    // Reading a wallet brings it up to date
    QObject::connect(&m_timer, &QTimer::timeout, &m_timer, [&] {
        for (const int user : m_online)
            wallet.rows(user);
    });
    m_timer.start(std::chrono::seconds(2));
}

} // namespace platform
