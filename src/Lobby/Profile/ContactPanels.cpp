/*
 * Proves that an e-mail address or a phone number belongs to the user, by a code sent to it.
 * AddressPanel holds the whole course: request a code, count down, enter it, refresh the user. The
 * two panels at the end supply the texts, the validation and the server calls. requestInFlight
 * spans each request, and every change of state ends in `changed`, from which the view is
 * refreshed. The address last sent to and the two time limits outlive a closing of the panel.
 */
#include "ContactPanels.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/AuthOtpRules.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/AuthV2Error.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Storage/FileManagerController.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>

static constexpr int OtpCooldown = 1105;

void AddressPanel::onCreated() {
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        // ResetOtpUi leaves the address and its last receiver alone, but they belong to the former
        // account and must go with it.
        m_address.clear();
        m_sentTo.clear();
        ResetOtpUi();
    });
}

void AddressPanel::onShown() {
    // Only the display starts afresh. If a code went out shortly before, asking again for the same
    // address can reopen its entry, see requestCode.
    ResetOtpUi();
    if (m_privacyPanel) m_privacyPanel->setActive(false);
    tell("panel_opened");
}

void AddressPanel::onHidden() { m_isCounting = false; }

void AddressPanel::ResetOtpUi() {
    m_isCounting = m_isCooling = m_codeOpen = false;
    m_fill = 0;
    m_countdown.clear();
    m_code.clear();
    m_addressMessage.clear();
    m_codeMessage.clear();
    emit changed();
}

void AddressPanel::OnClickPrivacy() {
    if (m_privacyPanel) m_privacyPanel->setActive(true);
}

void AddressPanel::BackButtonClick() {
    // The privacy text lies over the panel, so the first press closes only that.
    if (m_privacyPanel && m_privacyPanel->isActive())
        m_privacyPanel->setActive(false);
    else
        OnClickClose();
}

void AddressPanel::OnClickClose() { object()->setActive(false); }

// Asking for a code

void AddressPanel::GetOtpButtonClick() {
    if (!canSend()) return;
    tell("otp_request_clicked");
    // validated() gives back the address to use, or an empty string if it is not valid.
    const QString address = validated(m_address.trimmed());
    m_addressMessage = address.isEmpty() ? QString::fromUtf16(texts().invalid) : QString();
    if (!address.isEmpty()) {
        // Set before the routine starts, because requestCode clears it: set afterwards, it could
        // stay true after a routine that ended at once.
        requestInFlight = true;
        host::detach(requestCode(address), QStringLiteral("code for an address"));
    }
    emit changed();
}

// The address comes by value, since the caller's string is gone before the answer arrives.
QCoro::Task<> AddressPanel::requestCode(QString address) {
    const auto result = co_await whileAlive(this, send(address));
    requestInFlight = false;
    const DateTime now = Utility::GetUtcNow();
    const DateTime usualRetry = now.addSeconds(AuthOtpRules::CooldownSeconds);
    // Without an answer it may have been sent all the same, unless it was too soon after another
    if (result.IsSuccess() || (result.HttpStatus() < 400 && (m_sentTo.isEmpty() || now >= otpRetryAt))) {
        // A refusal with status 400 or above leaves the earlier address and times in force. So
        // does a lost answer while the last wait is still running: ten seconds after a sent code,
        // the deadline of that code stays.
        m_sentTo = address;
        otpRetryAt = usualRetry;
        otpVerifyDeadline = now.addSeconds(AuthOtpRules::VerifyWindowSeconds);
    }
    if (result.IsSuccess()) {
        m_codeOpen = m_isCounting = m_isCooling = true;
        const DateTime retryAt = result.Value() ? result.Value()->otpRetryAt : DateTime();
        // The server's own time replaces the usual wait if it names one; a default DateTime means
        // that it did not.
        if (retryAt != DateTime()) otpRetryAt = retryAt;
        tell("otp_request_success");
    } else {
        m_addressMessage = AuthV2Error::ToFa(result);
        tell("otp_request_failed");
        if (AuthV2Error::GetCode(result) == OtpCooldown) {
            // This refusal starts the countdown too, with the full usual wait from now. The
            // deadline for entering the code remains that of the earlier sending.
            otpRetryAt = usualRetry;
            m_isCounting = m_isCooling = true;
            // The last code is still good, for the address that it went to
            if (address == m_sentTo) m_codeOpen = true;
        }
    }
    // Fills in the countdown at once instead of a frame later. It does nothing if no countdown
    // runs, hence the signal below.
    readClock();
    emit changed();
}

void AddressPanel::onFrame() {
    if (m_isCounting) readClock();
}

// Shows the wait for a new code first and then what is left for entering the present one; with
// both over, the panel starts afresh. A wait of 75.3 seconds reads "01:15".
void AddressPanel::readClock() {
    if (!m_isCounting) return;
    const DateTime now = Utility::GetUtcNow();
    const double retry = (otpRetryAt - now).totalSeconds(), window = (otpVerifyDeadline - now).totalSeconds();
    // Without a code to enter only the wait for the next one counts
    if (retry <= 0 && (!m_codeOpen || window <= 0)) return ResetOtpUi();
    const bool isCooling = retry > 0;
    const int left = qRound(isCooling ? retry : window);
    const QString text = QStringLiteral("%1:%2")
                             .arg(left / 60, 2, 10, QLatin1Char('0'))
                             .arg(left % 60, 2, 10, QLatin1Char('0'));
    // Called on every frame, but the text changes about once a second, and only then are the bar
    // and the view updated.
    if (text == m_countdown && isCooling == m_isCooling) return;
    m_countdown = text;
    m_isCooling = isCooling;
    // Clamped because the server may name a longer wait than the usual one, which would give more
    // than 1.
    m_fill = std::clamp(isCooling ? retry / AuthOtpRules::CooldownSeconds
                                  : window / AuthOtpRules::VerifyWindowSeconds,
                        0., 1.);
    emit changed();
}

// Entering it

void AddressPanel::VerifyOtpButtonClick() {
    if (!canVerify()) return;
    tell("otp_verify_clicked");
    // The checks run from the address to the code and stop at the first failure, so one message
    // shows at a time. Digits are converted before parsing.
    int code = 0;
    m_codeMessage.clear();
    if (m_address.trimmed().isEmpty()) {
        m_codeMessage = QString::fromUtf16(texts().missing);
    } else if (!AuthOtpRules::TryParseOtp(Utility::ChangeNumberFormatToEnglish(m_code), code)) {
        m_codeMessage = QString::fromUtf16(texts().badCode);
        tell("otp_verify_failed");
    } else if (validated(m_address.trimmed()).isEmpty()) {
        m_codeMessage = QString::fromUtf16(texts().invalid);
    } else {
        requestInFlight = true;
        host::detach(enterCode(code), QStringLiteral("proof of an address"));
    }
    emit changed();
}

QCoro::Task<> AddressPanel::enterCode(int code) {
    const auto result = co_await whileAlive(this, verify(code));
    if (!result.IsSuccess()) {
        requestInFlight = false;
        m_codeMessage = AuthV2Error::ToFa(result);
        // A refused code is cleared for a new try, while the panel and its countdown go on.
        m_code.clear();
        emit changed();
        co_return;
    }
    VelkManager* root = VelkManager::Instance();
    // The request counts as running until the refresh is over, so requestInFlight is cleared only
    // after it.
    co_await whileAlive(this, AuthSession::RefreshMeAsync(root));
    requestInFlight = false;
    // The refresh may have replaced the record
    if (const auto user = root->userData->user) {
        // Fills in only what the refresh left empty. It takes the address the code was sent to, as
        // the field may have been edited since.
        if ((*user.*member()).isEmpty()) *user.*member() = m_sentTo;
        root->fileManagerController->fileManager->SaveUserOnFile(user);
    }
    PopupManager::Instance()->ShowNotification({}, QString::fromUtf16(texts().done), 3);
    tell("otp_verify_success");
    if (VerifyOtpButtonCallBack) VerifyOtpButtonCallBack();
    // Hidden directly and not through OnClickClose, which for the phone would run the callback a
    // second time.
    object()->setActive(false);
}

// E-mail

const AddressPanel::Texts& UserProfileUpdateEmailPanel::texts() const {
    static const Texts texts{u"ایمیل معتبر نیست", u"کد صحیح نیست", u"کد صحیح نیست",
                             u"اطلاعات شما با موفقیت ذخیره شد"};
    return texts;
}

QString UserProfileUpdateEmailPanel::validated(const QString& address) const {
    return Utility::IsValidEmail(address);
}

QCoro::Task<ApiResult<OtpSendResponse>> UserProfileUpdateEmailPanel::send(QString address) {
    const auto result =
        co_await whileAlive(this, VelkManager::Instance()->tokenApi->SendBindEmailOtpAsync(address));
    // The user is read after the wait, because the record may have been replaced meanwhile. Only a
    // code really sent changes the type.
    if (const auto& user = VelkManager::Instance()->userData->user; user && result.IsSuccess())
        user->getOtpType = GetOtpType::EmailAddress;
    co_return result;
}

QCoro::Task<ApiResult<NoValue>> UserProfileUpdateEmailPanel::verify(int code) {
    return VelkManager::Instance()->tokenApi->VerifyBindEmailOtpAsync(code);
}

// Phone

const AddressPanel::Texts& UserProfileUpdatePhoneNumberPanel::texts() const {
    static const Texts texts{u"شماره موبایل معتبر نیست", u"شماره موبایل خالی است", u"کد معتبر نیست",
                             u"شماره تماس شما با موفقیت ثبت شد"};
    return texts;
}

QString UserProfileUpdatePhoneNumberPanel::validated(const QString& address) const {
    return Utility::IsValidPhone(address);
}

QCoro::Task<ApiResult<OtpSendResponse>> UserProfileUpdatePhoneNumberPanel::send(QString address) {
    // Nothing is left to do after the answer, so the task is passed on as it is and requestCode
    // awaits it.
    return VelkManager::Instance()->tokenApi->SendBindPhoneOtpAsync(address);
}

QCoro::Task<ApiResult<NoValue>> UserProfileUpdatePhoneNumberPanel::verify(int code) {
    return VelkManager::Instance()->tokenApi->VerifyBindPhoneOtpAsync(code);
}

void UserProfileUpdatePhoneNumberPanel::tell(const char* event) const {
    // Puts a prefix before the shared event names: "panel_opened" becomes
    // "lottery_phone_panel_opened".
    AnalyticsManager::LogEvent(QStringLiteral("lottery_phone_") + QLatin1String(event));
}

void UserProfileUpdatePhoneNumberPanel::OnClickClose() {
    // The callback also runs when the user closes without a proof. It gets no argument, so its
    // receiver must find out for itself whether a number is there.
    if (VerifyOtpButtonCallBack) VerifyOtpButtonCallBack();
    AddressPanel::OnClickClose();
}
