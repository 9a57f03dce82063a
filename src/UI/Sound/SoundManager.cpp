/*
 * Plays effects through a pool of sources and music through one source of its own. `onCreated` has
 * to run first: it sets up the sources and sorts the database into maps by kind, from which a
 * variant is picked at random. A request for music stops the running routines, then switches at
 * once or starts a fade, and `m_staying` holds the clip that is to remain. Shuffled music is an
 * endless routine that awaits a fade and then the end of the track. Outside fades, the music
 * volume is worked out anew each frame from the track's volume and the user's switch.
 */
#include "UI/Sound/SoundManager.h"

#include "Core/App/VelkManager.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Random/SystemRandom.h"
#include "Logging/VelkLog.h"

#include <algorithm>

static host::Ref<SoundManager> theSoundManager;

SoundManager* SoundManager::Instance() { return theSoundManager; }

void SoundManager::onCreated() {
    // A second manager leaves here without pool, music source or filled maps, so the other methods
    // must cope with all three.
    if (!host::claimSingleton(theSoundManager, this)) return;
    object()->survivesSceneLoads = true;
    if (!random) random = &host::systemRandom();
    musicSource = object()->component<host::AudioSource>();
    if (!musicSource) musicSource = object()->add<host::AudioSource>();
    musicSource->playOnShown = false;
    musicSource->isMusic = true;
    pool = std::make_unique<AudioSourcePool>(object(), initialPoolSize, maxPoolSize);
    loadMaps();
}

// The items are copied, so a later change to the database is not heard. Only kinds with a clip get
// an entry: a list found in a map is never empty, and the random index always has something to
// pick.
void SoundManager::loadMaps() {
    soundMap.clear();
    musicMap.clear();
    if (!soundDatabase) {
        VelkLog::Warning("Sound Database is not assigned!");
        return;
    }
    for (const SoundItem& item : soundDatabase->Sounds())
        if (item.clip) soundMap[item.type].append(item);
    for (const MusicItem& item : soundDatabase->Music())
        if (item.clip) musicMap[item.type].append(item);
}

void SoundManager::onStarted() {
    if (!playOnStart || musicMap.empty()) return;
    if (shuffle)
        PlayBackgroundMusicShuffle();
    else
        PlayBackgroundMusic(startMusicType, true);
}

// The switch replaces the default rather than scaling it: on gives 1 and off gives 0, even with a
// default of 0.3. `otherwise` counts only while no user is known or the switch is unset.
static float switchedVolume(std::optional<bool> User::*flag, float otherwise) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData || !root->userData->user) return otherwise;
    const std::optional<bool> on = (*root->userData->user).*flag;
    return on ? float(*on) : otherwise;
}

float SoundManager::GetMusicVolume() const { return switchedVolume(&User::Music, defaultMusicVolume); }
float SoundManager::GetSoundVolume() const { return switchedVolume(&User::SoundEffect, defaultSoundVolume); }

void SoundManager::SetMusicVolume(float volume) {
    defaultMusicVolume = volume;
    followSwitch();
}

//! The user, and with them the switch, may become known while music plays.
void SoundManager::followSwitch() {
    if (IsMusicPlaying() && !m_isFading) musicSource->setVolume(m_trackVolume * GetMusicVolume());
}

void SoundManager::onFrame() { followSwitch(); }

void SoundManager::Play(SoundType type) {
    const auto found = soundMap.find(type);
    if (found == soundMap.end()) {
        VelkLog::Warning("Sound '" + enumName(type) + "' not found in database!");
        return;
    }
    const SoundItem& item = found->second[random->range(0, int(found->second.size()))];
    startEffect(item.clip, item.volume, item.pitchVariation);
}

void SoundManager::Play(const host::AudioClipPtr& clip, float volume, float pitchVariation) {
    if (clip && pool) startEffect(clip, volume, pitchVariation);
}

void SoundManager::startEffect(const host::AudioClipPtr& clip, float volume, float pitchVariation) {
    host::AudioSource* source = pool->Get();
    source->setClip(clip);
    // The switch is read once per effect; `followSwitch` looks after the music only.
    source->setVolume(volume * GetSoundVolume());
    // Maps the random number from 0..1 to -1..1. With a variation of 0.04, a draw of 0.75 gives 1
    // + 0.5 * 0.04 = 1.02.
    source->setPitch(1 + (random->unit() * 2 - 1) * pitchVariation);
    source->play();
}

void SoundManager::StopAllSound() {
    if (pool) pool->StopAll();
}

// Ends the routines but not the source, so that the next track can still fade the old one out from
// its present volume.
void SoundManager::StopAllMusicCoroutines() {
    musicLoop.stop();
    fadeCoroutine.stop();
    musicLoop = fadeCoroutine = {};
    // A fade that is stopped halfway never clears this itself, and `followSwitch` would then stay
    // idle.
    m_isFading = false;
}

void SoundManager::PlayBackgroundMusic(MusicType type, bool withFade) {
    // A track on its way out doesn't count as playing
    const bool stays = IsMusicPlaying() && m_staying;
    // `currentMusicItem` is empty while a custom clip plays, so the last kind can be asked for
    // again. The same holds during a fade to silence, when `m_staying` is null.
    if (type == currentMusicType && stays && currentMusicItem) return;
    const auto found = musicMap.find(type);
    if (found == musicMap.end()) {
        VelkLog::Warning("Music '" + enumName(type) + "' not found in database!");
        return;
    }
    const MusicItem item = found->second[random->range(0, int(found->second.size()))];
    // Two kinds may share a clip; it then plays on instead of starting over.
    if (stays && m_staying == item.clip) return;
    StopAllMusicCoroutines();
    currentMusicType = type;
    currentMusicItem = item;
    currentCustomMusic.reset();
    startTrack({item.clip, item.volume, true}, withFade);
}

void SoundManager::PlayBackgroundMusic(const host::AudioClipPtr& clip, float volume, bool withFade,
                                       bool loop) {
    if (!clip) {
        VelkLog::Warning("AudioClip is null!");
        return;
    }
    StopAllMusicCoroutines();
    currentCustomMusic = clip;
    currentMusicItem.reset();
    startTrack({clip, volume, loop}, withFade);
}

void SoundManager::startTrack(const Track& track, bool withFade) {
    m_staying = track.clip;
    if (withFade)
        fadeCoroutine = startRoutine(fadeInto(track));
    else
        playNow(track, track.volume * GetMusicVolume());
}

void SoundManager::playNow(const Track& track, double volume) {
    // Kept without the user's switch, so that `followSwitch` can multiply it with the current one
    // each frame.
    m_trackVolume = track.volume;
    musicSource->setClip(track.clip);
    musicSource->loop = track.loop;
    musicSource->setVolume(volume);
    musicSource->play();
}

// The track is taken by value because the routine lives on after the caller's argument is gone.
host::Routine SoundManager::fadeInto(Track track) {
    if (musicSource->isPlaying()) co_await fadeOut();
    // Starts silent, since `fade` takes its starting point from the source's volume.
    playNow(track, 0);
    // The user may turn the music off meanwhile
    const auto wanted = [this, volume = track.volume] { return double(volume * GetMusicVolume()); };
    co_await fade(wanted);
}

host::Routine SoundManager::fadeOut() {
    co_await fade([] { return 0.0; });
    musicSource->stop();
}

// The target is a function and is asked at each step, so a switch changed during the fade still
// counts. The path is linear: from 0 to 0.5 over 1.5 seconds, the volume after 0.3 seconds is 0.1.
host::Routine SoundManager::fade(std::function<double()> to) {
    m_isFading = true;
    const double from = musicSource->volume();
    for (double elapsed = 0;;) {
        elapsed += host::FrameLoop::instance()->clock().deltaTime();
        // A duration of zero leaves here in the first pass, before anything is divided by it.
        if (elapsed >= fadeDuration) break;
        musicSource->setVolume(from + (to() - from) * elapsed / fadeDuration);
        co_await host::nextFrame();
    }
    m_isFading = false;
    musicSource->setVolume(to());
}

void SoundManager::StopBackgroundMusic(bool withFade) {
    StopAllMusicCoroutines();
    m_staying.reset();
    if (!musicSource) return;
    if (withFade && musicSource->isPlaying()) {
        fadeCoroutine = startRoutine(fadeOut());
    } else {
        musicSource->stop();
        musicSource->setVolume(0);
    }
}

void SoundManager::PlayBackgroundMusicShuffle() {
    if (musicMap.empty()) {
        VelkLog::Warning("No music tracks in database!");
        return;
    }
    shuffleList.clear();
    for (const auto& [type, items] : musicMap)
        shuffleList += items;
    startPlaylist();
}

void SoundManager::PlayBackgroundMusicShuffle(MusicType type) {
    const auto found = musicMap.find(type);
    if (found == musicMap.end()) {
        VelkLog::Warning("Music '" + enumName(type) + "' not found in database!");
        return;
    }
    shuffleList = found->second;
    currentMusicType = type;
    startPlaylist();
}

void SoundManager::shuffleTracks() {
    // Fisher-Yates shuffle; the upper bound of `range` is exclusive. With three tracks, place 2 is
    // drawn from 0 to 2, then place 1 from 0 and 1.
    for (int n = int(shuffleList.size()); n >= 2; --n)
        shuffleList.swapItemsAt(random->range(0, n), n - 1);
    shuffleIndex = 0;
}

void SoundManager::startPlaylist() {
    StopAllMusicCoroutines();
    shuffleTracks();
    musicLoop = startRoutine(playlist());
}

host::Routine SoundManager::playlist() {
    for (;; ++shuffleIndex) {
        // A finished round is shuffled anew, which also sets the index back to 0.
        if (shuffleIndex >= shuffleList.size()) shuffleTracks();
        const MusicItem item = shuffleList[shuffleIndex];
        currentMusicItem = item;
        currentCustomMusic.reset();
        m_staying = item.clip;
        const Track track{item.clip, item.volume, false}; // GCC 12 destroys one made in the call twice
        co_await fadeInto(track);
        // A track without length must not keep the frame from ending
        do
            co_await host::nextFrame();
        while (musicSource->isPlaying());
    }
}
