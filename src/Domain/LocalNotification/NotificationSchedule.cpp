#include "Domain/LocalNotification/NotificationSchedule.h"

#include <QRegularExpression>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr const char* dayNames[] = {"monday", "tuesday",  "wednesday", "thursday",
                                    "friday", "saturday", "sunday"};

DateTime at(DateTime day, TimeSpan timeOfDay) {
    if (timeOfDay < TimeSpan()) throw std::out_of_range("a time of day is never negative");
    return day.dayStart() + TimeSpan(timeOfDay.ticks() % TimeSpan::TicksPerDay / TimeSpan::TicksPerSecond *
                                     TimeSpan::TicksPerSecond);
}

std::optional<DateTime> beforeEnd(const notifications::NotificationScheduleItem& item, DateTime moment) {
    const auto end = notifications::TryParseUtc(item.endUtc);
    return end && moment >= *end ? std::nullopt : std::optional(moment);
}

} // namespace

std::optional<DateTime> notifications::TryParseUtc(const QString& text) {
    const QString trimmed = text.trimmed();
    if (trimmed.isEmpty()) return std::nullopt;
    if (const auto moment = DateTime::fromText(trimmed.toStdString()))
        return moment->kind() == DateTime::Kind::Local ? moment->toUtc()
                                                       : moment->withKind(DateTime::Kind::Utc);
    // What people write by hand
    for (const char* format : {"yyyy/M/d H:m:s", "yyyy/M/d H:m", "yyyy/M/d", "M/d/yyyy H:m:s", "M/d/yyyy H:m",
                               "M/d/yyyy", "yyyy-M-d H:m:s", "yyyy-M-d H:m"})
        if (const auto moment = QDateTime::fromString(trimmed, QLatin1String(format)); moment.isValid())
            return DateTime(moment.date().year(), moment.date().month(), moment.date().day(),
                            moment.time().hour(), moment.time().minute(), moment.time().second(),
                            DateTime::Kind::Utc);
    return std::nullopt;
}

std::optional<TimeSpan> notifications::TryParseTimeSpanFlexible(const QString& text) {
    static const QRegularExpression form(QStringLiteral(
        R"(^\s*(-)?(?:(\d{1,7})|(?:(\d{1,7})[.])?(\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:[.]\d{1,7})?)?)\s*$)"));
    const auto match = form.match(text);
    if (!match.hasMatch()) return std::nullopt;
    const auto number = [&](int group) { return match.captured(group).toLongLong(); };
    if (number(4) > 23 || number(5) > 59 || number(6) > 59) return std::nullopt;
    const TimeSpan span((number(2) + number(3)) * TimeSpan::TicksPerDay + number(4) * TimeSpan::TicksPerHour +
                        number(5) * TimeSpan::TicksPerMinute + number(6) * TimeSpan::TicksPerSecond);
    return match.captured(1).isEmpty() ? span : -span;
}

std::optional<int> notifications::TryParseDayOfWeek(const QString& text) {
    const QString name = text.trimmed().toLower();
    const auto found =
        std::find_if(std::begin(dayNames), std::end(dayNames), [&](const char* day) { return name == day; });
    return found == std::end(dayNames) ? std::nullopt : std::optional(int(found - dayNames) + 1);
}

QString notifications::GenerateSignature(const NotificationScheduleItem& item) {
    QStringList days(item.daysOfWeekUtc.begin(), item.daysOfWeekUtc.end());
    std::sort(days.begin(), days.end());
    return QStringList{item.key,
                       item.title,
                       item.body,
                       item.channelId,
                       item.enabled ? QStringLiteral("True") : QStringLiteral("False"),
                       item.scheduleType,
                       item.fireAtUtc,
                       item.fireTimeOfDayUtc,
                       days.join(u','),
                       item.startUtc,
                       item.endUtc}
        .join(u'|');
}

bool notifications::IsInsideActiveWindow(const NotificationScheduleItem& item, DateTime moment) {
    const auto start = TryParseUtc(item.startUtc);
    return !(start && moment < *start) && beforeEnd(item, moment);
}

std::optional<DateTime> notifications::CalculateNextDailyOccurrenceUtc(TimeSpan timeOfDay,
                                                                       const NotificationScheduleItem& item,
                                                                       DateTime now) {
    DateTime next = at(now, timeOfDay);
    if (next <= now) next = next.addDays(1);
    if (const auto start = TryParseUtc(item.startUtc); start && next < *start) {
        next = at(*start, timeOfDay);
        if (next < *start) next = next.addDays(1);
    }
    return beforeEnd(item, next);
}

std::optional<DateTime> notifications::CalculateNextWeeklyOccurrenceUtc(int dayOfWeek, TimeSpan timeOfDay,
                                                                        const NotificationScheduleItem& item,
                                                                        DateTime now) {
    DateTime next = at(now, timeOfDay).addDays((dayOfWeek - now.date().dayOfWeek() + 7) % 7);
    if (next <= now) next = next.addDays(7);
    if (const auto start = TryParseUtc(item.startUtc); start && next < *start) {
        const qint64 week = 7 * TimeSpan::TicksPerDay;
        next = next + TimeSpan(((*start - next).ticks() + week - 1) / week * week);
    }
    return beforeEnd(item, next);
}
