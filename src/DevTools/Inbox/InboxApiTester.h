/*
 * Declares two separate testers, one for inbox messages and one for reminders, each with its own
 * client and its own list of tests. Results go to the log, so the only input is the id of the
 * message to look up.
 */
#pragma once

#include "Core/Records/Model/Inbox.h"
#include "UI/Developer/ApiHarness.h"

class InboxApi;
class NotificationApi;

//! Tries the calls for messages against the server.
class InboxApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(qint64 testInboxId MEMBER testInboxId)

public:
    using ApiHarness::ApiHarness;

    qint64 testInboxId = -2147483644;

    // The fetch methods return the data itself and log nothing, so code other than the tests can
    // use them too.
    QCoro::Task<List<Velk::Model::Inbox::InboxItemDto>> FetchInboxItems();
    QCoro::Task<std::optional<Velk::Model::Inbox::InboxItemDto>> FetchInboxItem(qint64 id);

protected:
    void onCreated() override;

private:
    QCoro::Task<> TestGetInboxItems();
    QCoro::Task<> TestGetInboxItemDetail();

    std::shared_ptr<InboxApi> _inboxApi;
};

//! Tries the call for the device's reminders, and their sync.
class NotificationApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT

public:
    using ApiHarness::ApiHarness;

protected:
    void onCreated() override;

private:
    QCoro::Task<> TestGetNotificationSchedule();
    QCoro::Task<> TestSyncLocalAlarms();

    // Stays null if there was no VelkManager at creation; the schedule test checks for that before
    // its call.
    std::shared_ptr<NotificationApi> _notificationApi;
};
