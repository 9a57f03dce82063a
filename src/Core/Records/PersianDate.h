#pragma once

#include <QCalendar>
#include <QDate>

//! Days by the Persian calendar.
namespace persian {

inline QCalendar calendar() { return QCalendar(QCalendar::System::Jalali); }
inline QCalendar::YearMonthDay day(QDate date) { return calendar().partsFromDate(date); }
//! "1405/03/09"; empty for a time that was never set.
inline QString dayText(QDate date) {
    return date.year() > 1 ? date.toString(u"yyyy/MM/dd", calendar()) : QString();
}

} // namespace persian
