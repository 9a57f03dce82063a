#pragma once

#include "Core/Records/RandomSource.h"
#include "Host/Audio/AudioSource.h"
#include "Host/Scene/Ref.h"
#include "UI/Sound/AudioSourcePool.h"
#include "UI/Sound/SoundDatabase.h"

#include <map>
#include <memory>

//! Plays the app's short sounds, many at once, and its background music, one track at a time.
//!
//! Both follow the signed-in user's switches. What is missing is silent and named in the log.
class SoundManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool playOnStart MEMBER playOnStart)
    //! Start with all tracks in turn rather than with `startMusicType`.
    Q_PROPERTY(bool shuffle MEMBER shuffle)
    Q_PROPERTY(MusicTypes::MusicType startMusicType MEMBER startMusicType)
    Q_PROPERTY(float fadeDuration MEMBER fadeDuration)

public:
    using SceneComponent::SceneComponent;
    int executionOrder() const override { return -150; }
    static SoundManager* Instance();

    //! An interface sound, where there is a manager.
    static void playEffect(SoundTypes::SoundType type) {
        if (SoundManager* manager = Instance()) manager->Play(type);
    }
    static void playClip(const host::AudioClipPtr& clip, float volume = 1) {
        if (SoundManager* manager = Instance()) manager->Play(clip, volume);
    }

    Q_INVOKABLE void Play(SoundTypes::SoundType type);
    void Play(const host::AudioClipPtr& clip, float volume = 1, float pitchVariation = 0);
    void StopAllSound();

    //! Changes the music unless that kind plays already. The old track fades out before the new one fades in.
    Q_INVOKABLE void PlayBackgroundMusic(MusicTypes::MusicType type, bool withFade = true);
    void PlayBackgroundMusic(const host::AudioClipPtr& clip, float volume = 1, bool withFade = true,
                             bool loop = true);
    //! All tracks, or those of a kind, one after the other in an order that changes each round.
    void PlayBackgroundMusicShuffle();
    void PlayBackgroundMusicShuffle(MusicType type);
    Q_INVOKABLE void StopBackgroundMusic(bool withFade = true);

    //! Counts for users without a switch of their own.
    void SetMusicVolume(float volume);
    void SetSoundVolume(float volume) { defaultSoundVolume = volume; }
    float GetMusicVolume() const;
    float GetSoundVolume() const;

    bool IsMusicPlaying() const { return musicSource && musicSource->isPlaying(); }
    MusicType CurrentMusicType() const { return currentMusicType; }
    const std::optional<MusicItem>& CurrentMusicItem() const { return currentMusicItem; }
    const host::AudioClipPtr& CurrentCustomMusic() const { return currentCustomMusic; }

    std::shared_ptr<SoundDatabase> soundDatabase = SoundDatabase::shipped();
    RandomSource* random = nullptr; //!< the system's unless a test sets its own
    int initialPoolSize = 5, maxPoolSize = 15;
    float fadeDuration = 1.5f; //!< in seconds
    bool shuffle = true, playOnStart = true;
    MusicType startMusicType = MusicType::MainMenu;
    float defaultMusicVolume = 1, defaultSoundVolume = 1;

protected:
    void onCreated() override;
    void onStarted() override;
    void onFrame() override;

private:
    //! What the music source is to play.
    struct Track {
        host::AudioClipPtr clip;
        float volume;
        bool loop;
    };
    void loadMaps();
    void startEffect(const host::AudioClipPtr& clip, float volume, float pitchVariation);
    void startTrack(const Track& track, bool withFade);
    void followSwitch();
    void playNow(const Track& track, double volume);
    void StopAllMusicCoroutines();
    void shuffleTracks();
    void startPlaylist();
    host::Routine playlist();
    host::Routine fadeInto(Track track);
    host::Routine fadeOut();
    host::Routine fade(std::function<double()> to);

    host::Ref<host::AudioSource> musicSource;
    std::unique_ptr<AudioSourcePool> pool;
    std::map<SoundType, QList<SoundItem>> soundMap;
    std::map<MusicType, QList<MusicItem>> musicMap;
    QList<MusicItem> shuffleList;
    int shuffleIndex = 0;
    host::RoutineHandle musicLoop, fadeCoroutine;
    MusicType currentMusicType = MusicType::MainMenu;
    std::optional<MusicItem> currentMusicItem;
    host::AudioClipPtr currentCustomMusic;
    float m_trackVolume = 1; // of what plays, before the user's switch
    bool m_isFading = false;
    host::AudioClipPtr m_staying; // what plays once the present fade is over; null when that is silence
};
