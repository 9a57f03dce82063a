#pragma once

#include "Host/Audio/AudioSource.h"

//! A game's sounds and music: through the app's sound service or, where there is none, through sources of its
//! own.
class TableSounds : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;

    //! A packaged clip, such as `games/Dice`.
    static host::AudioClipPtr clip(const QString& name);

    //! The pitch strays by up to `pitchVariation` either way.
    void Play(const host::AudioClipPtr& clip, double pitchVariation = 0.1);
    void PlayMusic(const host::AudioClipPtr& clip);

protected:
    void onCreated() override;
    void onDestroyed() override;

private:
    host::AudioSource* m_sounds = nullptr;
    host::AudioSource* m_music = nullptr;
    bool m_playsSharedMusic = false;
};
