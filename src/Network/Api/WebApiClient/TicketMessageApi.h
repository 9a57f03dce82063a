#pragma once

#include "Network/Api/WebApi/WebApiBase.h"

//! Support tickets. Gives null or false for every failure and logs it, unless it was cancelled.
class TicketMessageApi : public WebApiBase {
    using Ct = host::CancellationToken;

public:
    explicit TicketMessageApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<List<TicketCategoryGroup>> GetAllTicketCategory(const Ct& ct = {});
    //! Makes the signed-in user the ticket's author, also in the given record.
    QCoro::Task<bool> CreateNewTicket(MessageTicket& ticket, const Ct& ct = {});
    QCoro::Task<List<MessageTicket>> GetAllTicketsBy(int userId, const Ct& ct = {});
    QCoro::Task<List<ReplayTicket>> GetAllTicketReplyBy(qint64 ticketMessageId, const Ct& ct = {});
    QCoro::Task<bool> SendReplyTicket(const reply& reply, const Ct& ct = {});
};
