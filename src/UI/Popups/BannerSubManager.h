/*
 * Feeds banner requests into the shared exclusive queue, where the fixed false makes a second
 * banner wait until the first has finished hiding.
 */
#pragma once

#include "UI/Popups/BannerPopup.h"
#include "UI/Popups/ExclusiveSubManager.h"
#include "UI/Popups/PopupSoundManager.h"

//! Shows banners one at a time.
class BannerSubManager final : public ExclusiveSubManager<BannerPopup, BannerRequest> {
public:
    explicit BannerSubManager(PopupContext& context)
        : ExclusiveSubManager(context.exclusiveGroup, false, context.bannerTemplate, context.bannerContainer,
                              context.bannerPool) {}
    // Still true during the hide animation, since a banner leaves the list after it.
    bool HasActiveBanner() const { return !shown.empty(); }

private:
    void playShowSound() override { PopupSoundManager::Instance()->PlayBannerShow(); }
    void playHideSound() override { PopupSoundManager::Instance()->PlayBannerHide(); }
};
