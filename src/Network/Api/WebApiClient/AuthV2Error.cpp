/*
 * Turns failed authentication answers into Persian texts for the user. The status is looked at
 * first, then the error code from the body, and the code picks the text.
 */
#include "Network/Api/WebApiClient/AuthV2Error.h"

#include "Core/Records/Api/Auth.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

bool AuthV2Error::TryParse(const ApiOutcome& result, std::optional<ApiV2ErrorBody>& error) {
    return ApiV2ErrorParser::TryParse(result, error);
}

std::optional<int> AuthV2Error::GetCode(const ApiOutcome& result) {
    std::optional<ApiV2ErrorBody> error;
    // Wraps the code, so that a code of 0 stays distinct from having no error body.
    return TryParse(result, error) ? std::optional(error->code) : std::nullopt;
}

QString AuthV2Error::ToFa(const ApiOutcome& result) {
    // Comes before the body is read, so a 401 always says that the session has expired and to sign
    // in again, whatever code came with it.
    if (result.HttpStatus() == 401) return QStringLiteral("نشست شما منقضی شده. دوباره وارد شوید.");
    const auto code = GetCode(result);
    // Without a readable code the text speaks of an error in contacting the server.
    return code ? ToFa(*code) : QStringLiteral("خطا در ارتباط با سرور");
}

QString AuthV2Error::ToFa(int code) {
    switch (code) {
    case AuthV2ErrorCodes::DeviceGuidRequired:
        return QStringLiteral("شناسه دستگاه نامعتبر است.");
    case AuthV2ErrorCodes::EmailInUse:
        return QStringLiteral("این ایمیل قبلاً ثبت شده است.");
    case AuthV2ErrorCodes::PhoneInUse:
        return QStringLiteral("این شماره قبلاً ثبت شده است.");
    case AuthV2ErrorCodes::UsernameInUse:
        return QStringLiteral("این نام کاربری قبلاً ثبت شده است.");
    // Tells the user that a code was already sent and to wait until the waiting time is over.
    case AuthV2ErrorCodes::OtpCooldown:
        return QStringLiteral("کد قبلاً ارسال شده؛ تا پایان زمان انتظار صبر کنید.");
    case AuthV2ErrorCodes::OtpWrong:
        return QStringLiteral("کد واردشده اشتباه است.");
    // Asks the user to request a code first; a mistyped code is OtpWrong.
    case AuthV2ErrorCodes::OtpNotSent:
        return QStringLiteral("ابتدا درخواست ارسال کد بدهید.");
    case AuthV2ErrorCodes::UserNotFound:
        return QStringLiteral("حسابی با این مشخصات پیدا نشد.");
    // Says that a password exists and asks for the current one.
    case AuthV2ErrorCodes::PasswordAlreadySet:
        return QStringLiteral("رمز قبلاً تنظیم شده؛ رمز فعلی را وارد کنید.");
    case AuthV2ErrorCodes::WrongOldPassword:
        return QStringLiteral("رمز فعلی اشتباه است.");
    case AuthV2ErrorCodes::DeviceNotFound:
        return QStringLiteral("این دستگاه در لیست نیست.");
    case AuthV2ErrorCodes::DeviceNotOwned:
        return QStringLiteral("این دستگاه متعلق به این حساب نیست.");
    case AuthV2ErrorCodes::PasswordNotSet:
        return QStringLiteral("برای این حساب رمز تعریف نشده است.");
    case AuthV2ErrorCodes::PasswordIncorrect:
        return QStringLiteral("رمز ورود اشتباه است.");
    // Codes without a case of their own end here, with a general text that the operation could not
    // be done. A new code therefore still shows something.
    default:
        return QStringLiteral("انجام این عملیات ممکن نشد.");
    }
}
