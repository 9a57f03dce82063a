#include "Network/Api/WebApiClient/NotificationApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::Notification;

QCoro::Task<ApiResult<List<NotificationScheduleItem>>>
NotificationApi::GetNotificationScheduleAsync(const CancellationToken& ct) {
    return GetAsync<List<NotificationScheduleItem>>(ApiRoutes::NotificationSchedule, {.ct = ct});
}
