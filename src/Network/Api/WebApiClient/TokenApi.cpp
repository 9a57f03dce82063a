#include "Network/Api/WebApiClient/TokenApi.h"

#include "Core/Records/Model/Referral.h"
#include "Core/Records/Utility.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"
#include "Network/Api/WebApiClient/AuthOtpRules.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/AuthV2Error.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/ReferralPendingCode.h"
#include "Storage/FileManager.h"

using host::CancellationToken;
using Velk::Model::Referral::InviteCode::Normalize;

using Login = ApiResult<LoginResponseV2>;

static QCoro::Task<Login> withAccessToken(QCoro::Task<Login> login) {
    Login result = co_await std::move(login);
    if (!result.IsSuccess() || !result.Value() || !result.Value()->accessToken.isEmpty()) co_return result;
    co_return Login::Ok({}, result.HttpStatus(), result.RawResponse());
}

//! Where a code for this user goes: to the address that waits for confirmation, or else the confirmed one.
static QString identifierOf(GetOtpType type, const User& user) {
    if (type == GetOtpType::PhoneNumber)
        return user.PhoneNumberNotConfirmed.isNull() ? user.PhoneNumber : user.PhoneNumberNotConfirmed;
    return user.EmailNotConfirmed.isNull() ? user.Email : user.EmailNotConfirmed;
}

QCoro::Task<Login> TokenApi::AuthenticateDeviceAsync(std::optional<int> bundleVersion,
                                                     const QString& referralCode, const QString& deviceGuid,
                                                     const CancellationToken& ct, int timeoutSeconds) {
    AuthenticateV2Request body;
    body.deviceGuid = deviceGuid;
    if (const auto data = app().userData(); body.deviceGuid.isEmpty() && data && data->user)
        body.deviceGuid = data->user->DeviceGuid;
    if (body.deviceGuid.isEmpty()) body.deviceGuid = DeviceIdentity::GetOrCreate();
    body.bundleVersionCode = bundleVersion;
    body.referralCode = Normalize(referralCode);
    if (body.referralCode.isNull()) body.referralCode = ReferralPendingCode::PeekNormalized();
    return withAccessToken(PostAsync<LoginResponseV2>(
        ApiRoutes::AuthV2Authenticate, body, {.requireAuth = false, .timeout = timeoutSeconds, .ct = ct}));
}

QCoro::Task<Login> TokenApi::RequestRefresh(const QString& refreshToken, const CancellationToken& ct) {
    return PostAsync<LoginResponseV2>(ApiRoutes::AuthV2Refresh, {},
                                      {.requireAuth = false, .ct = ct, .authOverride = refreshToken});
}

QCoro::Task<ApiResult<OtpSendResponse>> TokenApi::SendBindEmailOtpAsync(const QString& email,
                                                                        const CancellationToken& ct) {
    return PostAsync<OtpSendResponse>(ApiRoutes::AuthV2OtpSendEmail, BindEmailRequest{.email = email},
                                      {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> TokenApi::VerifyBindEmailOtpAsync(int otp, const CancellationToken& ct) {
    return PostAsync<NoValue>(ApiRoutes::AuthV2OtpVerifyEmail, BindOtpBody{.otp = otp}, {.ct = ct});
}

QCoro::Task<ApiResult<OtpSendResponse>> TokenApi::SendBindPhoneOtpAsync(const QString& phone,
                                                                        const CancellationToken& ct) {
    return PostAsync<OtpSendResponse>(ApiRoutes::AuthV2OtpSendPhone, BindPhoneRequest{.phone = phone},
                                      {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> TokenApi::VerifyBindPhoneOtpAsync(int otp, const CancellationToken& ct) {
    return PostAsync<NoValue>(ApiRoutes::AuthV2OtpVerifyPhone, BindOtpBody{.otp = otp}, {.ct = ct});
}

QCoro::Task<ApiResult<OtpSendResponse>> TokenApi::SwitchEmailSendAsync(const QString& email,
                                                                       const CancellationToken& ct) {
    return PostAsync<OtpSendResponse>(ApiRoutes::AuthV2LoginEmail, BuildSwitchEmail(email),
                                      {.requireAuth = false, .ct = ct});
}

QCoro::Task<Login> TokenApi::SwitchEmailVerifyAsync(const QString& email, int otp,
                                                    const CancellationToken& ct) {
    return withAccessToken(PostAsync<LoginResponseV2>(
        ApiRoutes::AuthV2LoginEmail, BuildSwitchEmail(email, otp), {.requireAuth = false, .ct = ct}));
}

QCoro::Task<ApiResult<OtpSendResponse>> TokenApi::SwitchSmsSendAsync(const QString& phone,
                                                                     const CancellationToken& ct) {
    return PostAsync<OtpSendResponse>(ApiRoutes::AuthV2LoginSms, BuildSwitchSms(phone),
                                      {.requireAuth = false, .ct = ct});
}

QCoro::Task<Login> TokenApi::SwitchSmsVerifyAsync(const QString& phone, int otp,
                                                  const CancellationToken& ct) {
    return withAccessToken(PostAsync<LoginResponseV2>(ApiRoutes::AuthV2LoginSms, BuildSwitchSms(phone, otp),
                                                      {.requireAuth = false, .ct = ct}));
}

QCoro::Task<Login> TokenApi::SwitchUserPassAsync(const QString& username, const QString& pass,
                                                 const CancellationToken& ct) {
    const SwitchUserPassRequest body{.deviceGuid = DeviceIdentity::GetOrCreate(),
                                     .user = username,
                                     .pass = pass,
                                     .userAgent = DeviceIdentity::GetUserAgent()};
    return withAccessToken(
        PostAsync<LoginResponseV2>(ApiRoutes::AuthV2LoginUser, body, {.requireAuth = false, .ct = ct}));
}

QCoro::Task<ApiResult<NoValue>> TokenApi::ChangePasswordAsync(const QString& pass, const QString& oldPass,
                                                              const CancellationToken& ct) {
    return PostAsync<NoValue>(ApiRoutes::AuthV2PasswordChange,
                              ChangePasswordRequest{.pass = pass, .oldPass = oldPass}, {.ct = ct});
}

QCoro::Task<ApiResult<List<UserDeviceDto>>> TokenApi::GetDevicesAsync(const CancellationToken& ct) {
    return GetAsync<List<UserDeviceDto>>(ApiRoutes::AuthV2Devices, {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> TokenApi::UnmapDeviceAsync(int deviceId, const QString& reason,
                                                           const CancellationToken& ct) {
    return PostAsync<NoValue>(ApiRoutes::AuthV2DeviceUnmap(deviceId),
                              reason.isEmpty() ? Body() : Body(UnmapDeviceRequest{.reason = reason}),
                              {.ct = ct});
}

SwitchEmailRequest TokenApi::BuildSwitchEmail(const QString& email, std::optional<int> otp) {
    return {.deviceGuid = DeviceIdentity::GetOrCreate(),
            .email = email,
            .userAgent = DeviceIdentity::GetUserAgent(),
            .otp = otp};
}

SwitchSmsRequest TokenApi::BuildSwitchSms(const QString& phone, std::optional<int> otp) {
    return {.deviceGuid = DeviceIdentity::GetOrCreate(),
            .phone = phone,
            .userAgent = DeviceIdentity::GetUserAgent(),
            .otp = otp};
}

bool TokenApi::TryReadSwitchOtp(GetOtpType type, const std::shared_ptr<User>& user, int& otp,
                                QString& identifier) {
    otp = 0;
    identifier = QString();
    if (!user) return false;
    identifier = identifierOf(type, *user);
    return AuthOtpRules::TryParseOtp(type == GetOtpType::PhoneNumber ? user->PhoneNumberOtp : user->EmailOtp,
                                     otp) &&
           !identifier.isEmpty();
}

QCoro::Task<QString> TokenApi::AskForOtp(GetOtpType type, QString data) {
    const ApiContext app = this->app();
    auto sending = type == GetOtpType::PhoneNumber ? SwitchSmsSendAsync(data) : SwitchEmailSendAsync(data);
    const auto sent = co_await std::move(sending);
    DateTime expiry = Utility::GetUtcNow().addSeconds(AuthOtpRules::CooldownSeconds);
    if (sent.IsSuccess()) {
        if (sent.Value() && sent.Value()->otpRetryAt != DateTime()) expiry = sent.Value()->otpRetryAt;
    } else if (AuthV2Error::GetCode(sent) == AuthV2ErrorCodes::OtpCooldown) {
        // The last code is still good, and its time runs on
        if (sent.RetryAfterSeconds()) expiry = Utility::GetUtcNow().addSeconds(*sent.RetryAfterSeconds());
    } else {
        co_return AuthV2Error::ToFa(sent);
    }
    if (const auto userData = app.userData(); userData && userData->user) {
        if (type == GetOtpType::EmailAddress) userData->user->EmailOtpExp = expiry;
        if (type == GetOtpType::PhoneNumber) userData->user->PhoneNumberOtpExp = expiry;
        userData->user->getOtpType = type;
    }
    co_return QString();
}

QCoro::Task<bool> TokenApi::GetOtp(GetOtpType type, QString data) {
    if (data.isEmpty()) co_return false;
    const QString refusal = co_await AskForOtp(type, data);
    co_return refusal.isEmpty();
}

QCoro::Task<bool> TokenApi::GetOtp(GetOtpType type, std::shared_ptr<User> user) {
    return GetOtp(type, user ? identifierOf(type, *user) : QString());
}

QCoro::Task<bool> TokenApi::VerifyOtp(GetOtpType type, std::shared_ptr<User> user,
                                      std::optional<int> bundleVersion) {
    const ApiContext app = this->app();
    int otp = 0;
    QString identifier;
    if (type != GetOtpType::guid && !TryReadSwitchOtp(type, user, otp, identifier)) co_return false;
    auto asking = type == GetOtpType::guid
                      ? AuthenticateDeviceAsync(bundleVersion, {}, user ? user->DeviceGuid : QString())
                  : type == GetOtpType::PhoneNumber ? SwitchSmsVerifyAsync(identifier, otp)
                                                    : SwitchEmailVerifyAsync(identifier, otp);
    const Login answer = co_await std::move(asking);
    const std::optional<LoginResponseV2> login = answer.Value();
    if (!login) co_return false;
    co_await AuthSession::ApplyAsync(app, login, type != GetOtpType::guid);
    co_return true;
}

QCoro::Task<bool> TokenApi::GetNewToken(QString refreshToken, CancellationToken ct) {
    const ApiContext app = this->app();
    const Login answer = co_await RequestRefresh(refreshToken, ct);
    const auto& login = answer.Value();
    if (!login || login->accessToken.isEmpty()) co_return false;
    persist(app, login->ToToken());
    co_return true;
}

void TokenApi::persist(const ApiContext& app, const Token& token) {
    if (const auto files = app.files()) files->SaveSecureKey(token);
    if (const auto data = app.userData()) data->token = token;
}
