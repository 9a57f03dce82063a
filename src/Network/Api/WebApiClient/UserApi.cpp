#include "Network/Api/WebApiClient/UserApi.h"

#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/FailureLog.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"

#include <QBuffer>

using host::CancellationToken;
using UserResult = ApiResult<std::shared_ptr<User>>;

static const char* const userApi = "UserApi";

static QCoro::Task<std::shared_ptr<User>> signedIn(QCoro::Task<UserResult> call) {
    const UserResult result = co_await std::move(call);
    api::LogIfUnexpected(userApi, result);
    // An answer that names nobody, such as {}, must not take anybody's place
    if (!result.Value() || result.Value()->Id == 0) co_return std::shared_ptr<User>();
    result.Value()->typeUser = TypeUser::LoginedUser;
    co_return result.Value();
}

QCoro::Task<std::shared_ptr<User>> UserApi::GetMeAsync(CancellationToken ct) {
    return signedIn(GetAsync<std::shared_ptr<User>>(ApiRoutes::UsersV2Me, {.ct = ct}));
}

QCoro::Task<std::shared_ptr<User>> UserApi::GetUserById(int userId, CancellationToken ct) {
    const auto data = app().userData();
    const bool isMe =
        userId != 0 && ((data && data->user && data->user->Id == userId) || app().tokenUserId() == userId);
    if (isMe) return GetMeAsync(ct);
    return signedIn(GetAsync<std::shared_ptr<User>>(ApiRoutes::UsersV2ById(userId), {.ct = ct}));
}

QCoro::Task<List<UserGameLevel>> UserApi::GetUserGameLevels(int userId, CancellationToken ct) {
    return api::loggedValue<List<UserGameLevel>>(
        userApi, GetAsync<List<UserGameLevel>>(ApiRoutes::UsersV2GameLevels(userId), {.ct = ct}));
}

QCoro::Task<List<UserGameLevel>> UserApi::GetCurrentUserGameLevels(CancellationToken ct) {
    const auto data = app().userData();
    const int userId = data && data->user ? data->user->Id : app().tokenUserId();
    return api::loggedValue<List<UserGameLevel>>(
        userApi, GetAsync<List<UserGameLevel>>(ApiRoutes::UsersV2GameLevels(userId),
                                               {.ct = ct, .deserializeInBackground = true}));
}

QCoro::Task<bool> UserApi::UpdateUser(std::shared_ptr<User> user, CancellationToken ct) {
    UpdateMeRequest body;
    // Of an edited copy only what differs is sent: another device may have changed the rest
    const auto data = app().userData();
    const User* known = data && data->user && data->user != user ? data->user.get() : nullptr;
    const auto take = [&](auto& field, auto User::*member) {
        if (!known || known->Id != user->Id || (*known).*member != (*user).*member) field = (*user).*member;
    };
    if (user) {
        take(body.username, &User::Username);
        take(body.name, &User::Name);
        take(body.birthDate, &User::BirthDate);
        take(body.gender, &User::Gender);
        take(body.avatar, &User::Avatar);
        take(body.description, &User::Description);
    }
    return update(ApiRoutes::UsersV2Me, body, user, ct);
}

QCoro::Task<bool> UserApi::UpdateSetting(std::shared_ptr<User> user, CancellationToken ct) {
    UpdateSettingsRequest body;
    if (user) {
        body.soundEffect = user->SoundEffect;
        body.music = user->Music;
    }
    return update(ApiRoutes::UsersV2MeSettings, body, user, ct);
}

QCoro::Task<bool> UserApi::update(QString route, Body body, std::shared_ptr<User> user,
                                  CancellationToken ct) {
    const ApiContext app = this->app();
    const int account = app.tokenUserId();
    auto updating = api::loggedSuccess(userApi, PutAsync<NoValue>(route, body, {.ct = ct}));
    if (!co_await std::move(updating)) co_return false;
    if (app.tokenUserId() != account) co_return false;
    if (user) app.storeUser(user);
    co_return true;
}

QCoro::Task<bool> UserApi::AddSession(std::optional<int> bundleVersionCode, const QString&,
                                      CancellationToken ct) {
    return api::loggedSuccess(
        userApi, PostAsync<NoValue>(ApiRoutes::UsersV2MeSessions,
                                    AddSessionV2Request{.bundleVersionCode = bundleVersionCode}, {.ct = ct}));
}

QCoro::Task<bool> UserApi::UpdateProfileImage(const QImage& texture, CancellationToken ct) {
    if (texture.isNull()) {
        VelkLog::Error(QStringLiteral("[UserApi] UpdateProfileImage called with null texture"));
        return []() -> QCoro::Task<bool> { co_return false; }();
    }
    QBuffer png;
    png.open(QIODevice::WriteOnly);
    texture.save(&png, "PNG");
    const auto data = app().userData();
    const int userId = data && data->user ? data->user->Id : 0;
    const List<api::FormSection> form = {{.name = QStringLiteral("file"),
                                          .data = png.data(),
                                          .fileName = QStringLiteral("%1.png").arg(userId),
                                          .contentType = QStringLiteral("image/png")}};
    return api::loggedSuccess(userApi,
                              PostMultipartAsync<NoValue>(ApiRoutes::ProfileImageUpload, form, {.ct = ct}));
}

QCoro::Task<std::shared_ptr<User>> UserApi::UpdateUserPhoneNumber(std::shared_ptr<User> user,
                                                                  CancellationToken ct) {
    return api::loggedValue<std::shared_ptr<User>>(
        userApi, PutAsync<std::shared_ptr<User>>(ApiRoutes::UpdatePhoneNumber, user, {.ct = ct}));
}

QCoro::Task<std::shared_ptr<User>> UserApi::UpdateUserEmail(std::shared_ptr<User> user,
                                                            CancellationToken ct) {
    return api::loggedValue<std::shared_ptr<User>>(
        userApi, PutAsync<std::shared_ptr<User>>(ApiRoutes::UpdateEmail, user, {.ct = ct}));
}

List<std::shared_ptr<User>> UserApi::SearchUsers(const std::shared_ptr<User>&) {
    throw NotImplementedError("Use FriendApi.SearchUsersAsync");
}
