#include "DevTools/ApiHarness/SocialApiTester.h"

using namespace Velk::Model::Social;

SocialFeaturesApi& SocialApiTester::SocialApi() {
    if (!m_api) m_api = std::make_unique<SocialFeaturesApi>(m_app);
    return *m_api;
}

QCoro::Task<> SocialApiTester::TestGetConversations() {
    const auto conversations = co_await SocialApi().GetConversations();
    if (conversations.isNull()) co_return;
    LogDebug(QStringLiteral("Received %1 conversations.").arg(conversations.size()));
    for (const ConversationDto& conversation : conversations)
        LogDebug(QStringLiteral("Conv: %1 - %2").arg(QString::number(conversation.Id), conversation.Name));
}

QCoro::Task<> SocialApiTester::TestCreateConversation() {
    CreateConversationRequest request;
    request.typeId = ConversationTypes::PrivateChat;
    request.memberIds = {memberID};
    if (const auto conversation = co_await SocialApi().CreateConversation(request))
        LogDebug(QStringLiteral("Created conversation %1").arg(conversation->Id));
}

QCoro::Task<> SocialApiTester::TestGetMessages() {
    if (const auto page = co_await SocialApi().GetMessages(conversationID, 0, 20))
        LogDebug(QStringLiteral("Got %1 messages").arg(page->Messages.size()));
}

QCoro::Task<> SocialApiTester::TestSendMessage() {
    SendMessageRequest request;
    request.body = QStringLiteral("Hello from refactored API!");
    request.typeId = MessageTypes::Text;
    if (const auto message = co_await SocialApi().SendMessage(conversationID, request))
        LogDebug(QStringLiteral("Sent message %1").arg(message->Id));
}

QCoro::Task<> SocialApiTester::TestEditMessage() {
    EditMessageRequest request;
    request.newBody = QStringLiteral("Edited text");
    if (const auto message = co_await SocialApi().EditMessage(conversationID, messageID, request))
        LogDebug(QStringLiteral("Edited message %1").arg(message->Id));
}

QCoro::Task<> SocialApiTester::TestDeleteMessage() {
    co_await SocialApi().DeleteMessage(conversationID, messageID);
}

QCoro::Task<> SocialApiTester::TestReadConversation() {
    co_await SocialApi().ReadConversation(conversationID);
}

QCoro::Task<> SocialApiTester::TestGetConversationMembers() {
    const auto members = co_await SocialApi().GetConversationMembers(conversationID);
    for (const ConversationMember& member : members)
        LogDebug(QStringLiteral("Member %1: %2").arg(member.id, member.username));
}
