#include "Network/Api/WebApiClient/TicketMessageApi.h"

#include "Core/Records/Model/Referral.h"
#include "Network/Api/WebApi/FailureLog.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;

static const char* const ticketTag = "TicketMessageApi";

QCoro::Task<List<TicketCategoryGroup>> TicketMessageApi::GetAllTicketCategory(const CancellationToken& ct) {
    return api::loggedValue<List<TicketCategoryGroup>>(
        ticketTag,
        PostAsync<List<TicketCategoryGroup>>(ApiRoutes::GetAllTicketCategory,
                                             Velk::Model::Referral::EmptyRequestBody(), {.ct = ct}));
}

QCoro::Task<bool> TicketMessageApi::CreateNewTicket(MessageTicket& ticket, const CancellationToken& ct) {
    const auto data = app().userData();
    ticket.UserId = data && data->user ? data->user->Id : 0;
    return api::loggedSuccess(ticketTag,
                              PostAsync<NoValue>(ApiRoutes::CreateTicketMessage, ticket, {.ct = ct}));
}

QCoro::Task<List<MessageTicket>> TicketMessageApi::GetAllTicketsBy(int userId, const CancellationToken& ct) {
    return api::loggedValue<List<MessageTicket>>(
        ticketTag, PostAsync<List<MessageTicket>>(ApiRoutes::GetTicketByUserId,
                                                  MessageTicket{.UserId = userId}, {.ct = ct}));
}

QCoro::Task<List<ReplayTicket>> TicketMessageApi::GetAllTicketReplyBy(qint64 ticketMessageId,
                                                                      const CancellationToken& ct) {
    return api::loggedValue<List<ReplayTicket>>(
        ticketTag,
        PostAsync<List<ReplayTicket>>(ApiRoutes::GetAllTicketReply,
                                      ReplayTicket{.MessageTicketId = ticketMessageId}, {.ct = ct}));
}

QCoro::Task<bool> TicketMessageApi::SendReplyTicket(const reply& reply, const CancellationToken& ct) {
    const ReplayTicket body{.UserId = reply.userId, .MessageTicketId = reply.ticketId, .Text = reply.text};
    return api::loggedSuccess(ticketTag, PostAsync<NoValue>(ApiRoutes::SendTicketReply, body, {.ct = ct}));
}
