#pragma once

#include "Core/Records/Model/Notification.h"

//! When the server's reminders are due. Everything is in UTC; bounds that cannot be read count as absent.
namespace notifications {

using Velk::Model::Notification::NotificationScheduleItem;

//! A moment without an offset is in UTC.
std::optional<DateTime> TryParseUtc(const QString& text);
//! "14:30", "14:30:00", also with days before it; a bare number is a number of days.
std::optional<TimeSpan> TryParseTimeSpanFlexible(const QString& text);
//! An English name, as Qt numbers the days: Monday 1 to Sunday 7.
std::optional<int> TryParseDayOfWeek(const QString& text);

//! Changes with anything that the reminder says of itself.
QString GenerateSignature(const NotificationScheduleItem& item);

bool IsInsideActiveWindow(const NotificationScheduleItem& item, DateTime moment);
//! The first time after `now`; none when the reminder ends before. Days in `timeOfDay` are left out. Throws
//! std::out_of_range for a negative one.
std::optional<DateTime> CalculateNextDailyOccurrenceUtc(TimeSpan timeOfDay,
                                                        const NotificationScheduleItem& item, DateTime now);
std::optional<DateTime> CalculateNextWeeklyOccurrenceUtc(int dayOfWeek, TimeSpan timeOfDay,
                                                         const NotificationScheduleItem& item, DateTime now);

} // namespace notifications
