#pragma once

#include "Host/Audio/AudioClip.h"
#include "UI/Sound/SoundTypes.h"

#include <QList>

#include <memory>

struct SoundItem {
    SoundType type = SoundType::MainMenuBottomButton;
    host::AudioClipPtr clip;
    float volume = 1;
    float pitchVariation = 0.1f; //!< the pitch strays by up to this much either way

    QString DisplayName() const { return clip ? clip->name() : enumName(type); }
};

struct MusicItem {
    MusicType type = MusicType::MainMenu;
    host::AudioClipPtr clip;
    float volume = 0.7f;

    QString DisplayName() const { return clip ? clip->name() : enumName(type); }
};

//! The clips of all effects and of the music. A kind may have several; one is then chosen by chance.
class SoundDatabase {
public:
    //! The sounds that come with the app.
    static std::shared_ptr<SoundDatabase> shipped();

    const QList<SoundItem>& Sounds() const { return sounds; }
    const QList<MusicItem>& Music() const { return music; }

    //! The first item of the kind that has a clip, or null.
    const SoundItem* GetSound(SoundType type) const;
    const MusicItem* GetMusic(MusicType type) const;
    bool HasSound(SoundType type) const { return GetSound(type) != nullptr; }
    bool HasMusic(MusicType type) const { return GetMusic(type) != nullptr; }
    //! Does nothing when there is an item of that kind, with or without a clip.
    void AddSound(const SoundItem& item);
    void AddMusic(const MusicItem& item);
    void RemoveSound(SoundType type);
    void RemoveMusic(MusicType type);

    QList<SoundItem> sounds;
    QList<MusicItem> music;
};
