/*
 * Carries a login answer through the app: tokens first, then the user, the notification schedule
 * and the socket. Each wait for the server leaves room for another login, so the state is read
 * again afterwards and answers for an earlier account are dropped. What is shared lives behind the
 * ApiContext, not here.
 */
#include "Network/Api/WebApiClient/AuthSession.h"

#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/ReferralEligibility.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Storage/FileManager.h"

QCoro::Task<> AuthSession::ApplyAsync(ApiContext app, std::optional<LoginResponseV2> login,
                                      bool reconnectEcho) {
    if (!login || !app.userData()) co_return;
    ApplyLogin(app, *login);
    // Needs the new tokens in place, because the "me" route is answered for the user of the access
    // token.
    co_await RefreshMeAsync(app);
    co_await TryRefreshNotificationScheduleAsync(app);
    // Another account may have signed in meanwhile, or this one's tokens may have been renewed
    const auto data = app.userData();
    // Connects with the stored tokens, not those of the login, which may be out of date by now.
    if (reconnectEcho && data && data->token && data->token->UserId == login->userId)
        ReconnectEcho(app, data->token);
}

void AuthSession::ApplyLogin(const ApiContext& app, const LoginResponseV2& login) {
    if (AccountSocket* socket = app.socket()) socket->InvalidateAccountSession();
    ApplyTokenPair(app, login.ToToken());
    ReferralEligibility::ApplyFromAuthenticate(login.userId, login.canEnterReferralCode);
    if (!login.user) return;
    login.user->typeUser = TypeUser::LoginedUser;
    app.storeUser(login.user);
}

std::optional<Token> AuthSession::ApplyTokenPair(const ApiContext& app, std::optional<Token> token) {
    const auto data = app.userData();
    if (!data) return token;
    const auto& current = data->token;
    // Only for the same user: a token of user 7 must not end up in the pair of user 9.
    if (token && token->RefreshToken.isEmpty() && current && !current->RefreshToken.isEmpty() &&
        current->UserId == token->UserId) {
        token->RefreshToken = current->RefreshToken;
        VelkLog::Warning(QStringLiteral("ApplyTokenPair kept existing refresh token"));
    }
    // Read before the assignment below, because `current` refers to the very token that gets
    // overwritten.
    const int before = current ? current->UserId : 0;
    data->token = token;
    // Sent once the new token is in place, so listeners already see the new user. Going from 7 to
    // 9 sends it; 7 to 7, a first login or a cleared token does not.
    if (before && token && token->UserId != before) emit AccountChange::instance().happened();
    if (const auto files = app.files()) files->SaveSecureKey(token);
    return token;
}

QCoro::Task<> AuthSession::RefreshMeAsync(ApiContext app) {
    const auto api = app.userApi();
    if (!api) co_return;
    const auto generation = [&app]() -> std::optional<int> {
        const AccountSocket* socket = app.socket();
        return socket ? std::optional(socket->AccountGeneration()) : std::nullopt;
    };
    const int userId = app.tokenUserId();
    const std::optional<int> before = generation();
    const std::shared_ptr<User> user = co_await api->GetMeAsync();
    // Dropped if the account changed during the call. Without a socket at the start there is no
    // generation to compare, and the user id alone decides.
    if (!user || (before && generation() != before) || app.tokenUserId() != userId) co_return;
    // The levels come by a call of their own
    const auto data = app.userData();
    // Carries over the known levels before storing, or the new record would replace them with
    // nothing.
    if (const auto known = data ? data->user : nullptr;
        known && known->Id == user->Id && user->UserGameLevel.isNull())
        user->UserGameLevel = known->UserGameLevel;
    app.storeUser(user);
}

QCoro::Task<> AuthSession::TryRefreshNotificationScheduleAsync(ApiContext app) {
    if (!app.syncNotifications) co_return;
    // An exception here would otherwise end ApplyAsync before the socket is connected.
    try {
        co_await app.syncNotifications();
    } catch (const std::exception& error) {
        VelkLog::Warning(QStringLiteral("[AuthSession] notification schedule skipped: ") + error.what());
    }
}

void AuthSession::ReconnectEcho(const ApiContext& app, const std::optional<Token>& token) {
    AccountSocket* socket = app.socket();
    // Without a token the present connection is left as it is.
    if (!token || !socket) return;
    socket->Disconnect();
    socket->Connect(token->AccessToken, token->RefreshToken, token->UserId);
}
