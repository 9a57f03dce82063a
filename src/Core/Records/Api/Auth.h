#pragma once

#include "Core/Records/Token.h"
#include "Core/Records/User.h"

// Logging in: by device, by one-time code and by password.

namespace AuthV2ErrorCodes {
inline constexpr int DeviceGuidRequired = 1101;
inline constexpr int EmailInUse = 1102;
inline constexpr int PhoneInUse = 1103;
inline constexpr int UsernameInUse = 1104;
inline constexpr int OtpCooldown = 1105;
inline constexpr int OtpWrong = 1106;
inline constexpr int OtpNotSent = 1107;
inline constexpr int UserNotFound = 1108;
inline constexpr int PasswordAlreadySet = 1109;
inline constexpr int WrongOldPassword = 1110;
inline constexpr int OperationFailed = 1111;
inline constexpr int DeviceNotFound = 1112;
inline constexpr int DeviceNotOwned = 1113;
inline constexpr int PasswordNotSet = 1114;
inline constexpr int PasswordIncorrect = 1115;
} // namespace AuthV2ErrorCodes

//! The device id is the whole credential of this login: never log one.
struct AuthenticateV2Request {
    Q_GADGET
    FIELD(QString, deviceGuid);
    FIELD(std::optional<int>, bundleVersionCode);
    FIELD(QString, referralCode);
};

//! Asks for a code while `otp` is absent, and verifies it otherwise.
struct SwitchEmailRequest {
    Q_GADGET
    FIELD(QString, deviceGuid);
    FIELD(QString, email);
    FIELD(QString, userAgent);
    FIELD(std::optional<int>, otp);
};

//! As SwitchEmailRequest, by text message.
struct SwitchSmsRequest {
    Q_GADGET
    FIELD(QString, deviceGuid);
    FIELD(QString, phone);
    FIELD(QString, userAgent);
    FIELD(std::optional<int>, otp);
};

struct SwitchUserPassRequest {
    Q_GADGET
    FIELD(QString, deviceGuid);
    FIELD(QString, user);
    FIELD(QString, pass);
    FIELD(QString, userAgent);
};

struct BindEmailRequest {
    Q_GADGET
    FIELD(QString, email);
};

struct BindPhoneRequest {
    Q_GADGET
    FIELD(QString, phone);
};

struct BindOtpBody {
    Q_GADGET
    FIELD(int, otp) = 0;
};

struct ChangePasswordRequest {
    Q_GADGET
    FIELD(QString, pass);
    FIELD(QString, oldPass);
};

struct UnmapDeviceRequest {
    Q_GADGET
    FIELD(QString, reason);
};

//! The answer to every login and token refresh.
struct LoginResponseV2 {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(QString, accessToken);
    FIELD(DateTime, accessTokenExpiration);
    FIELD(QString, refreshToken);
    FIELD(DateTime, refreshTokenExpiration);
    FIELD(std::shared_ptr<::User>, user);
    FIELD(bool, canEnterReferralCode) = false;

    ::Token ToToken() const {
        ::Token token;
        token.UserId = userId;
        token.AccessToken = accessToken;
        token.AccessTokenExpiration = accessTokenExpiration;
        token.RefreshToken = refreshToken;
        token.RefreshTokenExpiration = refreshTokenExpiration;
        return token;
    }
};

struct OtpSendResponse {
    Q_GADGET
    FIELD(DateTime, otpRetryAt); //!< when another code may be asked for; year 1: the server didn't say

    DateTime RetryAt() const { return otpRetryAt; }
};

//! A device that logs in to the account.
struct UserDeviceDto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, deviceGuid);
    FIELD(QString, userAgent);
    FIELD(DateTime, createDate);
    FIELD(std::optional<DateTime>, lastUseDate);
};
