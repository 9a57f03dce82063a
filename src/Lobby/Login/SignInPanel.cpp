/*
 * Runs sign-in requests one at a time and lends the app a provisional user while a sign-in page is
 * shown. The attempt and the user it displaced are file-wide, so one page can start an attempt and
 * the next resume it. Hiding a page puts the earlier user back; ActionAfterVerify drops both
 * records first, which makes the new account permanent.
 */
#include "Lobby/Login/SignInPanel.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Input/Input.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Neighbours.h"

void SignInPanel::setBusy(bool busy) {
    if (m_busy == busy) return;
    m_busy = busy;
    emit busyChanged();
}

void SignInPanel::setError(const QString& error) {
    if (m_error == error) return;
    m_error = error;
    emit errorChanged();
}

void SignInPanel::request(std::function<QCoro::Task<>()> work) {
    if (m_busy) return;
    setBusy(true);
    setError({});
    // The guard clears busy on every way out of the work, also an early co_return, and does
    // nothing if the panel is gone by then.
    const auto run = [self = host::Ref<SignInPanel>(this), work = std::move(work)]() -> QCoro::Task<> {
        const auto done = qScopeGuard([&self] {
            if (self) self->setBusy(false);
        });
        co_await work();
    };
    host::detach(run, "sign-in");
}

static std::shared_ptr<User> s_attempt, s_userBefore;

static void suspendAttempt() {
    // The earlier user returns only if the attempt is still the current one; a user set by other
    // code meanwhile is left alone.
    const auto before = std::exchange(s_userBefore, nullptr);
    const VelkManager* root = VelkManager::Instance();
    if (before && root && root->userData && root->userData->user == s_attempt) root->userData->user = before;
}

std::shared_ptr<User> SignInPanel::startAttempt() {
    // Without this, a second attempt in a row would store the first attempt as the user to go back
    // to.
    suspendAttempt();
    s_attempt = std::make_shared<User>();
    s_attempt->DeviceGuid = DeviceIdentity::GetOrCreate();
    resumeAttempt();
    return s_attempt;
}

void SignInPanel::resumeAttempt() {
    std::shared_ptr<User>& current = VelkManager::Instance()->userData->user;
    // When the attempt is already current, a swap would overwrite s_userBefore with the attempt
    // itself and lose the real user.
    if (s_attempt && current != s_attempt) s_userBefore = std::exchange(current, s_attempt);
}

void SignInPanel::onHidden() { suspendAttempt(); }

bool SignInPanel::wasReturnPressed() {
    const auto* input = host::Input::instance();
    return input && (input->wentDown(Qt::Key_Return) || input->wentDown(Qt::Key_Enter));
}

void SignInPanel::BackButtonClick() {
    if (wayBack() == PanelType::PanelMainMenu20)
        PanelBase::BackButtonClick();
    else
        uiManager->ShowPanel(wayBack());
}

PanelType SignInPanel::wayBack() {
    // A newcomer may be here before the start is through
    return VelkManager::Instance()->userData->ServerGames.isNull() ? PanelType::PanelFirstLoading10
                                                                   : PanelType::PanelMainMenu20;
}

QCoro::Task<> SignInPanel::ActionAfterVerify() {
    VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<UserData> data = root->userData;
    s_attempt = s_userBefore = nullptr; // signed out by this
    const std::shared_ptr<User> user = co_await whileAlive(this, root->userApi->GetMeAsync());
    if (user) data->user = user;
    // The user of before is back if the page was left meanwhile
    const bool isAnother =
        data->user && data->user->Id != 0 && data->token && data->user->Id != data->token->UserId;
    // The token decides whose account this is: a record with another non-zero id gives way to an
    // empty one, which then gets the token's id.
    if (!data->user || isAnother) data->user = std::make_shared<User>();
    if (data->token) data->user->Id = data->token->UserId;

    // Registered more than an hour ago counts as known. Without a loaded account the two profile
    // pages are shown as well.
    const bool isKnown =
        user && Utility::GetUtcNow() - user->RegisterDateTime > TimeSpan(TimeSpan::TicksPerHour);
    if (!isKnown) {
        co_await whileAlive(this, neighbours::showAndWait(PanelType::PanelUserProfilePicChoice203));
        co_await whileAlive(this, neighbours::showAndWait(PanelType::PanelProfileUpdateUsername204));
    }
    uiManager->ShowPanel(PanelType::PanelFirstLoading10);
}
