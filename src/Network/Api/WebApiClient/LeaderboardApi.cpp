#include "Network/Api/WebApiClient/LeaderboardApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::Leaderboard;

QCoro::Task<ApiResult<LeaderboardBundle>> LeaderboardApi::GetAsync(const CancellationToken& ct) {
    return WebApiBase::GetAsync<LeaderboardBundle>(ApiRoutes::GameLeaderboard,
                                                   {.timeout = TimeoutSeconds, .ct = ct});
}
