#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model::Notification {

//! A reminder that the device shows by itself.
struct NotificationScheduleItem {
    Q_GADGET
    FIELD(QString, key); //!< identifies the reminder
    FIELD(QString, title);
    FIELD(QString, body);
    FIELD(QString, channelId);
    FIELD(bool, enabled) = false;
    FIELD(QString, scheduleType);
    FIELD(QString, fireAtUtc);           //!< moment of a one-time reminder
    FIELD(QString, fireTimeOfDayUtc);    //!< time of day of a repeating one
    FIELD(List<QString>, daysOfWeekUtc); //!< names of days
    FIELD(QString, startUtc);            //!< with endUtc the window in which it applies
    FIELD(QString, endUtc);
};

} // namespace Velk::Model::Notification
