/*
 * Reads the coin mining state and claims its reward, leaving errors to the caller in the
 * ApiResult.
 */
#include "Network/Api/WebApiClient/CoinMiningApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::CoinMining;

QCoro::Task<ApiResult<CoinMiningState>> CoinMiningApi::GetCoinMiningAsync(const CancellationToken& ct) {
    return GetAsync<CoinMiningState>(ApiRoutes::CoinMiningGet(), {.ct = ct});
}

QCoro::Task<ApiResult<CoinMiningState>> CoinMiningApi::ClaimCoinMiningAsync(const CancellationToken& ct) {
    // Answers with the same state type as reading, so one handler can take both results.
    return PostAsync<CoinMiningState>(ApiRoutes::CoinMiningClaim(), {}, {.ct = ct});
}
