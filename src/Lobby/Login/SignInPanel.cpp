#include "Lobby/Login/SignInPanel.h"

#include "Core/App/VelkManager.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Pages/Wanted.h"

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
    const auto run = [self = host::Ref<SignInPanel>(this), work = std::move(work)]() -> QCoro::Task<> {
        const auto done = qScopeGuard([&self] {
            if (self) self->setBusy(false);
        });
        co_await work();
    };
    host::detach(run, "sign-in");
}

std::shared_ptr<User> SignInPanel::startAttempt() {
    auto user = std::make_shared<User>();
    user->DeviceGuid = DeviceIdentity::GetOrCreate();
    VelkManager::Instance()->userData->user = user;
    return user;
}

bool SignInPanel::wasReturnPressed() {
    const auto* input = host::Input::instance();
    return input && (input->wentDown(Qt::Key_Return) || input->wentDown(Qt::Key_Enter));
}

QCoro::Task<> SignInPanel::ActionAfterVerify() {
    VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<UserData> data = root->userData;
    const std::shared_ptr<User> user = co_await whileAlive(this, root->userApi->GetMeAsync());
    if (user) data->user = user;
    if (!data->user) data->user = std::make_shared<User>();
    if (data->token) data->user->Id = data->token->UserId;

    const DateTime now(host::FrameLoop::instance()->clock().utcTicks(), DateTime::Kind::Utc);
    const bool isKnown = user && now - user->RegisterDateTime > TimeSpan(TimeSpan::TicksPerHour);
    if (!isKnown) {
        co_await whileAlive(this, neighbours::showAndWait(PanelType::PanelUserProfilePicChoice203));
        co_await whileAlive(this, neighbours::showAndWait(PanelType::PanelProfileUpdateUsername204));
    }
    uiManager->ShowPanel(PanelType::PanelFirstLoading10);
}
