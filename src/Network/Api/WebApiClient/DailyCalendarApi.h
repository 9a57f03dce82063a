#pragma once

#include "Core/Records/Model/DailyCalendar.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The calendar of daily rewards.
class DailyCalendarApi : public WebApiBase {
public:
    explicit DailyCalendarApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<Velk::Model::DailyCalendar::DailyCalendarState>
    GetDailyCalendarAsync(const host::CancellationToken& ct = {});
    Result<Velk::Model::DailyCalendar::DailyCalendarState>
    ClaimDailyCalendarAsync(const host::CancellationToken& ct = {});
};
