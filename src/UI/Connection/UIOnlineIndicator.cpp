#include "UI/Connection/UIOnlineIndicator.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Game.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Motion/Tween.h"
#include "Logging/VelkLog.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"

static constexpr double ShortlyOnlineSeconds = 5;
static constexpr double HoldsAfterSeconds = 3;

using host::Ease;
namespace tween = host::tween;

void UIOnlineIndicator::onShown() {
    auto* check = NetworkConnectionCheck::Instance();
    if (!check) return;
    connect(check, &NetworkConnectionCheck::OnOnline, this, &UIOnlineIndicator::HandleOnline);
    connect(check, &NetworkConnectionCheck::OnOffline, this, &UIOnlineIndicator::HandleOffline);
    if (check->IsOnline())
        HandleOnline();
    else
        HandleOffline();
}

void UIOnlineIndicator::onHidden() {
    if (auto* check = NetworkConnectionCheck::Instance()) check->disconnect(this);
}

void UIOnlineIndicator::swap(host::SceneObject* shown, host::SceneObject* hidden) {
    if (hidden) hidden->setActive(false);
    if (!shown) return;
    shown->setActive(true);
    // A movement that is cut off must not leave the icon askew
    tween::complete(shown);
    tween::fade(shown, 1, 0.2);
}

void UIOnlineIndicator::HandleOnline() {
    swap(iconOnline, iconOffline);
    if (iconOnline) tween::punchScale(iconOnline, 0.1, 0.3, 8, 1);
}

void UIOnlineIndicator::HandleOffline() {
    swap(iconOffline, iconOnline);
    if (iconOffline) tween::shake(iconOffline, {15, 0}, 0.45, 18, 90);
}

void OnlineModeGame::onStarted() { startRoutine(begin()); }

host::Routine OnlineModeGame::begin() {
    co_await host::until([] { return NetworkConnectionCheck::Instance() != nullptr; });
    if (!reconnectPanel) co_return;
    reconnectPanel->setActive(false);
    reconnectPanel->setOpacity(0);
    const VelkManager* root = VelkManager::Instance();
    const auto game = root && root->gamesManager ? root->gamesManager->ActiveGame : nullptr;
    if (!game || game->GameMode != quint8(TypeRunGame::MultiplayerOnlineRealtime)) co_return;

    auto* check = NetworkConnectionCheck::Instance();
    connect(check, &NetworkConnectionCheck::OnOffline, this, &OnlineModeGame::noteOffline);
    connect(check, &NetworkConnectionCheck::OnOnline, this, &OnlineModeGame::noteOnline);
    if (!check->IsOnline()) ShowReconnect();
}

void OnlineModeGame::onHidden() {
    if (auto* check = NetworkConnectionCheck::Instance()) check->disconnect(this);
}

void OnlineModeGame::noteOffline() {
    m_wasShort = m_onlineSince && host::unscaledNow() - *m_onlineSince < ShortlyOnlineSeconds;
    if (m_hiding.isRunning())
        m_hiding.stop(); // the cover is still there
    else
        ShowReconnect();
}

void OnlineModeGame::noteOnline() {
    m_onlineSince = host::unscaledNow();
    m_hiding = startRoutine([this] { return hideOnceItHolds(); });
}

host::Routine OnlineModeGame::hideOnceItHolds() {
    if (m_wasShort) co_await host::realSeconds(HoldsAfterSeconds);
    HideReconnect();
}

void OnlineModeGame::ShowReconnect() {
    m_isWanted = true;
    if (isAnimating) return;
    isAnimating = true;
    VelkLog::Log("ShowPanel");
    reconnectPanel->setActive(true);
    reconnectPanel->setOpacity(0);
    tween::fade(reconnectPanel, 1, 0.35).owner(this).onComplete([this] {
        AnimateChildren();
        isAnimating = false;
        if (!m_isWanted) HideReconnect();
    });
}

void OnlineModeGame::HideReconnect() {
    m_isWanted = false;
    if (isAnimating) return;
    isAnimating = true;
    VelkLog::Log("HidePanel");
    tween::fade(reconnectPanel, 0, 0.25).owner(this).onComplete([this] {
        reconnectPanel->setActive(false);
        for (host::SceneObject* child : reconnectPanel->childObjects()) {
            tween::kill(child);
            child->setOpacity(0);
        }
        isAnimating = false;
        if (m_isWanted) ShowReconnect();
    });
}

void OnlineModeGame::AnimateChildren() {
    for (host::SceneObject* child : reconnectPanel->childObjects()) {
        tween::kill(child);
        child->setScale(1);
        child->setOpacity(0);
        tween::fade(child, 1, 1).pingPong();
        tween::punchScale(child, 0.07, 0.35, 10, 1);
    }
}
