/*
 * Runs the calls for inbox messages and for the device's reminders, and writes what comes back to
 * the log. The inbox tests are coroutines that await a fetch method and log the result themselves.
 * The reminder schedule goes through make instead, which takes the call, a label and a function
 * for the result. Both classes create their client first, register their tests next and emit ready
 * last.
 */
#include "DevTools/Inbox/InboxApiTester.h"

#include "Core/App/VelkManager.h"
#include "Domain/LocalNotification/NotificationSyncService.h"
#include "Network/Api/WebApiClient/InboxApi.h"
#include "Network/Api/WebApiClient/NotificationApi.h"

using namespace Qt::StringLiterals;
using Velk::Model::Inbox::InboxItemDto;

static QString dateOf(const InboxItemDto& item) { return QString::fromStdString(item.createdAt.toText()); }

void InboxApiTester::onCreated() {
    _inboxApi = std::make_shared<InboxApi>(VelkManager::Instance());
    addTest(u"Test GET Inbox Items"_s, u"TestGetInboxItems"_s, [this] { return TestGetInboxItems(); });
    addTest(u"Test GET Inbox Item Detail"_s, u"TestGetInboxItemDetail"_s,
            [this] { return TestGetInboxItemDetail(); });
    emit ready();
}

// Hands on the client's task without awaiting it, so the caller decides when to wait. The client
// must already have been made in onCreated.
QCoro::Task<List<InboxItemDto>> InboxApiTester::FetchInboxItems() { return _inboxApi->GetInboxItems(); }

QCoro::Task<std::optional<InboxItemDto>> InboxApiTester::FetchInboxItem(qint64 id) {
    return _inboxApi->GetInboxItemDetail(id);
}

QCoro::Task<> InboxApiTester::TestGetInboxItems() {
    const auto items = co_await FetchInboxItems();
    // A null list and an empty one are kept apart: null ends with a warning, while an empty one
    // logs a count of 0 and no rows.
    if (items.isNull()) {
        VelkLog::Warning(u"Inbox items result is null."_s);
        co_return;
    }
    VelkLog::Log(u"Inbox items count: %1"_s.arg(items.size()));
    // All fields go into a single arg call, which fills the places in one pass, so a title that
    // contains "%2" is printed unchanged.
    for (int i = 0; i < items.size(); ++i)
        VelkLog::Log(u"[%1] id=%2, title=%3, category=%4, isRead=%5, createdAt=%6, description=%7"_s.arg(
            text(i), text(items[i].id), items[i].title, text(items[i].category), text(items[i].isRead),
            dateOf(items[i]), items[i].description));
}

QCoro::Task<> InboxApiTester::TestGetInboxItemDetail() {
    // The id is read when the test runs, so a change to testInboxId counts from the next run on.
    const auto item = co_await FetchInboxItem(testInboxId);
    if (!item) {
        VelkLog::Warning(u"Inbox item detail is null."_s);
        co_return;
    }
    VelkLog::Log(
        u"Inbox Detail => id=%1, title=%2, category=%3, isRead=%4, createdAt=%5, description=%6"_s.arg(
            text(item->id), item->title, text(item->category), text(item->isRead), dateOf(*item),
            item->description));
    // The loop below prints nothing for an empty list, so this line makes that case visible.
    if (item->listItem.isEmpty()) VelkLog::Log(u"No list items found."_s);
    for (int i = 0; i < item->listItem.size(); ++i)
        VelkLog::Log(u"listItem[%1] => type=%2, value=%3"_s.arg(text(i), text(item->listItem[i].type),
                                                                item->listItem[i].value));
}

void NotificationApiTester::onCreated() {
    setFeature(u"Notification"_s);
    // Without a manager there is no client, but the tests are registered all the same; the
    // schedule test then logs an error.
    if (VelkManager* root = VelkManager::Instance())
        _notificationApi = std::make_shared<NotificationApi>(root);
    addTest(u"Test GET Notification Schedule"_s, u"TestGetNotificationSchedule"_s,
            [this] { return TestGetNotificationSchedule(); });
    addTest(u"Test Sync Local Alarms"_s, u"TestSyncLocalAlarms"_s, [this] { return TestSyncLocalAlarms(); });
    emit ready();
}

QCoro::Task<> NotificationApiTester::TestGetNotificationSchedule() {
    if (!_notificationApi) {
        VelkLog::Error(u"[Notification] Tester has no VelkManager / NotificationApi."_s);
        co_return;
    }
    // Both ways out of the function return nothing, which is why the warning can stand in the
    // return statement.
    auto testing = make(_notificationApi->GetNotificationScheduleAsync(), u"GET"_s, [](const auto& result) {
        const auto& items = result.Value();
        if (items.isNull()) return VelkLog::Warning(u"[Notification] GET success but list is null."_s);
        VelkLog::Log(u"[Notification] GET ok: count=%1"_s.arg(items.size()));
        for (int i = 0; i < items.size(); ++i)
            VelkLog::Log(
                u"  [%1] key=%2, enabled=%3, type=%4, channel=%5, fireAtUtc=%6, fireTimeOfDayUtc=%7"_s.arg(
                    text(i), items[i].key, text(items[i].enabled), items[i].scheduleType, items[i].channelId,
                    items[i].fireAtUtc, items[i].fireTimeOfDayUtc));
    });
    // Awaiting the task keeps this test open until the answer has arrived and been logged.
    co_await std::move(testing);
}

QCoro::Task<> NotificationApiTester::TestSyncLocalAlarms() {
    // Works through the app's sync service and not through _notificationApi. The line below tells
    // that the sync has returned; no result of it is read here.
    co_await NotificationSyncService::Ensure(VelkManager::Instance())->SyncNotificationsAsync();
    VelkLog::Log(u"[Notification] SyncNotificationsAsync finished."_s);
}
