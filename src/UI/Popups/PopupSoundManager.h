#pragma once

#include "Host/Audio/AudioSource.h"
#include "UI/Popups/PopupSoundConfig.h"

#include <array>

//! Plays the popup system's own short sounds, at most five at once. The user's sound switch does not reach
//! them.
class PopupSoundManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    //! Made on first use.
    static PopupSoundManager* Instance();

    //! Without one everything is silent.
    void SetConfig(PopupSoundConfig* config) { soundConfig = config; }
    //! Cuts off the oldest sound when five play already. False when there was nothing to hear.
    bool PlaySound(const host::AudioClipPtr& clip, double volume);

    bool PlayDialogShow() { return play(&Config::dialogShowSound, &Config::dialogVolume); }
    bool PlayDialogHide() { return play(&Config::dialogHideSound, &Config::dialogVolume); }
    bool PlayDialogConfirm() { return play(&Config::dialogConfirmSound, &Config::dialogVolume); }
    bool PlayDialogCancel() { return play(&Config::dialogCancelSound, &Config::dialogVolume); }
    bool PlayToastSound(ToastType type);
    bool PlayNotificationShow() { return play(&Config::notificationShowSound, &Config::notificationVolume); }
    bool PlayNotificationHide() { return play(&Config::notificationHideSound, &Config::notificationVolume); }
    bool PlayNotificationClick() {
        return play(&Config::notificationClickSound, &Config::notificationVolume);
    }
    bool PlayLoadingShow() { return play(&Config::loadingShowSound); }
    bool PlayLoadingHide() { return play(&Config::loadingHideSound); }
    bool PlayBannerShow() { return play(&Config::bannerShowSound, &Config::bannerVolume); }
    bool PlayBannerHide() { return play(&Config::bannerHideSound, &Config::bannerVolume); }
    bool PlayBannerClick() { return play(&Config::bannerClickSound, &Config::bannerVolume); }
    bool PlayButtonClick() { return play(&Config::buttonClickSound, &Config::buttonVolume); }
    bool PlayBackgroundClick() { return play(&Config::backgroundClickSound, &Config::buttonVolume); }

    bool IsMuted = false;

protected:
    void onCreated() override;

private:
    using Config = PopupSoundConfig;
    //! The master's volume alone unless a kind's is given.
    bool play(QUrl Config::*sound, double Config::*volume = nullptr);

    QPointer<PopupSoundConfig> soundConfig;
    std::array<host::AudioSource*, 5> audioSourcePool{};
    size_t currentSourceIndex = 0;
};
