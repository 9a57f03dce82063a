#include "Network/Socket/Services/SocketBootstrap.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Game.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/RoomApi.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Network/Socket/Services/SocketService.h"
#include "Storage/GamesManager.h"

namespace Network {

static host::Ref<SocketBootstrap> theSocketBootstrap;

static QCoro::Task<TokenAccess::Answer> refresh(QString refreshToken, host::CancellationToken cancellation) {
    TokenApi api(VelkManager::Instance()); // an object of its own: the answer may come after the root's end
    const auto result = co_await api.RequestRefresh(refreshToken, cancellation);
    TokenAccess::Answer answer{.cancelled = result.ErrorKind() == ApiErrorKind::Cancelled};
    if (result.IsSuccess() && result.Value()) answer.token = result.Value()->ToToken();
    co_return answer;
}

//! The tokens of the app root.
static TokenAccess shippedTokens() {
    return {.userData =
                [] {
                    const VelkManager* root = VelkManager::Instance();
                    return root ? root->userData : nullptr;
                },
            .requestRefresh = &refresh,
            .applyTokenPair =
                [](const Token& token) { AuthSession::ApplyTokenPair(VelkManager::Instance(), token); }};
}

void SocketBootstrap::onCreated() {
    if (theSocketBootstrap && theSocketBootstrap != this) {
        VelkLog::Warning(
            QStringLiteral("[SocketBootstrap] Duplicate instance detected — destroying duplicate without "
                           "shutting down active socket."));
        object()->remove();
        return;
    }
    theSocketBootstrap = this;
    m_runsService = true;
    object()->survivesSceneLoads = true;
    if (!networkConfig && VelkManager::Instance()) networkConfig = VelkManager::Instance()->networkConfig;
    initializeSocket();
}

void SocketBootstrap::initializeSocket() {
    const auto fail = [](const QString& why) { VelkLog::Error(why); };
    if (!networkConfig) return fail(QStringLiteral("NetworkConfigAsset not assigned!"));
    if (!socketConfig) return fail(QStringLiteral("SocketConfigAsset not assigned!"));
    if (!socketConfig->config)
        return fail(QStringLiteral("[SocketBootstrap] SocketConfig.config is missing."));
    const ServerEnvironmentConfig* environment = networkConfig->ActiveEnvironment();
    if (!environment)
        return fail(QStringLiteral("[SocketBootstrap] Active environment or socket endpoint is missing."));
    if (SocketService::IsInitialized()) return;

    SocketConfig config = socketConfig->config->Clone();
    QString error;
    if (!ServerEndpoint::TryBuildWebSocketUrl(environment->Socket.FullUrl(), QStringLiteral("Echo"),
                                              config.Url, error))
        return fail(QStringLiteral("[SocketBootstrap] ") + error);
    SocketService::Initialize(config, this, {.tokens = shippedTokens()});
    connect(&SocketService::Instance(), &SocketService::OnReconnectFailed, this,
            &SocketBootstrap::onConnectionGivenUp);
    onEachConnection(this, [this] { m_wasConnected = true; });
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] { m_wasConnected = false; });
    connect(&SocketService::Instance(), &SocketService::OnTakenOver, this, [this] { m_isTakenOver = true; });
    VelkLog::Log(QStringLiteral("SocketService initialized"));
}

void SocketBootstrap::onFrame() {
    if (!SocketService::IsInitialized()) return;
    try {
        SocketService::Instance().Update();
    } catch (const std::exception& error) {
        VelkLog::Error(QStringLiteral("[SocketBootstrap] Error updating socket service: ") + error.what());
    }
    // Whoever signs in takes it back, or leaves it for another
    if (SocketService::Instance().State().CurrentState() != ConnectionState::Disconnected)
        m_isTakenOver = false;
    if (m_isUiOutdated && !m_isTakenOver) startUiOver();
}

void SocketBootstrap::onPause(bool paused) {
    if (!paused) probe();
}

void SocketBootstrap::onFocus(bool focused) {
    if (focused) probe();
}

void SocketBootstrap::probe() {
    if (isShown() && SocketService::IsInitialized()) SocketService::Instance().ProbeConnectionAfterResume();
}

bool SocketBootstrap::isPlaying() {
    const host::Scenes* scenes = host::Scenes::instance();
    return scenes && scenes->count() > 1;
}

bool SocketBootstrap::isPlayingOffline() {
    if (!isPlaying()) return false;
    const VelkManager* root = VelkManager::Instance();
    const auto game = root && root->gamesManager ? root->gamesManager->ActiveGame : nullptr;
    constexpr int Offline = int(TypeRunGame::Single) | int(TypeRunGame::MultiplayerOfflineBot) |
                            int(TypeRunGame::MultiplayerOfflineGroup);
    return game && game->GameMode.value_or(0) & Offline;
}

void SocketBootstrap::continueHere() {
    m_isTakenOver = false;
    startUiOver();
}

void SocketBootstrap::onConnectionGivenUp() {
    if (m_wasConnected) {
        const bool isInMatch = isPlaying() && !isPlayingOffline();
        startUiOver();
        if (isInMatch) emit matchLost();
        return;
    }
    // The user has lost nothing, and may have gone on without it: it comes by itself once the server is there
    host::detach(connectAgain(), QStringLiteral("connection"));
}

QCoro::Task<> SocketBootstrap::connectAgain() {
    VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData || !root->userData->token) co_return;
    const QString asked = root->userData->token->AccessToken;
    // The socket server doesn't tell an ended login from other troubles; any question to the web API does
    const auto answer = co_await whileAlive(this, root->roomApi->GetCurrentAsync());
    const std::optional<Token> token = root->userData->token;
    // Whoever has signed in meanwhile connects by himself
    if (!m_runsService || !token || token->AccessToken != asked ||
        SocketService::Instance().State().CurrentState() != ConnectionState::Disconnected)
        co_return;
    if (answer.HttpStatus() == 401)
        startUiOver();
    else
        AuthSession::ReconnectEcho(root, token);
}

void SocketBootstrap::startUiOver() {
    VelkManager* root = VelkManager::Instance();
    if (!root || !root->uiManager) return;
    if (isPlaying()) {
        m_isUiOutdated = isPlayingOffline();
        if (m_isUiOutdated) return;
        root->SceneManage->UnloadLastScene();
    }
    m_isUiOutdated = m_wasConnected = false;
    VelkLog::Log(QStringLiteral("HandleSocketReconnectFailed Velk Reload"));
    root->uiManager.get()->InitializeUi();
}

void SocketBootstrap::shutDown() {
    if (!std::exchange(m_runsService, false) || !SocketService::IsInitialized()) return;
    SocketService::Instance().disconnect(this);
    SocketService::Shutdown();
}

} // namespace Network
