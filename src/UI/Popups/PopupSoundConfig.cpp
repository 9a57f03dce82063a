/*
 * Chooses a toast's sound and loads clips through a cache keyed by URL; an empty URL gives null.
 */
#include "UI/Popups/PopupSoundConfig.h"

QUrl PopupSoundConfig::GetToastSound(ToastType type) const {
    QUrl own;
    if (type == ToastType::Success) own = toastSuccessSound;
    if (type == ToastType::Error) own = toastErrorSound;
    if (type == ToastType::Warning) own = toastWarningSound;
    if (type == ToastType::Info) own = toastInfoSound;
    return own.isEmpty() ? toastDefaultSound : own;
}

host::AudioClipPtr PopupSoundConfig::clip(const QUrl& url) {
    if (url.isEmpty()) return nullptr;
    const auto known = m_clips.constFind(url);
    if (known != m_clips.constEnd()) return *known;
    // Whatever load gives is kept, even null, so a URL that failed isn't tried again.
    return *m_clips.insert(url,
                           host::AudioClip::load(url.isLocalFile() ? url.toLocalFile() : url.toString()));
}
