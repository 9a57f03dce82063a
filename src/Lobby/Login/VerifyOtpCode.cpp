/*
 * Checks a one-time code and counts down until another may be requested. The address, the expiry
 * and the code all live in the current user record, which onShown makes the pending attempt again
 * before anything reads it. Each frame derives the remaining seconds from that record's expiry, so
 * no timer has to be kept. Verifying and resending both go through request, so they can't overlap.
 */
#include "Lobby/Login/VerifyOtpCode.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "UI/Theme/Theme.h"

static std::shared_ptr<User> pendingUser() { return VelkManager::Instance()->userData->user; }

static void tell(const char* name) { AnalyticsManager::LogEvent(QString("VerifyOtpCode:") + name); }

void VerifyOtpCode::setCode(const QString& code) {
    // Only digits count: "12a4" becomes "124".
    QString digits = Utility::ChangeNumberFormatToEnglish(code);
    digits.removeIf([](QChar character) { return character < u'0' || character > u'9'; });
    // Compares the raw input, not the digits. If "12" grows to "12a", the stored code stays "12",
    // but the signal still goes out so that the field drops the letter.
    if (m_code == code) return;
    if (m_code != digits) setError({});
    m_code = digits;
    emit codeChanged(); // also when only the field has changed: it shows what counts
}

void VerifyOtpCode::setMessage(const QString& message) {
    if (m_message == message) return;
    m_message = message;
    emit messageChanged();
}

void VerifyOtpCode::onShown() {
    // Has to come first, since readClock takes address and expiry from the current user.
    resumeAttempt();
    setCode("");
    setError({});
    if (VelkManager::Instance()->responce.title == u"LastOtpValid")
        setMessage(Translate("StingTabel", "OtpValidMessage"));
    readClock();
    tell("Start");
}

void VerifyOtpCode::BackButtonClick() {
    tell("BackButton");
    SignInPanel::BackButtonClick();
}

void VerifyOtpCode::readClock() {
    std::optional<DateTime> end;
    QString address;
    if (const auto user = pendingUser()) {
        const bool byEmail = user->getOtpType == GetOtpType::EmailAddress;
        end = byEmail ? user->EmailOtpExp : user->PhoneNumberOtpExp;
        address = byEmail ? user->EmailNotConfirmed : user->PhoneNumberNotConfirmed;
    }
    // Without a known expiry nothing is left to wait for, so a resend is allowed at once.
    const TimeSpan left = end ? *end - Utility::GetUtcNow() : TimeSpan();
    // Fractions are cut off: 1.5 seconds give 1, exactly one second gives 0.
    const int seconds = left > TimeSpan::fromSeconds(1) ? int(left.totalSeconds()) : 0;
    // Must run before m_secondsLeft is updated, as it clears the message only at the step from
    // running to run down.
    if (seconds == 0 && m_secondsLeft > 0) setMessage({});
    // This runs every frame; the view hears of it only when the second or the address changes.
    if (seconds == m_secondsLeft && address == m_address) return;
    m_secondsLeft = seconds;
    m_address = address;
    emit ticked();
}

void VerifyOtpCode::onFrame() {
    readClock();
    if (canVerify() && wasReturnPressed()) VerifyCode();
}

QString VerifyOtpCode::countdown() const {
    if (m_secondsLeft == 0) return {};
    return QString("%1:%2").arg(m_secondsLeft / 60).arg(m_secondsLeft % 60);
}

QColor VerifyOtpCode::countdownColor() const {
    const Theme& theme = Theme::tokens();
    // As fill is seconds divided by 100, the colour changes below 35 seconds and again above 50.
    return fill() < 0.35 ? theme.pomegranate : fill() <= 0.5 ? theme.saffron : QColor(0xA5, 0x7B, 0xFF);
}

void VerifyOtpCode::VerifyCode() {
    tell("VerifyCodeButton");
    if (canVerify()) request([this] { return verify(); });
}

QCoro::Task<> VerifyOtpCode::verify() {
    const std::shared_ptr<User> user = pendingUser();
    if (!user ||
        (user->getOtpType != GetOtpType::PhoneNumber && user->getOtpType != GetOtpType::EmailAddress)) {
        setCode("");
        co_return;
    }
    // The code travels inside the user record, in the field that belongs to the chosen kind of
    // address.
    const bool byPhone = user->getOtpType == GetOtpType::PhoneNumber;
    (byPhone ? user->PhoneNumberOtp : user->EmailOtp) = m_code;
    const auto api = VelkManager::Instance()->tokenApi;
    if (!co_await whileAlive(this, api->VerifyOtp(user->getOtpType, user))) {
        setError("ورود انجام نشد. کد و اتصالت را بررسی کن."); // either may be at fault
        co_return;
    }
    tell(byPhone ? "LoginByPhone" : "LoginByEmail");
    tell("End");
    // Awaited within the same request, so the panel stays busy until the account is loaded and any
    // profile pages are done.
    co_await ActionAfterVerify();
}

void VerifyOtpCode::ResendCode() {
    if (!canResend()) return;
    setCode("");
    request([this] { return resend(); });
}

QCoro::Task<> VerifyOtpCode::resend() {
    const std::shared_ptr<User> user = pendingUser();
    if (!user) co_return;
    const bool byPhone = user->getOtpType == GetOtpType::PhoneNumber;
    if (!byPhone && user->getOtpType != GetOtpType::EmailAddress) co_return;
    const QString address = byPhone ? user->PhoneNumberNotConfirmed : user->EmailNotConfirmed;
    const auto api = VelkManager::Instance()->tokenApi;
    // A failed request ends here and leaves the message as it was.
    if (!co_await whileAlive(this, api->GetOtp(user->getOtpType, address))) co_return;
    tell(byPhone ? "GetOtpPhoneAgainButton" : "GetOtpEmailAgainButton");
    setMessage(Translate("StingTabel", "OtpSendOkMessage"));
}
