#pragma once

#include "Core/Records/DateTime.h"
#include "Core/Records/List.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"

#include <algorithm>
#include <cmath>
#include <optional>

//! Rewards of the catalogue that run for a time and come anew at even intervals. All of it goes by the
//! device's clock.
namespace rewards {

//! Of those that run now, the one that began first.
template <class Period>
std::optional<Period> runningPeriod(const List<Period>& all, std::optional<DateTime> Period::*start,
                                    std::optional<DateTime> Period::*end) {
    const DateTime now = host::deviceNow();
    std::optional<Period> found;
    for (const Period& period : all)
        if (period.*start && period.*end && *(period.*start) < now && now < *(period.*end) &&
            (!found || *(period.*start) < *((*found).*start)))
            found = period;
    return found;
}

//! The rows that belong to `id`, by priority; those without one first.
template <class Detail>
List<Detail> detailsOf(const List<Detail>& all, std::optional<int> Detail::*owner, int id) {
    List<Detail> rows;
    for (const Detail& row : all)
        if (row.*owner == id) rows.append(row);
    std::stable_sort(rows.begin(), rows.end(),
                     [](const Detail& a, const Detail& b) { return a.Priority < b.Priority; });
    return rows;
}

//! Seconds until the next of the intervals that began at `start`.
inline double secondsToNext(DateTime start, int interval) {
    const double passed = (host::deviceNow() - start).totalSeconds();
    return std::fmod(interval - std::fmod(passed, interval), interval);
}

//! "hh:mm:ss"
inline QString clockText(double seconds) {
    const auto whole = int(seconds);
    const QChar zero(u'0');
    return QStringLiteral("%1:%2:%3")
        .arg(whole / 3600, 2, 10, zero)
        .arg(whole % 3600 / 60, 2, 10, zero)
        .arg(whole % 60, 2, 10, zero);
}

} // namespace rewards
