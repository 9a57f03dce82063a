#include "Network/Api/WebApiClient/SocialMediaRewardApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::SocialMediaReward;

QCoro::Task<ApiResult<List<SocialMediaRewardItem>>>
SocialMediaRewardApi::GetSocialMediaRewardsAsync(const CancellationToken& ct) {
    return GetAsync<List<SocialMediaRewardItem>>(ApiRoutes::SocialMediaRewardsGet(), {.ct = ct});
}

QCoro::Task<ApiResult<List<SocialMediaRewardItem>>>
SocialMediaRewardApi::ClaimSocialMediaRewardAsync(int id, const CancellationToken& ct) {
    return PostAsync<List<SocialMediaRewardItem>>(ApiRoutes::SocialMediaRewardsClaim(id), {}, {.ct = ct});
}
