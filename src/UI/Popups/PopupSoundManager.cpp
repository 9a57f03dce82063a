/*
 * Plays short sounds on five sources taken in turn. The play methods pick a URL and a volume from
 * the config, the config gives the clip, and PlaySound starts it, or returns false when muted or
 * without config, clip or source.
 */
#include "UI/Popups/PopupSoundManager.h"

#include "Host/Scene/AppWide.h"

static host::Ref<PopupSoundManager> thePopupSoundManager;

PopupSoundManager* PopupSoundManager::Instance() {
    return appWide(thePopupSoundManager, "PopupSoundManager");
}

void PopupSoundManager::onCreated() {
    // An instance that fails to claim the place gets no sources, so its PlaySound returns false.
    if (!claimSingleton(thePopupSoundManager, this)) return;
    keepAppWide(object());
    for (host::AudioSource*& source : audioSourcePool)
        source = object()->add<host::AudioSource>();
}

bool PopupSoundManager::PlaySound(const host::AudioClipPtr& clip, double volume) {
    host::AudioSource* source = audioSourcePool[currentSourceIndex];
    if (IsMuted || !clip || !soundConfig || !source) return false;
    // After index 4 comes 0; calls that play nothing don't use up a turn.
    currentSourceIndex = (currentSourceIndex + 1) % audioSourcePool.size();
    source->stop();
    source->setClip(clip);
    source->setVolume(volume);
    source->play();
    return true;
}

bool PopupSoundManager::play(QUrl Config::*sound, double Config::*volume) {
    if (!soundConfig) return false;
    return PlaySound(soundConfig->clip(soundConfig->*sound),
                     soundConfig->masterVolume * (volume ? soundConfig->*volume : 1));
}

bool PopupSoundManager::PlayToastSound(ToastType type) {
    if (!soundConfig) return false;
    return PlaySound(soundConfig->clip(soundConfig->GetToastSound(type)),
                     soundConfig->masterVolume * soundConfig->toastVolume);
}
