/*
 * Asks the server for the wanted release and whether it can be reached. Both requests go without
 * an access token, so they work before login.
 */
#include "Network/Api/WebApiClient/AppApi.h"

#include "Network/Api/WebApi/FailureLog.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"

QCoro::Task<std::optional<VelkRelease>> AppApi::GetVelkRelease() {
    using Releases = List<std::optional<VelkRelease>>;
    auto asking = GetAsync<Releases>(ApiRoutes::CheckVersionApk, {.requireAuth = false});
    const Releases releases = co_await api::loggedValue<Releases>("AppApi", std::move(asking));
    // An empty list, which a failed request may also leave, means that no release is known.
    co_return releases.isEmpty() ? std::nullopt : releases.first();
}

QCoro::Task<bool> AppApi::CheckInternetConnectionAsync(host::CancellationToken ct) {
    auto asking = GetAsync<NoValue>(ApiRoutes::CheckConnection, {.requireAuth = false, .ct = ct});
    const auto result = co_await std::move(asking);
    // Having no network is one of the two answers expected
    if (result.ErrorKind() != ApiErrorKind::Network) api::LogIfUnexpected("AppApi", result);
    // Any failure counts as no connection, even when the server did answer.
    co_return result.IsSuccess();
}
