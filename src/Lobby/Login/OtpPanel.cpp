#include "Lobby/Login/OtpPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "UI/Panels/UiManager.h"

void OtpPanel::onCreated() {
    // What is being corrected isn't wrong any more
    connect(this, &OtpPanel::entriesChanged, this, [this] { setError({}); });
}

void OtpPanel::onShown() {
    phone = email = QString("");
    byEmail = false;
    const auto user = VelkManager::Instance()->userData->user;
    // The record of an attempt to sign in has no id, and tells nothing
    if (user && user->Id != 0) m_losesAccount = user->PhoneNumber.isEmpty() && user->Email.isEmpty();
    emit entriesChanged();
    AnalyticsManager::LogEvent("OtpPanel:Start");
}

void OtpPanel::onFrame() {
    if (wasReturnPressed()) SendDataAndGetOtp();
}

void OtpPanel::ShowFirstPanel() {
    AnalyticsManager::LogEvent("OtpPanel:BackButton");
    uiManager->ShowPanel(PanelType::PanelLogin11);
}

void OtpPanel::ShowPanelPrivacy() {
    AnalyticsManager::LogEvent("OtpPanel:PanelPrivacyAndSecurity");
    uiManager->ShowPanel(PanelType::PanelPrivacyAndSecurity13);
}

void OtpPanel::SendDataAndGetOtp() {
    request([this] { return askForCode(); });
}

QCoro::Task<> OtpPanel::askForCode() {
    const std::shared_ptr<User> user = startAttempt();
    // Keyboards add a space to what they suggest
    const bool byPhone = !byEmail;
    QString& address = byPhone ? user->PhoneNumberNotConfirmed : user->EmailNotConfirmed;
    address = byPhone ? Utility::IsValidPhone(phone.trimmed()) : Utility::IsValidEmail(email.trimmed());
    if (address.isNull()) {
        VelkLog::Warning("خطایی بوجودآمده است.");
        setError(byPhone ? "شماره‌ی موبایل درست نیست" : "ایمیل درست نیست");
        co_return;
    }
    const GetOtpType type = byPhone ? GetOtpType::PhoneNumber : GetOtpType::EmailAddress;
    const auto api = VelkManager::Instance()->tokenApi;
    const QString refusal = co_await whileAlive(this, api->AskForOtp(type, address));
    if (!isShown()) co_return; // the user went elsewhere
    if (!refusal.isEmpty()) {
        setError(refusal);
        co_return;
    }
    AnalyticsManager::LogEvent(byPhone ? "OtpPanel:GetOtpPhoneButton" : "OtpPanel:GetOtpEmailButton");
    AnalyticsManager::LogEvent("OtpPanel:End");
    user->getOtpType = type;
    uiManager->ShowPanel(PanelType::PanelVerifyOtp14);
}

void PanelGuest::GuestLoginButtonClick() {
    request([this] { return signIn(); });
}

QCoro::Task<> PanelGuest::signIn() {
    const std::shared_ptr<User> user = startAttempt();
    const auto api = VelkManager::Instance()->tokenApi;
    if (co_await whileAlive(this, api->VerifyOtp(GetOtpType::guid, user))) {
        co_await ActionAfterVerify();
    } else {
        VelkLog::Warning("VerifyOtp Faild");
        setError("ورود انجام نشد. اتصالت را بررسی کن.");
    }
}
