/*
 * Turns the server's list of reminders into notifications on the device and keeps a record of
 * which ids stand for which reminder. A sync takes the flag `_syncInFlight`, fetches the list and
 * hands it to ApplySchedule, which compares it with the stored record by key and signature. A
 * reminder that is new or changed goes through applyItem to the handler of its type, and the ids
 * that come back are saved in the preferences. Later syncs cancel by that record. Ensure has to
 * run before the first sync, since it makes the API client.
 */
#include "Domain/LocalNotification/NotificationSyncService.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Domain/LocalNotification/NotificationSchedule.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Preferences/Preferences.h"
#include "Host/Scene/AppWide.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/NotificationApi.h"

using namespace Qt::StringLiterals;
using namespace notifications;

static host::Ref<NotificationSyncService> theNotificationSyncService;

static const QString syncTag = u"[NotificationSync] "_s;

//! Names that come from the server may hold anything, also what looks like a place for the next value.
template <class... Text>
static QString line(const char16_t* text, const Text&... values) {
    // The form of arg() with several values fills all places in one pass, so a key that reads "%2"
    // is shown as it is. Chained calls would put the next value into it.
    return syncTag + QString::fromUtf16(text).arg(values...);
}

static QString textOf(DateTime time) { return time.toQDateTime().toString(u"yyyy-MM-dd HH:mm:ss"_s); }

static QString joined(const QList<int>& ids, const QString& separator) {
    QStringList texts;
    for (const int id : ids)
        texts.append(QString::number(id));
    return texts.join(separator);
}

// Life

NotificationSyncService* NotificationSyncService::Ensure(VelkManager* velk) {
    auto* service = appWide(theNotificationSyncService, "NotificationSyncService");
    // Runs on every call, also when the service already lives, and puts a new NotificationApi in
    // place of the former one. Before the first call there is none, and a sync then ends with an
    // error in the log.
    service->Initialize(velk);
    return service;
}

void NotificationSyncService::Initialize(VelkManager* velk) {
    _notificationApi = std::make_shared<NotificationApi>(velk);
    VelkLog::Log(syncTag + u"NotificationApi initialized."_s);
}

void NotificationSyncService::onCreated() {
    // A copy that does not get the claim stops here, before it asks for the permission or
    // registers the channel.
    if (!claimSingleton(theNotificationSyncService, this)) return;
    keepAppWide(object());
    VelkLog::Log(syncTag + u"Initializing notification center..."_s);
    host::Permissions& permissions = *appDevice().permissions;
    if (permissions.isGranted(host::Permission::Notifications)) {
        VelkLog::Log(syncTag + u"POST_NOTIFICATIONS permission already granted."_s);
    } else {
        VelkLog::Log(syncTag + u"POST_NOTIFICATIONS permission not granted. Requesting..."_s);
        permissions.request(host::Permission::Notifications);
    }
    // ScheduleAccordingToType falls back to this same id for reminders that name no channel, so
    // the two have to change together. The channel is registered whatever the state of the
    // permission.
    RegisterChannelIfNeeded(u"reminders"_s, u"یادآوری\u200Cهای بازی"_s,
                            u"اعلان\u200Cهای مربوط به جوایز و رویدادها"_s);
}

void NotificationSyncService::onPause(bool paused) {
    if (paused) return;
    VelkLog::Log(syncTag + u"App resumed from background. Checking token for sync..."_s);
    const VelkManager* root = VelkManager::Instance();
    // Each link is checked because the app can come back before anyone has signed in. The sync is
    // detached: onPause returns without waiting for it.
    if (root && root->userData && root->userData->token && !root->userData->token->AccessToken.isEmpty())
        host::detach(syncAfterResume(), u"reminders"_s);
    else
        VelkLog::Log(syncTag + u"Resume sync skipped: User token is empty/not logged in."_s);
}

// Nobody waits for this task, so errors of the sync have to end here. A cancelled sync is a normal
// end and leaves no line in the log.
QCoro::Task<> NotificationSyncService::syncAfterResume() {
    try {
        co_await SyncNotificationsAsync();
    } catch (const host::Cancelled&) {
    } catch (const std::exception& error) {
        VelkLog::Warning(syncTag + u"Resume sync exception: "_s + QString::fromUtf8(error.what()));
    }
}

void NotificationSyncService::RegisterChannelIfNeeded(const QString& channelId, const QString& name,
                                                      const QString& description) {
    if (channelId.isEmpty()) return;
    // Without a name the id serves as one: a channel "events" is then also shown as "events".
    const QString used = name.isEmpty() ? channelId : name;
    appDevice().notifications->registerChannel(
        {.id = channelId,
         .name = used,
         .description = description.isEmpty() ? u"توضیحات کانال"_s : description,
         .importance = host::NotificationChannel::Importance::High,
         .showsBadge = true,
         .hasLights = true,
         .vibrates = true,
         .bypassesDoNotDisturb = false,
         .onLockScreen = host::NotificationChannel::LockScreen::Public});
    VelkLog::Log(line(u"Channel registered or updated: '%1' (Name: %2)", channelId, used));
}

// Sync

QCoro::Task<> NotificationSyncService::SyncNotificationsAsync(host::CancellationToken token) {
    VelkLog::Log(syncTag + u"SyncNotificationsAsync called."_s);
    // Checked before the flag is taken, so that this early end has nothing to give back.
    if (!_notificationApi) {
        VelkLog::Error(syncTag + u"❌ NotificationApi is not initialized!"_s);
        co_return;
    }
    qint64 idle = 0;
    // Tests and takes the flag in one step, so of two syncs that start together just one gets past
    // this line. On failure the call writes the value it found into `idle`, which is why that is a
    // local variable.
    if (!_syncInFlight->compare_exchange_strong(idle, 1)) {
        VelkLog::Log(syncTag + u"⚠️ Sync already in flight; skipping concurrent request."_s);
        co_return;
    }
    // Clears the flag on every way out, also when the sync throws; otherwise each later sync would
    // be skipped. The guard holds its own share of the flag, so it does not need the service to be
    // there at that point.
    const auto done = qScopeGuard([flag = _syncInFlight] { flag->store(0); });
    co_await SyncCoreAsync(token);
}

QCoro::Task<> NotificationSyncService::SyncCoreAsync(host::CancellationToken token) {
    VelkLog::Log(syncTag + u"Fetching notification schedule from server..."_s);
    auto fetching = _notificationApi->GetNotificationScheduleAsync(token);
    const auto result = co_await whileAlive(this, std::move(fetching));
    // A failed fetch must not reach ApplySchedule. An empty list there means that the server has
    // no reminders, and everything stored would be cancelled; this way the device keeps what it
    // has until a later sync.
    if (!result.IsSuccess()) {
        VelkLog::Error(line(u"❌ Failed to fetch schedule from server. Error: %1", result.ToString()));
        co_return;
    }
    const QList<NotificationScheduleItem> schedule = result.Value();
    if (const VelkManager* root = VelkManager::Instance(); root && root->userData)
        root->userData->notificationSchedule = schedule;
    VelkLog::Log(line(u"📥 Successfully received %1 items from server.", QString::number(schedule.size())));
    for (int i = 0; i < schedule.size(); ++i) {
        const NotificationScheduleItem& item = schedule[i];
        const QString place = u"%1/%2"_s.arg(i + 1).arg(schedule.size());
        // Tells a list that is absent, shown as null, from one that is there but empty.
        const QString days =
            item.daysOfWeekUtc.isNull() ? u"null"_s : QStringList(item.daysOfWeekUtc).join(u',');
        VelkLog::Log(line(u"[Item %1] Key='%2', Type='%3', Enabled=%4, Title='%5', FireAtUtc='%6', "
                          u"FireTimeOfDayUtc='%7', Days='%8', ",
                          place, item.key, item.scheduleType, item.enabled ? u"True"_s : u"False"_s,
                          item.title, item.fireAtUtc, item.fireTimeOfDayUtc, days) +
                     u"StartUtc='"_s + item.startUtc + u"', EndUtc='"_s + item.endUtc + u'\'');
    }
    ApplySchedule(schedule);
}

// Gives end() when the key is not there. The iterator holds only until the list changes, so
// callers must not use it after an erase or append.
static auto findKey(QList<LocalStoredItem>& items, const QString& key) {
    return std::find_if(items.begin(), items.end(), [&](const auto& item) { return item.key == key; });
}

// The order matters: first the server's list is reduced to one reminder for each key, then stored
// entries whose key is gone are cancelled, then each reminder is applied. The record is written
// once, after all of that.
void NotificationSyncService::ApplySchedule(const QList<NotificationScheduleItem>& schedule) {
    VelkLog::Log(syncTag + u"Applying schedule to local storage and Android system..."_s);
    LocalNotificationState state = LoadLocalState();
    VelkLog::Log(line(u"Stored items: %1", QString::number(state.items.size())));
    state.items.removeIf([](const LocalStoredItem& item) { return item.key.isEmpty(); });

    // Of several with one key the last counts, in the place of the first
    QList<NotificationScheduleItem> wanted;
    for (const NotificationScheduleItem& item : schedule) {
        if (item.key.isEmpty()) continue;
        // Without this, two rows with one key and different signatures would replace each other in
        // applyItem on every sync. With rows A1, B, A2 the result is A2, B.
        const auto same = std::find_if(wanted.begin(), wanted.end(),
                                       [&](const auto& earlier) { return earlier.key == item.key; });
        if (same == wanted.end())
            wanted.append(item);
        else
            *same = item;
    }
    // The predicate also does the cancelling, since the ids are lost once the entry is removed.
    // Disabled reminders are still in `wanted`, so they stay here and applyItem deals with them.
    state.items.removeIf([&](const LocalStoredItem& stored) {
        if (std::any_of(wanted.begin(), wanted.end(),
                        [&](const auto& item) { return item.key == stored.key; }))
            return false;
        VelkLog::Log(line(u"Key '%1' no longer on server. Cancelling...", stored.key));
        CancelLocalNotifications(stored);
        return true;
    });
    for (const NotificationScheduleItem& item : std::as_const(wanted))
        applyItem(item, state.items);

    VelkLog::Log(syncTag + SaveLocalState(state));
    VelkLog::Log(line(u"🏁 Sync complete. Active registered keys: %1", QString::number(state.items.size())));
    m_debugSoon = host::RealTime::after(std::chrono::seconds(2), &DebugPendingNotifications);
}

// Brings one reminder and its stored entry in line. An entry is left only when the device holds at
// least one notification for it, so a reminder that failed or gave no ids counts as new at the
// next sync and is tried again.
void NotificationSyncService::applyItem(const NotificationScheduleItem& item,
                                        QList<LocalStoredItem>& stored) {
    const auto known = findKey(stored, item.key);
    if (!item.enabled) {
        VelkLog::Log(line(u"Key '%1' is disabled on server.", item.key));
        // Disabled and never scheduled: there is nothing to take back.
        if (known == stored.end()) return;
        VelkLog::Log(line(u"Cancelling previously registered disabled item '%1'", item.key));
        CancelLocalNotifications(*known);
        stored.erase(known);
        return;
    }
    // The signature decides whether anything is done. If it equals the stored one, the device's
    // notifications are not touched.
    const QString signature = GenerateSignature(item);
    if (known == stored.end()) {
        VelkLog::Log(line(u"➕ Key '%1' is new. Scheduling...", item.key));
    } else if (known->signature == signature) {
        VelkLog::Log(line(u"⏩ Key '%1' signature unchanged. Keeping existing schedule (IDs: %2).", item.key,
                          joined(known->notificationIds, u","_s)));
        return;
    } else {
        VelkLog::Log(line(u"🔄 Key '%1' signature changed. Re-scheduling...", item.key));
        // Cancel comes before erase, because the ids to cancel are in the entry that goes away.
        // The new entry is then built from nothing, with none of the old ids.
        CancelLocalNotifications(*known);
        stored.erase(known);
    }

    // Stands outside the try block so that the handler can reach the ids gathered before an error.
    // If a weekly reminder got id 7 for its first day and the second day throws, `entry` holds 7,
    // and that one is cancelled again.
    LocalStoredItem entry{.key = item.key, .signature = signature};
    try {
        ScheduleAccordingToType(item, entry.notificationIds);
    } catch (const std::exception& error) {
        VelkLog::Error(
            line(u"❌ Key '%1' could not be scheduled: %2", item.key, QString::fromUtf8(error.what())));
        CancelLocalNotifications(entry);
        return;
    }
    // The handlers log and return without ids when a reminder cannot be scheduled, for example a
    // "once" whose time has passed. Such a reminder comes through here again at every sync.
    if (entry.notificationIds.isEmpty()) {
        VelkLog::Warning(
            line(u"⚠️ No notification IDs returned for key '%1'. It was not scheduled.", item.key));
        return;
    }
    VelkLog::Log(line(u"✅ Successfully saved '%1' with notification IDs: [%2]", item.key,
                      joined(entry.notificationIds, u", "_s)));
    stored.append(entry);
}

// Leaves the entry itself where it is; the caller has to drop it, or it would go on naming ids
// that no longer exist.
void NotificationSyncService::CancelLocalNotifications(const LocalStoredItem& item) {
    for (const int id : item.notificationIds) {
        appDevice().notifications->cancel(id);
        VelkLog::Log(
            line(u"Cancelled Android Notification ID: %1 for key '%2'", QString::number(id), item.key));
    }
}

// Scheduling

//! Hands one over to the device. Gives the time as the log shows it, or nothing when the device refused.
static QString hand(const NotificationSyncService::NotificationScheduleItem& item, const QString& channel,
                    DateTime utc, int repeatDays, QList<int>& ids) {
    // The device is given local time, while everything before this point counts in UTC. At an
    // offset of +03:30, 12:00 UTC is handed over as 15:30.
    const QDateTime local = utc.toQDateTime().toLocalTime();
    const int id = appDevice().notifications->schedule({.channelId = channel,
                                                        .title = item.title,
                                                        .text = item.body,
                                                        .smallIcon = u"icon_0"_s,
                                                        .largeIcon = u"icon_1"_s,
                                                        .fireTime = local,
                                                        .repeatDays = repeatDays});
    // An id of 0 stands for a refusal and must not get into `ids`, where it would pass for a
    // scheduled notification.
    if (!id) return {};
    ids.append(id);
    return u"[ID:%1] LocalTime: %2 (UTC: %3)"_s.arg(id).arg(local.toString(u"yyyy-MM-dd HH:mm:ss"_s),
                                                            textOf(utc));
}

void NotificationSyncService::ScheduleAccordingToType(const NotificationScheduleItem& item, Ids& ids) {
    const QString channel = item.channelId.isEmpty() ? u"reminders"_s : item.channelId;
    // Comes before the handlers, since Android shows a notification only in a channel that exists.
    RegisterChannelIfNeeded(channel);
    // The case of the type does not matter: "Daily" and "DAILY" both go to ScheduleDaily. An
    // unknown type leaves `ids` empty, and applyItem then stores no entry.
    const QString type = item.scheduleType.toLower();
    VelkLog::Log(
        line(u"Routing key '%1' to schedule handler: '%2' (Channel: '%3')", item.key, type, channel));
    if (type == u"once")
        ScheduleOnce(item, channel, ids);
    else if (type == u"daily")
        ScheduleDaily(item, channel, ids);
    else if (type == u"weekly")
        ScheduleWeekly(item, channel, ids);
    else
        VelkLog::Error(line(u"❌ Unknown scheduleType '%1' for key '%2'", item.scheduleType, item.key));
}

void NotificationSyncService::ScheduleOnce(const NotificationScheduleItem& item, const QString& channel,
                                           Ids& ids) {
    if (item.fireAtUtc.isEmpty())
        return VelkLog::Warning(line(u"❌ ONCE item '%1' has empty fireAtUtc!", item.key));
    const auto fire = TryParseUtc(item.fireAtUtc);
    if (!fire)
        return VelkLog::Error(
            line(u"❌ Failed to parse fireAtUtc='%1' for key '%2'", item.fireAtUtc, item.key));
    const DateTime now = host::deviceNow();
    // A time equal to now also counts as past.
    if (*fire <= now)
        return VelkLog::Warning(
            line(u"⚠️ Skipping ONCE '%1': fireUtc (%2 UTC) is in the past! (Now UTC: %3)", item.key,
                 textOf(*fire), textOf(now)));
    if (!IsInsideActiveWindow(item, *fire))
        return VelkLog::Warning(
            line(u"⚠️ Skipping ONCE '%1': fireUtc (%2) falls outside startUtc/endUtc active window.",
                 item.key, textOf(*fire)));
    // The call to hand() inside this log line is what schedules the notification; without the line
    // nothing would be scheduled. The 0 means no repeat.
    VelkLog::Log(line(u"🔔 Scheduled ONCE '%1' %2", item.key, hand(item, channel, *fire, 0, ids)));
}

void NotificationSyncService::ScheduleDaily(const NotificationScheduleItem& item, const QString& channel,
                                            Ids& ids) {
    const auto timeOfDay = TryParseTimeSpanFlexible(item.fireTimeOfDayUtc);
    if (!timeOfDay)
        return VelkLog::Error(
            line(u"❌ Invalid fireTimeOfDayUtc='%1' for DAILY key '%2'. Expected format like "
                 u"'14:30:00' or '14:30'",
                 item.fireTimeOfDayUtc, item.key));
    // Gives the first fire as a full date and time. From there the device repeats it by itself, so
    // the daily reminder takes a single id.
    const auto next = CalculateNextDailyOccurrenceUtc(*timeOfDay, item, host::deviceNow());
    if (!next)
        return VelkLog::Warning(
            line(u"⚠️ No valid future daily occurrence found for DAILY '%1' (Likely exceeded endUtc).",
                 item.key));
    // As in ScheduleOnce, hand() does the scheduling while the log text is built.
    VelkLog::Log(line(u"🔔 Scheduled DAILY '%1' next fire %2, Repeat: 1 day", item.key,
                      hand(item, channel, *next, 1, ids)));
}

void NotificationSyncService::ScheduleWeekly(const NotificationScheduleItem& item, const QString& channel,
                                             Ids& ids) {
    const auto timeOfDay = TryParseTimeSpanFlexible(item.fireTimeOfDayUtc);
    if (!timeOfDay)
        return VelkLog::Error(
            line(u"❌ Invalid fireTimeOfDayUtc='%1' for WEEKLY key '%2'", item.fireTimeOfDayUtc, item.key));
    if (item.daysOfWeekUtc.isEmpty())
        return VelkLog::Warning(line(u"❌ WEEKLY item '%1' has empty daysOfWeekUtc array!", item.key));
    // Each day gets a notification of its own that repeats every 7 days, so Monday and Friday give
    // two ids under one key. A day that cannot be read or has no next time is passed over, and the
    // others are still scheduled.
    for (const QString& name : item.daysOfWeekUtc) {
        const auto day = TryParseDayOfWeek(name);
        if (!day) {
            VelkLog::Error(line(u"❌ Unknown dayOfWeek string '%1' in key '%2'", name, item.key));
            continue;
        }
        const auto next = CalculateNextWeeklyOccurrenceUtc(*day, *timeOfDay, item, host::deviceNow());
        if (!next) {
            VelkLog::Warning(
                line(u"⚠️ No valid future occurrence for day '%1' in WEEKLY '%2'", name, item.key));
            continue;
        }
        // Here too hand() schedules while the log text is built.
        VelkLog::Log(line(u"🔔 Scheduled WEEKLY '%1' on %2 next fire %3, Repeat: 7 days", item.key, name,
                          hand(item, channel, *next, 7, ids)));
    }
}

// What was scheduled

LocalNotificationState NotificationSyncService::LoadLocalState() {
    const QString text = host::Preferences::instance().getText(QLatin1String(LocalStateStorageKey));
    // No text yet, as on the first start, and text that cannot be read both count as an empty
    // record, so the sync goes on and treats every reminder as new.
    if (text.isEmpty()) return {};
    try {
        return Serializer::Deserialize<LocalNotificationState>(text);
    } catch (const std::exception& error) {
        VelkLog::Error(syncTag + u"Error parsing LocalState JSON: "_s + QString::fromUtf8(error.what()));
        return {};
    }
}

// Gives back the text it wrote, so that ApplySchedule can log exactly what was stored.
QString NotificationSyncService::SaveLocalState(const LocalNotificationState& state) {
    const QString text = Serializer::Serialize(state);
    auto& preferences = host::Preferences::instance();
    preferences.setText(QLatin1String(LocalStateStorageKey), text);
    preferences.save();
    return text;
}

void NotificationSyncService::DebugPendingNotifications() {
    LoadLocalState();
    VelkLog::Log(u"=== [NotificationSync] DEBUGGING PENDING NOTIFICATIONS ==="_s);
    VelkLog::Log(QString(58, u'='));
}
