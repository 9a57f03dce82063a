#include "UI/Connection/ReturnOnline.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AppApi.h"
#include "Network/Socket/Services/SocketService.h"
#include "UI/Pages/InSight.h"
#include "UI/Panels/UiManager.h"

#include <algorithm>

// A server may answer and yet let nobody in. Each start that leads back here makes the next one later
static double s_pause = 0;

static Network::ConnectionState connection() {
    return Network::SocketService::IsInitialized() ? Network::SocketService::Instance().State().CurrentState()
                                                   : Network::ConnectionState::Disconnected;
}

void ReturnOnline::onShown() {
    s_pause = std::clamp(s_pause, firstPause, longestPause);
    startRoutine(watch());
}

void ReturnOnline::TryNow() {
    s_pause = 0;
    VelkManager::Instance()->uiManager->ShowPanel(PanelType::PanelFirstLoading10);
}

host::Routine ReturnOnline::watch() {
    while (true) {
        co_await host::realSeconds(s_pause);
        if (connection() == Network::ConnectionState::Authenticated) s_pause = firstPause;
        if (connection() != Network::ConnectionState::Disconnected || !mayLeave()) continue;
        const auto answer = host::share(returnIfServerIsBack());
        const auto isDone = [answer] { return answer.isDone(); };
        co_await host::until(isDone);
    }
}

QCoro::Task<> ReturnOnline::returnIfServerIsBack() {
    const auto api = VelkManager::Instance()->appApi;
    const bool isBack = co_await whileAlive(this, api->CheckInternetConnectionAsync());
    if (!isBack || !isShown() || !mayLeave()) co_return;
    VelkLog::Info(QStringLiteral("The server answers again"));
    s_pause = std::min(2 * s_pause, longestPause);
    emit leaving();
    VelkManager::Instance()->uiManager->ShowPanel(PanelType::PanelFirstLoading10);
}

bool ReturnOnline::mayLeave() const { return isInSight(object()) && !isUserTouching() && !isUserWriting(); }
