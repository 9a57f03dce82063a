#include "Lobby/Rewards/AdNetworkManager.h"

#include "Core/App/VelkManager.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/PopupManager.h"

AdNetworkModel::AdNetworkModel(AdNetwork* network, const QString& appId, const QString& placement)
    : AppId(appId), listener(network) {
    connect(network, &AdNetwork::failed, this, &AdNetworkModel::OnError);
    connect(network, &AdNetwork::bannerLoaded, this, &AdNetworkModel::OnBannerAdLoaded);
    network->configure(appId);
    network->prepareRewardedAd(placement);
}

void AdNetworkModel::OnError(const QString& placement, const QString& reason) {
    VelkLog::Log("placement: " + placement + " error: " + reason);
}

void AdNetworkModel::BannerAdReward(const QString& BANNER_ID) {
    bannerAd = BANNER_ID;
    if (listener) listener->loadBanner(BANNER_ID);
}

void AdNetworkModel::OnBannerAdLoaded(const QString& placement) {
    if (placement == bannerAd) listener->showBanner(placement);
}

AdNetworkManager* AdNetworkManager::find() {
    const VelkManager* root = VelkManager::Instance();
    return root ? qobject_cast<AdNetworkManager*>(root->adiveryManager.data()) : nullptr;
}

void AdNetworkManager::onCreated() {
    if (VelkManager* root = VelkManager::Instance()) root->adiveryManager = this;
    if (network) adNetworkModel = std::make_unique<AdNetworkModel>(network, AppId, PLACEMENT_ID);
}

void AdNetworkManager::ShowAd() {
    if (network && network->isLoaded(PLACEMENT_ID)) {
        network->showAd(PLACEMENT_ID);
        return;
    }
    LoadingRequest waiting("در حال بارگذاری ...");
    const auto leave = [waiting] { PopupManager::Instance()->HideLoading(waiting); };
    waiting.SetCancellable(true).SetCancelCallback({this, leave});
    PopupManager::Instance()->ShowLoading(waiting);
}
