/*
 * Lets QML trigger a banner reward and a refresh of the attention badge by hand, both looked up
 * anew at the call.
 */
#pragma once

#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Scene/Scenes.h"
#include "Lobby/Rewards/AdNetworkManager.h"

//! For developers: what no page of the rewards asks for.
class RewardAids : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    using QObject::QObject;

    Q_INVOKABLE void showBanner() {
        // Without a manager or its model the call does nothing.
        if (const auto* ads = AdNetworkManager::find(); ads && ads->adNetworkModel)
            ads->adNetworkModel->BannerAdReward(ads->BannerPlaceIndex);
    }
    Q_INVOKABLE void refreshBadge() {
        if (auto* badge = host::Scenes::instance()->find<DailyRewardsAttentionIndicator>(true))
            badge->RefreshFromContextMenu();
    }
};
