#pragma once

#include "Core/Records/Model/Inbox.h"
#include "platform/Accounts/Accounts.h"

namespace platform {

struct ReadItem {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(qint64, itemId) = 0;
};

struct InboxState {
    Q_GADGET
    FIELD(QList<ReadItem>, read);
};

//! News for everyone; a message is read once its detail was fetched.
class Inbox {
public:
    Inbox(Server& server, Accounts& accounts);

private:
    using InboxItemDto = Velk::Model::Inbox::InboxItemDto;

    QList<InboxItemDto> getAll(const Call& call) const;
    InboxItemDto getOne(const Call& call);
    QList<InboxItemDto> itemsFor(int user) const;
    bool showsBanner(int user, int category) const;

    Server& m_server;
    Accounts& m_accounts;
    InboxState m_state;
};

} // namespace platform
