#pragma once

#include "Core/Records/Model/SocialMediaReward.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Rewards for visiting the platform's pages. A claim gives the whole list anew.
class SocialMediaRewardApi : public WebApiBase {
public:
    explicit SocialMediaRewardApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<List<Velk::Model::SocialMediaReward::SocialMediaRewardItem>>
    GetSocialMediaRewardsAsync(const host::CancellationToken& ct = {});
    Result<List<Velk::Model::SocialMediaReward::SocialMediaRewardItem>>
    ClaimSocialMediaRewardAsync(int id, const host::CancellationToken& ct = {});
};
