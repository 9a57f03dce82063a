#include "Lobby/Invites/UserProfileReferralCodePanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Invites/ReferralController.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "Network/Api/WebApiClient/ReferralEligibility.h"
#include "Network/Api/WebApiClient/ReferralErrorParser.h"
#include "Network/Api/WebApiClient/ReferralPendingCode.h"
#include "UI/Popups/LoadingScope.h"

using namespace Velk::Model::Referral;

static constexpr double NoticeSeconds = 3;

static void tell(const char* event) {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileReferralCodePanel:") + QLatin1String(event));
}

static void notify(const QString& text) {
    PopupManager::Instance()->ShowNotification(NotificationRequest({}, text, NoticeSeconds));
}

void UserProfileReferralCodePanel::onShown() {
    tell("Start");
    setBusy(false);
    showMessage({});
    m_code = ReferralPendingCode::PeekNormalized();
    emit codeChanged();
    if (!ReferralEligibility::ShouldShowCodeEntry(referral::currentUserId())) close();
}

void UserProfileReferralCodePanel::onHidden() {
    applyCts.cancel();
    setBusy(false);
}

void UserProfileReferralCodePanel::setCode(const QString& code) {
    if (m_code == code) return;
    m_code = code;
    emit codeChanged();
    if (!requestInFlight) showMessage({});
}

void UserProfileReferralCodePanel::showMessage(const QString& message) {
    if (m_message == message) return;
    m_message = message;
    emit messageChanged();
}

void UserProfileReferralCodePanel::setBusy(bool busy) {
    if (requestInFlight == busy) return;
    requestInFlight = busy;
    emit isBusyChanged();
}

void UserProfileReferralCodePanel::close() {
    const auto callback = std::exchange(closedCallback, {});
    object()->setActive(false);
    if (callback) callback();
}

void UserProfileReferralCodePanel::CancelButton() {
    tell("CancelButton");
    tell("End");
    close();
}

void UserProfileReferralCodePanel::ConfirmButton() {
    if (requestInFlight) return;
    showMessage({});
    const QString code = InviteCode::Normalize(m_code);
    if (code.isEmpty()) {
        showMessage(ReferralErrorParser::ToFa(InviteErrorCodes::UnknownCode));
        return;
    }
    setCode(code);
    host::detach(confirm(), "referral code");
}

QCoro::Task<> UserProfileReferralCodePanel::confirm() {
    VelkManager* root = VelkManager::Instance();
    const auto api = root->inviteApi ? root->inviteApi : std::make_shared<InviteApi>(root);
    const LoadingScope loading("Loading...");
    setBusy(true);
    applyCts = host::CancellationSource();
    const host::CancellationToken token = applyCts.token();
    tell("ConfirmButton");
    auto asking = api->ApplyReferralCodeAsync(m_code, token);
    const auto result = co_await whileAlive(this, std::move(asking));
    // Another showing has its own request
    if (token.isCancelled() || !isShown()) co_return;
    if (!result.IsSuccess()) {
        setBusy(false);
        HandleFailure(result);
        co_return;
    }
    ReferralPendingCode::Clear();
    ReferralEligibility::HideCodeEntry(referral::currentUserId());
    co_await whileAlive(this, referral::reloadFriendRequests());
    if (token.isCancelled()) co_return;
    notify("کد معرفی با موفقیت ثبت شد");
    tell("Done");
    tell("End");
    close();
}

void UserProfileReferralCodePanel::HandleFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    const bool isFinal = ReferralErrorParser::ShouldHideCodeEntryPermanently(result);
    if (isFinal) ReferralEligibility::HideCodeEntry(referral::currentUserId());
    const QString message = ReferralErrorParser::ToFa(result);
    showMessage(message);
    tell("Fail");
    if (!isFinal) return;
    notify(message);
    tell("End");
    close();
}
