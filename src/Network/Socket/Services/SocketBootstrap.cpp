#include "Network/Socket/Services/SocketBootstrap.h"

#include "Core/App/VelkManager.h"
#include "Host/Scene/Ref.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Network/Socket/Services/SocketService.h"
#include "UI/Panels/UiManager.h"

namespace Network {

static host::Ref<SocketBootstrap> s_instance;

//! The account as the connection sees it: its tokens, and how they are renewed.
static TokenAccess tokensOf(VelkManager* root) {
    const host::Ref<VelkManager> kept = root;
    TokenAccess access;
    access.userData = [kept] { return kept ? kept->userData : nullptr; };
    access.requestRefresh = [kept](QString refreshToken,
                                   host::CancellationToken ct) -> QCoro::Task<TokenAccess::Answer> {
        const auto api = kept ? kept->tokenApi : nullptr;
        if (!api) co_return TokenAccess::Answer{};
        const auto result = co_await api->RequestRefresh(refreshToken, ct);
        TokenAccess::Answer answer;
        answer.cancelled = result.ErrorKind() == ApiErrorKind::Cancelled;
        if (result.Value()) answer.token = result.Value()->ToToken();
        co_return answer;
    };
    access.applyTokenPair = [kept](const Token& token) {
        if (kept) AuthSession::ApplyTokenPair(kept.get(), token);
    };
    return access;
}

void SocketBootstrap::onCreated() {
    if (s_instance && s_instance != this)
        VelkLog::Warning(
            "[SocketBootstrap] Duplicate instance detected — destroying duplicate without shutting "
            "down active socket.");
    if (!host::claimSingleton(s_instance, this)) {
        m_isShutDown = true;
        return;
    }
    object()->survivesSceneLoads = true;
    initialise();
}

void SocketBootstrap::initialise() {
    VelkManager* root = VelkManager::Instance();
    if (!root || !root->networkConfig) return VelkLog::Error("NetworkConfigAsset not assigned!");
    if (!root->networkConfig->ActiveEnvironment())
        return VelkLog::Error("[SocketBootstrap] Active environment or socket endpoint is missing.");
    if (SocketService::IsInitialized()) return;

    SocketConfig config = SocketConfigAsset::Shipped()->config->Clone();
    QString error;
    if (!ServerEndpoint::TryBuildWebSocketUrl(root->networkConfig->FullSocketUrl(), "Echo", config.Url,
                                              error))
        return VelkLog::Error("[SocketBootstrap] " + error);
    SocketService::Initialize(config, this, {.tokens = tokensOf(root), .transport = nullptr});
    VelkLog::Log("SocketService initialized");
    connect(&SocketService::Instance(), &SocketService::OnReconnectFailed, this, [] {
        VelkLog::Log("HandleSocketReconnectFailed Velk Reload");
        if (UiManager* panels = UiManager::Instance()) panels->InitializeUi();
    });
}

void SocketBootstrap::onFrame() {
    if (SocketService::IsInitialized()) SocketService::Instance().Update();
}

void SocketBootstrap::probe() {
    if (!m_isShutDown && SocketService::IsInitialized())
        SocketService::Instance().ProbeConnectionAfterResume();
}

void SocketBootstrap::onPause(bool paused) {
    if (!paused) probe();
}

void SocketBootstrap::onFocus(bool focused) {
    if (focused) probe();
}

void SocketBootstrap::shutDown() {
    if (std::exchange(m_isShutDown, true)) return;
    SocketService::Shutdown();
}

} // namespace Network
