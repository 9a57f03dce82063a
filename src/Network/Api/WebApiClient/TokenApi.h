#pragma once

#include "Core/Records/Api/Auth.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Logs the device in, renews its tokens, binds and switches accounts by one-time codes.
//!
//! A login answer without an access token counts as a success without a value, and so changes nothing.
class TokenApi : public WebApiBase {
public:
    explicit TokenApi(ApiContext app) : WebApiBase(std::move(app)) {}

    //! Without a referral code the pending one is sent; without a device id that of the signed-in user, or
    //! this installation's.
    Result<LoginResponseV2> AuthenticateDeviceAsync(std::optional<int> bundleVersion = {},
                                                    const QString& referralCode = {},
                                                    const QString& deviceGuid = {},
                                                    const host::CancellationToken& ct = {},
                                                    int timeoutSeconds = DefaultTimeoutSeconds);
    Result<LoginResponseV2> RequestRefresh(const QString& refreshToken,
                                           const host::CancellationToken& ct = {});

    // Bind an address to the signed-in account
    Result<OtpSendResponse> SendBindEmailOtpAsync(const QString& email,
                                                  const host::CancellationToken& ct = {});
    Result<NoValue> VerifyBindEmailOtpAsync(int otp, const host::CancellationToken& ct = {});
    Result<OtpSendResponse> SendBindPhoneOtpAsync(const QString& phone,
                                                  const host::CancellationToken& ct = {});
    Result<NoValue> VerifyBindPhoneOtpAsync(int otp, const host::CancellationToken& ct = {});

    // Log in to another account
    Result<OtpSendResponse> SwitchEmailSendAsync(const QString& email,
                                                 const host::CancellationToken& ct = {});
    Result<LoginResponseV2> SwitchEmailVerifyAsync(const QString& email, int otp,
                                                   const host::CancellationToken& ct = {});
    Result<OtpSendResponse> SwitchSmsSendAsync(const QString& phone, const host::CancellationToken& ct = {});
    Result<LoginResponseV2> SwitchSmsVerifyAsync(const QString& phone, int otp,
                                                 const host::CancellationToken& ct = {});
    Result<LoginResponseV2> SwitchUserPassAsync(const QString& username, const QString& pass,
                                                const host::CancellationToken& ct = {});

    Result<NoValue> ChangePasswordAsync(const QString& pass, const QString& oldPass = {},
                                        const host::CancellationToken& ct = {});
    Result<List<UserDeviceDto>> GetDevicesAsync(const host::CancellationToken& ct = {});
    Result<NoValue> UnmapDeviceAsync(int deviceId, const QString& reason = {},
                                     const host::CancellationToken& ct = {});

    static SwitchEmailRequest BuildSwitchEmail(const QString& email, std::optional<int> otp = {});
    static SwitchSmsRequest BuildSwitchSms(const QString& phone, std::optional<int> otp = {});
    //! The code that the user entered and the address it was sent to. False unless both are there.
    static bool TryReadSwitchOtp(GetOtpType type, const std::shared_ptr<User>& user, int& otp,
                                 QString& identifier);

    // For the login panels: whether it worked

    //! Asks for a code to log in to another account, and notes on the signed-in user when it may be asked for
    //! again. Gives why there is none, for the user; empty when one was sent, now or a moment ago.
    QCoro::Task<QString> AskForOtp(GetOtpType type, QString data);
    QCoro::Task<bool> GetOtp(GetOtpType type, QString data);
    QCoro::Task<bool> GetOtp(GetOtpType type, std::shared_ptr<User> user);
    //! Verifies the code and signs in; GetOtpType::guid signs in by the user's device id alone.
    QCoro::Task<bool> VerifyOtp(GetOtpType type, std::shared_ptr<User> user,
                                std::optional<int> bundleVersion = {});
    //! Renews the tokens and stores the new pair as received.
    QCoro::Task<bool> GetNewToken(QString refreshToken, host::CancellationToken ct = {});
    void PersistRefreshedToken(const Token& token) { persist(app(), token); }

private:
    static void persist(const ApiContext& app, const Token& token);
};
