#pragma once

#include "Host/Scene/Ref.h"
#include "Lobby/Rewards/AdNetwork.h"

#include <memory>

//! Keeps the app's one rewarded placement ready and passes on what the ad network tells of it.
class AdNetworkModel : public QObject {
    Q_OBJECT

public:
    AdNetworkModel(AdNetwork* network, const QString& appId, const QString& placement);

    const QString AppId;
    //! Whose `rewardedClosed` tells whether a video was seen to its end.
    const host::Ref<AdNetwork> listener;

private:
    static void OnError(const QString& placement, const QString& reason);
};

//! The app's way to rewarded videos, reached through the app root.
class AdNetworkManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(AdNetwork* network MEMBER network)
    // Ids that the ad network gave to this app
    Q_PROPERTY(QString appId MEMBER AppId)
    Q_PROPERTY(QString placementId MEMBER PLACEMENT_ID)

public:
    using SceneComponent::SceneComponent;
    //! The app root's; null while there is none.
    static AdNetworkManager* find();

    //! Shows a video; while none is ready, a loading overlay that the user can leave.
    void ShowAd();

    AdNetwork* network = nullptr;
    QString AppId, PLACEMENT_ID;
    std::unique_ptr<AdNetworkModel> adNetworkModel;

protected:
    void onCreated() override;
};
