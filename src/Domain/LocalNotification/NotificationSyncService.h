#pragma once

#include "Core/Records/Model/Notification.h"
#include "Host/Device/LocalNotifications.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

#include <atomic>

class NotificationApi;
class VelkManager;

//! The device's notifications that stand for one reminder of the server.
struct LocalStoredItem {
    Q_GADGET
    FIELD(QString, key);
    FIELD(QList<int>, notificationIds);
    FIELD(QString, signature); //!< of the reminder when it was scheduled
};

struct LocalNotificationState {
    Q_GADGET
    FIELD(QList<::LocalStoredItem>, items);
};

//! Keeps the device's notifications in line with the reminders that the server publishes: schedules what is
//! new or changed, takes back what is gone, and leaves the rest alone. It remembers across restarts what it
//! scheduled. One lives as long as the app; it also syncs when a signed-in user comes back to the app.
class NotificationSyncService : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using NotificationScheduleItem = Velk::Model::Notification::NotificationScheduleItem;
    static constexpr auto LocalStateStorageKey = "LOCAL_NOTIFICATION_SYNC_STATE_V2";

    using SceneComponent::SceneComponent;

    //! The living service, ready to ask the server.
    static NotificationSyncService* Ensure(VelkManager* velk);

    //! Fetches the schedule and applies it. Does nothing while another sync runs. Errors reach the caller.
    QCoro::Task<> SyncNotificationsAsync(host::CancellationToken token = {});
    void ApplySchedule(const QList<NotificationScheduleItem>& schedule);

protected:
    void onCreated() override;
    void onPause(bool paused) override;

private:
    using Ids = QList<int>;

    void Initialize(VelkManager* velk);
    QCoro::Task<> SyncCoreAsync(host::CancellationToken token);
    QCoro::Task<> syncAfterResume();
    void applyItem(const NotificationScheduleItem& item, QList<LocalStoredItem>& stored);
    static void CancelLocalNotifications(const LocalStoredItem& item);
    static void RegisterChannelIfNeeded(const QString& channelId, const QString& name = {},
                                        const QString& description = {});
    // These append the numbers of what they schedule, so that those are known also when an error follows
    static void ScheduleAccordingToType(const NotificationScheduleItem& item, Ids& ids);
    static void ScheduleOnce(const NotificationScheduleItem& item, const QString& channel, Ids& ids);
    static void ScheduleDaily(const NotificationScheduleItem& item, const QString& channel, Ids& ids);
    static void ScheduleWeekly(const NotificationScheduleItem& item, const QString& channel, Ids& ids);
    static LocalNotificationState LoadLocalState();
    static QString SaveLocalState(const LocalNotificationState& state);
    static void DebugPendingNotifications();

    std::shared_ptr<NotificationApi> _notificationApi;
    std::shared_ptr<std::atomic<qint64>> _syncInFlight = std::make_shared<std::atomic<qint64>>(0);
    host::RealTimer m_debugSoon;
};
