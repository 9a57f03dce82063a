#pragma once

#include "Host/Scene/SceneComponent.h"

//! Videos of an ad network outside that pay a reward when they are seen to the end. `placement` names one of
//! its places for ads.
class AdNetwork : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of all ad networks")

public:
    using SceneComponent::SceneComponent;

    virtual void configure(const QString& appId) = 0;
    //! Loads a video ahead of time.
    virtual void prepareRewardedAd(const QString& placement) = 0;
    virtual bool isLoaded(const QString& placement) const = 0;
    virtual void showAd(const QString& placement) = 0;
    //! A banner of the default size and place; `bannerLoaded` tells when it can be shown.
    virtual void loadBanner(const QString& placement) = 0;
    virtual void showBanner(const QString& placement) = 0;

signals:
    void bannerLoaded(const QString& placement);
    void failed(const QString& placement, const QString& reason);
    void rewardedLoaded(const QString& placement);
    void rewardedClosed(const QString& placement, bool isRewarded);
};
