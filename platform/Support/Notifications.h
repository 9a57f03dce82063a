#pragma once

#include "Core/Records/Model/Notification.h"
#include "platform/Server/Server.h"

namespace platform {

//! The reminders that each device schedules for itself.
class Notifications {
public:
    explicit Notifications(Server& server);

private:
    QList<Velk::Model::Notification::NotificationScheduleItem> getSchedule(const Call& call) const;
};

} // namespace platform
