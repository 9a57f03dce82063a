#pragma once

#include "Network/Api/WebApiClient/SocialFeaturesApi.h"

#include <memory>

//! Tries single operations of the conversations API against a live server. A call that succeeds is reported
//! in a line or more; one that fails isn't.
class SocialApiTester {
public:
    SocialApiTester(ApiContext app, std::function<void(const QString&)> report)
        : m_app(std::move(app)), m_report(std::move(report)) {}

    qint64 conversationID = 0; //!< what the message and member actions work on
    qint64 messageID = 0;      //!< what the edit and delete actions work on
    int memberID = 1;          //!< whom a new conversation is with

    //! Made when it is first asked for.
    SocialFeaturesApi& SocialApi();

    QCoro::Task<> TestGetConversations();
    QCoro::Task<> TestCreateConversation();
    QCoro::Task<> TestGetMessages();
    QCoro::Task<> TestSendMessage();
    QCoro::Task<> TestEditMessage();
    QCoro::Task<> TestDeleteMessage();
    QCoro::Task<> TestReadConversation();
    QCoro::Task<> TestGetConversationMembers();

private:
    void LogDebug(const QString& message) const { m_report(message); }

    ApiContext m_app;
    std::function<void(const QString&)> m_report;
    std::unique_ptr<SocialFeaturesApi> m_api;
};
