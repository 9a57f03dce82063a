#pragma once

#include "Core/Records/Api/Conversations.h"
#include "Core/Records/Model/Social.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Conversations and their messages. Where no ApiResult is given, the value is null, or false, on failure.
class SocialFeaturesApi : public WebApiBase {
public:
    using AddMemberRequest = Velk::Model::Social::AddMemberRequest;
    using ConversationDto = Velk::Model::Social::ConversationDto;
    using ConversationMember = Velk::Model::Social::ConversationMember;
    using CreateConversationRequest = Velk::Model::Social::CreateConversationRequest;
    using EditMessageRequest = Velk::Model::Social::EditMessageRequest;
    using MessageDto = Velk::Model::Social::MessageDto;
    using MessageListResponse = Velk::Model::Social::MessageListResponse;
    using SendMessageRequest = Velk::Model::Social::SendMessageRequest;

    explicit SocialFeaturesApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Value<List<ConversationDto>> GetConversations();
    Value<ConversationDto> CreateConversation(const CreateConversationRequest& request);
    //! The private chat with a user, made when there is none.
    Value<ConversationDto> CreateInstantConversation(std::optional<qint64> gameId,
                                                     std::optional<qint64> roomId, int userId);
    //! The messages before `beforeId`; 0 asks for the newest.
    Value<MessageListResponse> GetMessages(qint64 conversationId, qint64 beforeId, int size);
    Value<MessageDto> SendMessage(qint64 conversationId, const SendMessageRequest& request);
    Value<MessageDto> EditMessage(qint64 conversationId, qint64 messageId, const EditMessageRequest& request);
    QCoro::Task<bool> DeleteMessage(qint64 conversationId, qint64 messageId);
    QCoro::Task<bool> ReadConversation(qint64 conversationId);
    QCoro::Task<bool> ReportMessage(qint64 conversationId, qint64 messageId);
    Value<List<ConversationMember>> GetConversationMembers(qint64 conversationId);
    QCoro::Task<bool> AddMember(qint64 conversationId, std::optional<AddMemberRequest> request);
    QCoro::Task<bool> RemoveMember(qint64 conversationId, int targetUserId);

    Result<DeleteConversationResponse> DeleteConversationAsync(qint64 id);
    Result<List<ConversationMember>> GetConversationMembersAsync(qint64 id);
    Result<MessageListResponse> GetMessagesAsync(qint64 id, qint64 beforeId, int size);
    Result<MessageDto> SendMessageAsync(qint64 id, const SendMessageRequest& request);
    Result<MessageDto> EditMessageAsync(qint64 id, qint64 messageId, const EditMessageRequest& request);
    Result<NoValue> DeleteMessageAsync(qint64 id, qint64 messageId);
};
