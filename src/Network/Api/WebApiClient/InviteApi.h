#pragma once

#include "Core/Records/Model/Referral.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The referral programme.
class InviteApi : public WebApiBase {
public:
    explicit InviteApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<Velk::Model::Referral::InviteMeDto> GetMyInvitesAsync(const host::CancellationToken& ct = {});
    Result<Velk::Model::Referral::InviteHistoryDto>
    GetInviteHistoryAsync(const host::CancellationToken& ct = {});
    Result<Velk::Model::Referral::InviteClaimResultDto>
    ClaimInviteRewardsAsync(const host::CancellationToken& ct = {});
    Result<NoValue> ApplyReferralCodeAsync(const QString& code, const host::CancellationToken& ct = {});
};
