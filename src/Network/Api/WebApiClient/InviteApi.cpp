#include "Network/Api/WebApiClient/InviteApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::Referral;

QCoro::Task<ApiResult<InviteMeDto>> InviteApi::GetMyInvitesAsync(const CancellationToken& ct) {
    return GetAsync<InviteMeDto>(ApiRoutes::InvitesMe(), {.ct = ct});
}

QCoro::Task<ApiResult<InviteHistoryDto>> InviteApi::GetInviteHistoryAsync(const CancellationToken& ct) {
    return GetAsync<InviteHistoryDto>(ApiRoutes::InvitesHistory(), {.ct = ct});
}

QCoro::Task<ApiResult<InviteClaimResultDto>> InviteApi::ClaimInviteRewardsAsync(const CancellationToken& ct) {
    return PostAsync<InviteClaimResultDto>(ApiRoutes::InvitesClaim(), EmptyRequestBody(), {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> InviteApi::ApplyReferralCodeAsync(const QString& code,
                                                                  const CancellationToken& ct) {
    const InviteApplyRequest body{.code = InviteCode::Normalize(code)};
    if (body.code.isEmpty())
        return failed<NoValue>(ApiErrorKind::Http, QStringLiteral("referral code is required"), 400,
                               InviteErrorCodes::UnknownCode);
    return PostAsync<NoValue>(ApiRoutes::InvitesApply(), body, {.ct = ct});
}
