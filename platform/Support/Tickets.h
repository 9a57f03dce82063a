#pragma once

#include "Core/Records/Support.h"
#include "platform/Server/Allowance.h"
#include "platform/Server/Server.h"

namespace platform {

struct TicketsState {
    Q_GADGET
    FIELD(QList<MessageTicket>, tickets);
    FIELD(QList<ReplayTicket>, replies);
};

//! Letters to the support staff. Everyone reads and answers their own only, whatever user a request names.
class Tickets {
public:
    explicit Tickets(Server& server);

    //! How many there are in all conversations.
    int replies() const { return int(m_state.replies.size()); }

private:
    QList<TicketCategoryGroup> getCategories(const Call& call) const;
    QList<MessageTicket> getOwn(const Call& call) const;
    QList<ReplayTicket> getReplies(const Call& call, const ReplayTicket& body) const;
    MessageTicket add(const Call& call, const MessageTicket& body);
    ReplayTicket reply(const Call& call, const ReplayTicket& body);

    void requireOwn(int user, qint64 ticketId) const;
    ReplayTicket append(int writer, qint64 ticketId, const QString& text);

    Server& m_server;
    TicketsState m_state;
    Allowance m_allowance;
};

} // namespace platform
