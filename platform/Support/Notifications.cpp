#include "platform/Support/Notifications.h"

using namespace Qt::StringLiterals;

namespace platform {

using Velk::Model::Notification::NotificationScheduleItem;

Notifications::Notifications(Server& server) {
    server.routes.get(u"/api/v2/notifications/schedule"_s, this, &Notifications::getSchedule);
}

QList<NotificationScheduleItem> Notifications::getSchedule(const Call&) const {
    return {
        {.key = u"daily-calendar"_s,
         .title = u"جایزه‌ی امروز را گرفتی؟"_s,
         .body = u"پیش از پایان روز به تقویم سر بزن."_s,
         .channelId = u"reminders"_s,
         .enabled = true,
         .scheduleType = u"daily"_s,
         .fireTimeOfDayUtc = u"15:30:00"_s},
        {.key = u"weekly-cup"_s,
         .title = u"لاتاری تازه شروع شد"_s,
         .body = u"با هر برد در «بازی برای بلیت» یک بلیت بگیر."_s,
         .channelId = u"reminders"_s,
         .enabled = true,
         .scheduleType = u"weekly"_s,
         .fireTimeOfDayUtc = u"08:30:00"_s,
         .daysOfWeekUtc = {u"saturday"_s}},
    };
}

} // namespace platform
