#pragma once

#include "Core/Records/DateTime.h"

#include <QCalendar>

//! The local day of a message, by the Persian calendar.
inline QString inboxDate(DateTime createdAt) {
    const QDate day = createdAt.toLocal().date();
    const auto parts = QCalendar(QCalendar::System::Jalali).partsFromDate(day);
    return QStringLiteral("%1/%2/%3")
        .arg(parts.year, 4, 10, QLatin1Char('0'))
        .arg(parts.month, 2, 10, QLatin1Char('0'))
        .arg(parts.day, 2, 10, QLatin1Char('0'));
}
