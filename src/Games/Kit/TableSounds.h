#pragma once

#include "Host/Audio/AudioSource.h"

//! A game's sounds and music.
class TableSounds : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;

    //! One of a game's own clips: assets/sounds/<name>.wav.
    static host::AudioClipPtr clip(const QString& name);

    //! The pitch strays by up to `pitchVariation` either way.
    void Play(const host::AudioClipPtr& clip, double pitchVariation = 0.1);
    void PlayMusic(const host::AudioClipPtr& clip);

protected:
    void onCreated() override;

private:
    host::AudioSource* m_sounds = nullptr;
    host::AudioSource* m_music = nullptr;
};
