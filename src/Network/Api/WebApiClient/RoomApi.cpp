#include "Network/Api/WebApiClient/RoomApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

QCoro::Task<ApiResult<CurrentRoomResponse>> RoomApi::GetCurrentAsync(const host::CancellationToken& ct) {
    return GetAsync<CurrentRoomResponse>(ApiRoutes::RoomsMeCurrent, {.ct = ct});
}
