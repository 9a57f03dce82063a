#pragma once

#include "Core/Records/Api/Account.h"
#include "Network/Api/WebApi/WebApiBase.h"

#include <QImage>

//! The signed-in account and the public records of others. Gives null or false for every failure and logs it,
//! unless it was cancelled.
class UserApi : public WebApiBase {
public:
    explicit UserApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<std::shared_ptr<User>> GetMeAsync(host::CancellationToken ct = {});
    QCoro::Task<std::shared_ptr<User>> GetUserById(int userId, host::CancellationToken ct = {});
    QCoro::Task<List<UserGameLevel>> GetUserGameLevels(int userId, host::CancellationToken ct = {});
    QCoro::Task<List<UserGameLevel>> GetCurrentUserGameLevels(host::CancellationToken ct = {});

    // These two make the given user the signed-in one once the server has taken it. They give false, and
    // leave the signed-in user alone, when another account has signed in by then.
    QCoro::Task<bool> UpdateUser(std::shared_ptr<User> user, host::CancellationToken ct = {});
    QCoro::Task<bool> UpdateSetting(std::shared_ptr<User> user, host::CancellationToken ct = {});

    QCoro::Task<bool> AddSession(std::optional<int> bundleVersionCode = {}, const QString& deviceGuid = {},
                                 host::CancellationToken ct = {});
    QCoro::Task<bool> UpdateProfileImage(const QImage& texture, host::CancellationToken ct = {});
    QCoro::Task<std::shared_ptr<User>> UpdateUserPhoneNumber(std::shared_ptr<User> user,
                                                             host::CancellationToken ct = {});
    QCoro::Task<std::shared_ptr<User>> UpdateUserEmail(std::shared_ptr<User> user,
                                                       host::CancellationToken ct = {});

    //! Always throws NotImplementedError: use FriendApi::SearchUsersAsync.
    [[noreturn]] List<std::shared_ptr<User>> SearchUsers(const std::shared_ptr<User>& user);

private:
    QCoro::Task<bool> update(QString route, Body body, std::shared_ptr<User> user,
                             host::CancellationToken ct);
};
