#pragma once

#include "Core/Records/Lottery.h"

enum class LotteryEventState : int { NotStarted = 0, Active = 1, Ended = 2 };

//! When lotteries run. They go by the device's clock, and a date without a zone by its wall clock. Whoever
//! asks several things about one moment reads the clock once.
namespace LotteryTime {

//! Negative once the date has passed.
TimeSpan until(const DateTime& date, const DateTime& now);

//! An absent date doesn't limit the event.
LotteryEventState GetEventState(const LotteryModel& lottery, const DateTime& now);
//! Whether it runs between two dates that are both known; the end still counts.
bool IsEventActive(const LotteryModel& lottery, const DateTime& now);
//! What runs and began first, else what begins next, else what ended last. Null when no event has a date.
const LotteryModel* GetBestLottery(const QList<LotteryModel>& lotteries, const DateTime& now);

//! "2 days and 4 hours", and so on down to seconds.
QString FormatTimeSpan(const TimeSpan& span);
//! The largest unit alone.
QString FormatTimeSpanPast(const TimeSpan& span);

} // namespace LotteryTime
