/*
 * Works out the phase of a lottery, picks the most relevant one of a list and puts spans of time
 * into Persian words. The tests build on until and isOver, and the caller hands in the moment, so
 * that several answers can agree on it.
 */
#include "Lobby/Lottery/LotteryTime.h"

using namespace Qt::StringLiterals;

namespace LotteryTime {

TimeSpan until(const DateTime& date, const DateTime& now) { return date.toUtc() - now; }

// An absent date is never over, and a date equal to now already is.
static bool isOver(const std::optional<DateTime>& date, const DateTime& now) {
    return date && until(*date, now) <= TimeSpan();
}

LotteryEventState GetEventState(const LotteryModel& lottery, const DateTime& now) {
    if (lottery.startDateTime && !isOver(lottery.startDateTime, now)) return LotteryEventState::NotStarted;
    return isOver(lottery.endDateTime, now) ? LotteryEventState::Ended : LotteryEventState::Active;
}

// At the very instant of the end this is still true, while GetEventState already says Ended.
bool IsEventActive(const LotteryModel& lottery, const DateTime& now) {
    return isOver(lottery.startDateTime, now) && lottery.endDateTime &&
           until(*lottery.endDateTime, now) >= TimeSpan();
}

// The result points into the given list, so it is valid only while that stays unchanged. Of equal
// dates the earlier entry wins, as the comparisons are strict.
const LotteryModel* GetBestLottery(const QList<LotteryModel>& lotteries, const DateTime& now) {
    const LotteryModel *running = nullptr, *next = nullptr, *last = nullptr;
    const auto isBefore = [](const std::optional<DateTime>& a, const std::optional<DateTime>& b) {
        return a->toUtc() < b->toUtc();
    };
    for (const LotteryModel& lottery : lotteries) {
        const auto& [start, end] = std::tie(lottery.startDateTime, lottery.endDateTime);
        if (IsEventActive(lottery, now) && (!running || isBefore(start, running->startDateTime)))
            running = &lottery;
        if (start && !isOver(start, now) && (!next || isBefore(start, next->startDateTime))) next = &lottery;
        // Takes even an end that is still to come; it matters only when nothing runs or is about
        // to begin.
        if (end && (!last || isBefore(last->endDateTime, end))) last = &lottery;
    }
    return running ? running : next ? next : last;
}

QString FormatTimeSpan(const TimeSpan& span) {
    // Smaller units are cut off, not rounded: 1 day, 2 hours and 50 minutes read as 1 day and 2
    // hours.
    if (span.days() > 0) return u"%1 روز و %2 ساعت"_s.arg(span.days()).arg(span.hours());
    if (span.hours() > 0) return u"%1 ساعت و %2 دقیقه"_s.arg(span.hours()).arg(span.minutes());
    if (span.minutes() > 0) return u"%1 دقیقه و %2 ثانیه"_s.arg(span.minutes()).arg(span.seconds());
    return u"%1 ثانیه"_s.arg(span.seconds());
}

QString FormatTimeSpanPast(const TimeSpan& span) {
    if (span.days() > 0) return u"%1 روز"_s.arg(span.days());
    if (span.hours() > 0) return u"%1 ساعت"_s.arg(span.hours());
    if (span.minutes() > 0) return u"%1 دقیقه"_s.arg(span.minutes());
    return u"چند لحظه"_s;
}

} // namespace LotteryTime
