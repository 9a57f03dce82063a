#include "Network/Api/WebApiClient/DailyCalendarApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::DailyCalendar;

QCoro::Task<ApiResult<DailyCalendarState>>
DailyCalendarApi::GetDailyCalendarAsync(const CancellationToken& ct) {
    return GetAsync<DailyCalendarState>(ApiRoutes::DailyCalendarGet(), {.ct = ct});
}

QCoro::Task<ApiResult<DailyCalendarState>>
DailyCalendarApi::ClaimDailyCalendarAsync(const CancellationToken& ct) {
    return PostAsync<DailyCalendarState>(ApiRoutes::DailyCalendarClaim(), {}, {.ct = ct});
}
