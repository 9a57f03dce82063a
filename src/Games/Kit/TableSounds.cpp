#include "Games/Kit/TableSounds.h"

#include "Host/Random/SystemRandom.h"
#include "UI/Sound/SoundManager.h"

host::AudioClipPtr TableSounds::clip(const QString& name) {
    return host::AudioClip::load(QStringLiteral(":/assets/sounds/%1.wav").arg(name));
}

void TableSounds::onCreated() {
    m_sounds = object()->add<host::AudioSource>();
    m_music = object()->add<host::AudioSource>();
}

void TableSounds::onDestroyed() {
    SoundManager* shared = SoundManager::Instance();
    if (!m_playsSharedMusic || !shared) return;
    // The lobby's own again
    if (shared->shuffle)
        shared->PlayBackgroundMusicShuffle();
    else
        shared->PlayBackgroundMusic(shared->startMusicType);
}

void TableSounds::Play(const host::AudioClipPtr& clip, double pitchVariation) {
    if (!clip) return;
    if (SoundManager* shared = SoundManager::Instance()) {
        shared->Play(clip, 1, float(pitchVariation));
        return;
    }
    m_sounds->setPitch(1 + (2 * host::systemRandom().unit() - 1) * pitchVariation);
    m_sounds->playOnce(clip);
}

void TableSounds::PlayMusic(const host::AudioClipPtr& clip) {
    if (!clip) return;
    if (SoundManager* shared = SoundManager::Instance()) {
        shared->PlayBackgroundMusic(clip, 1, true, true);
        m_playsSharedMusic = true;
        return;
    }
    m_music->setClip(clip);
    m_music->loop = true;
    m_music->play();
}
