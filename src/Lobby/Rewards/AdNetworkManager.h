#pragma once

#include "Host/Scene/Ref.h"
#include "Lobby/Rewards/AdNetwork.h"

#include <memory>

//! Keeps the app's one rewarded placement ready and passes on what the ad network tells of it.
class AdNetworkModel : public QObject {
    Q_OBJECT

public:
    AdNetworkModel(AdNetwork* network, const QString& appId, const QString& placement);

    //! Loads a banner, and shows it when it is there.
    void BannerAdReward(const QString& BANNER_ID);

    const QString AppId;
    QString bannerAd; //!< the placement of the banner, when one was made
    //! Whose `rewardedClosed` tells whether a video was seen to its end.
    const host::Ref<AdNetwork> listener;

private:
    static void OnError(const QString& placement, const QString& reason);
    void OnBannerAdLoaded(const QString& placement);
};

//! The app's way to rewarded videos, reached through the app root.
class AdNetworkManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(AdNetwork* network MEMBER network)

public:
    using SceneComponent::SceneComponent;
    //! The app root's; null while there is none.
    static AdNetworkManager* find();

    //! Shows a video; while none is ready, a loading overlay that the user can leave.
    void ShowAd();

    AdNetwork* network = nullptr;
    // Ids that the ad network gave to this app; a release sets its own
    QString AppId = qEnvironmentVariable("VELK_AD_APP_ID", "00000000-0000-0000-0000-000000000001");
    QString BannerPlaceIndex =
        qEnvironmentVariable("VELK_AD_BANNER_ID", "00000000-0000-0000-0000-000000000003");
    const QString PLACEMENT_ID =
        qEnvironmentVariable("VELK_AD_VIDEO_ID", "00000000-0000-0000-0000-000000000002");
    std::unique_ptr<AdNetworkModel> adNetworkModel;

protected:
    void onCreated() override;
};
