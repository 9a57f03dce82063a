#include "Network/Api/WebApiClient/SocialFeaturesApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using namespace Velk::Model::Social;

QCoro::Task<List<ConversationDto>> SocialFeaturesApi::GetConversations() {
    return Get<List<ConversationDto>>(ApiRoutes::SocialGetConversations);
}

QCoro::Task<std::optional<ConversationDto>>
SocialFeaturesApi::CreateConversation(const CreateConversationRequest& request) {
    return Post<ConversationDto>(ApiRoutes::SocialCreateConversation, request);
}

QCoro::Task<std::optional<ConversationDto>>
SocialFeaturesApi::CreateInstantConversation(std::optional<qint64> gameId, std::optional<qint64> roomId,
                                             int userId) {
    return Post<ConversationDto>(
        ApiRoutes::SocialInstantConversation,
        InstantConversationRequest{.targetUserId = userId, .gameId = gameId, .roomId = roomId});
}

QCoro::Task<std::optional<MessageListResponse>> SocialFeaturesApi::GetMessages(qint64 conversationId,
                                                                               qint64 beforeId, int size) {
    return api::valueOf<MessageListResponse>(GetMessagesAsync(conversationId, beforeId, size));
}

QCoro::Task<std::optional<MessageDto>> SocialFeaturesApi::SendMessage(qint64 conversationId,
                                                                      const SendMessageRequest& request) {
    return api::valueOf<MessageDto>(SendMessageAsync(conversationId, request));
}

QCoro::Task<std::optional<MessageDto>> SocialFeaturesApi::EditMessage(qint64 conversationId, qint64 messageId,
                                                                      const EditMessageRequest& request) {
    return api::valueOf<MessageDto>(EditMessageAsync(conversationId, messageId, request));
}

QCoro::Task<bool> SocialFeaturesApi::DeleteMessage(qint64 conversationId, qint64 messageId) {
    return Delete(ApiRoutes::SocialDeleteMessage(conversationId, messageId));
}

QCoro::Task<bool> SocialFeaturesApi::ReadConversation(qint64 conversationId) {
    return api::isSuccess(PostAsync<NoValue>(ApiRoutes::SocialReadConversation(conversationId)));
}

QCoro::Task<bool> SocialFeaturesApi::ReportMessage(qint64 conversationId, qint64 messageId) {
    return api::isSuccess(PostAsync<NoValue>(ApiRoutes::SocialReportMessage(conversationId, messageId)));
}

QCoro::Task<List<ConversationMember>> SocialFeaturesApi::GetConversationMembers(qint64 conversationId) {
    return api::valueOf<List<ConversationMember>>(GetConversationMembersAsync(conversationId));
}

QCoro::Task<bool> SocialFeaturesApi::AddMember(qint64 conversationId,
                                               std::optional<AddMemberRequest> request) {
    if (!request) co_return false;
    const AddConversationMemberRequest body{.targetUserId = request->UserId, .role = request->Role};
    co_return (co_await PostAsync<NoValue>(ApiRoutes::SocialMembers(conversationId), body)).IsSuccess();
}

QCoro::Task<bool> SocialFeaturesApi::RemoveMember(qint64 conversationId, int targetUserId) {
    return Delete(ApiRoutes::SocialRemoveMember(conversationId, targetUserId));
}

QCoro::Task<ApiResult<DeleteConversationResponse>> SocialFeaturesApi::DeleteConversationAsync(qint64 id) {
    return DeleteAsync<DeleteConversationResponse>(ApiRoutes::SocialDeleteConversation(id));
}

QCoro::Task<ApiResult<List<ConversationMember>>> SocialFeaturesApi::GetConversationMembersAsync(qint64 id) {
    return GetAsync<List<ConversationMember>>(ApiRoutes::SocialMembers(id));
}

QCoro::Task<ApiResult<MessageListResponse>> SocialFeaturesApi::GetMessagesAsync(qint64 id, qint64 beforeId,
                                                                                int size) {
    return GetAsync<MessageListResponse>(ApiRoutes::SocialMessages(id, beforeId, size));
}

QCoro::Task<ApiResult<MessageDto>> SocialFeaturesApi::SendMessageAsync(qint64 id,
                                                                       const SendMessageRequest& request) {
    return PostAsync<MessageDto>(ApiRoutes::SocialSendMessage(id), request);
}

QCoro::Task<ApiResult<MessageDto>> SocialFeaturesApi::EditMessageAsync(qint64 id, qint64 messageId,
                                                                       const EditMessageRequest& request) {
    return PutAsync<MessageDto>(ApiRoutes::SocialEditMessage(id, messageId), request);
}

QCoro::Task<ApiResult<NoValue>> SocialFeaturesApi::DeleteMessageAsync(qint64 id, qint64 messageId) {
    return DeleteAsync<NoValue>(ApiRoutes::SocialDeleteMessage(id, messageId));
}
