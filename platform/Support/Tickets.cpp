#include "platform/Support/Tickets.h"

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int StaffId = 1;

static int unitsOfTicket(const MessageTicket& ticket) {
    return limits::unitsOf(ticket.Subject.size() + ticket.Text.size());
}

static const QList<TicketCategoryGroup>& ticketCategories() {
    static const QList<TicketCategoryGroup> list = {
        {.id = 1,
         .departement = u"پشتیبانی فنی"_s,
         .description = u"مشکل‌های برنامه و اتصال"_s},
        {.id = 2, .departement = u"امور مالی"_s, .description = u"خرید، سکه و الماس"_s},
        {.id = 3, .departement = u"گزارش تخلف"_s, .description = u"رفتار ناشایست بازیکنان"_s},
        {.id = 4, .departement = u"پیشنهادها"_s, .description = u"آنچه دوست داری ببینی"_s},
    };
    return list;
}

Tickets::Tickets(Server& server) : m_server(server) {
    server.store.keep(u"tickets"_s, m_state);
    for (const MessageTicket& ticket : std::as_const(m_state.tickets))
        m_allowance.note(ticket.UserId, unitsOfTicket(ticket));
    for (const ReplayTicket& reply : std::as_const(m_state.replies))
        if (reply.UserId != StaffId) m_allowance.note(reply.UserId, limits::unitsOf(reply.Text.size()));
    const QString ticket = u"/api/Ticket/"_s;
    server.routes.post(ticket + u"GetAllCategoryTicket"_s, this, &Tickets::getCategories);
    server.routes.post(ticket + u"PostMessageTicket"_s, this, &Tickets::add);
    server.routes.post(ticket + u"GetMessageTicketAdvanced"_s, this, &Tickets::getOwn);
    server.routes.post(ticket + u"GetMessagesTicketAdvanced"_s, this, &Tickets::getOwn);
    server.routes.post(ticket + u"GetReplayTicketAdvanced"_s, this, &Tickets::getReplies);
    server.routes.post(ticket + u"PostReplayTicket"_s, this, &Tickets::reply);
}

QList<TicketCategoryGroup> Tickets::getCategories(const Call&) const { return ticketCategories(); }

QList<MessageTicket> Tickets::getOwn(const Call& call) const {
    QList<MessageTicket> own;
    for (const MessageTicket& ticket : m_state.tickets)
        if (ticket.UserId == call.user) own.append(ticket);
    return own;
}

void Tickets::requireOwn(int user, qint64 ticketId) const {
    if (std::none_of(m_state.tickets.begin(), m_state.tickets.end(), [&](const MessageTicket& ticket) {
            return ticket.Id == ticketId && ticket.UserId == user;
        }))
        throw Refusal{404, 0, u"تیکت پیدا نشد."_s};
}

QList<ReplayTicket> Tickets::getReplies(const Call& call, const ReplayTicket& body) const {
    requireOwn(call.user, body.MessageTicketId);
    QList<ReplayTicket> replies;
    for (const ReplayTicket& reply : m_state.replies)
        if (reply.MessageTicketId == body.MessageTicketId) replies.append(reply);
    return replies;
}

ReplayTicket Tickets::append(int writer, qint64 ticketId, const QString& text) {
    m_state.replies.append({.Id = m_state.replies.size() + 1,
                            .UserId = writer,
                            .MessageTicketId = ticketId,
                            .Text = text,
                            .RegisterDate = m_server.clock.now()});
    return m_state.replies.last();
}

MessageTicket Tickets::add(const Call& call, const MessageTicket& body) {
    const bool isKnown = std::any_of(ticketCategories().begin(), ticketCategories().end(),
                                     [&](const auto& category) { return category.id == body.CategoryId; });
    if (!isKnown) throw Refusal{400, 0, u"تیکت نامعتبر است."_s};
    m_allowance.take(call.user, unitsOfTicket(body) + limits::unitsOf(body.Text.size()),
                     m_server.clock.seconds());
    const MessageTicket ticket{.Id = m_state.tickets.size() + 1,
                               .UserId = call.user,
                               .Subject = body.Subject,
                               .Text = body.Text,
                               .RegisterDate = m_server.clock.now(),
                               .Status = 1,
                               .CategoryId = body.CategoryId};
    m_state.tickets.append(ticket);
    append(call.user, ticket.Id, ticket.Text); // a conversation begins with what it is about
    append(StaffId, ticket.Id, u"پیامت رسید و ثبت شد. ممنون که نوشتی."_s);
    return ticket;
}

ReplayTicket Tickets::reply(const Call& call, const ReplayTicket& body) {
    requireOwn(call.user, body.MessageTicketId);
    m_allowance.take(call.user, limits::unitsOf(body.Text.size()), m_server.clock.seconds());
    return append(call.user, body.MessageTicketId, body.Text);
}

} // namespace platform
