#pragma once

#include "Host/Audio/AudioClip.h"

#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace host {

//! A block of interleaved samples on its way through the mixer, to be read or changed in place.
struct AudioBlock {
    float* samples;
    int count; //!< of all channels together
    int channels;
};

//! Called on the audio thread for each block; must be quick and not call the mixer.
using AudioHookFunction = std::function<void(AudioBlock)>;

//! Sums all sounds that play into one stereo stream. Every call is safe on every thread.
//!
//! Music that plays on unchanged may be taken out of it and rendered far ahead, for a device of its own that
//! seldom needs to be fed. As soon as anything changes, or its end is near, it comes back to where it is heard.
class AudioMixer {
public:
    static constexpr int sampleRate = 48000;
    static constexpr int channels = 2;

    //! One strip of the mixer: its voices share volume, pitch and hooks.
    struct Bus;
    using BusPtr = std::shared_ptr<Bus>;
    using VoiceId = quint64;

    explicit AudioMixer(int mostVoices = 32);
    ~AudioMixer();

    BusPtr addBus();
    void removeBus(const BusPtr& bus);
    //! Changes glide over one block, so that they don't click.
    void setVolume(const BusPtr& bus, float volume);
    void setPitch(const BusPtr& bus, double pitch);
    //! Its sound may be rendered ahead.
    void setMusic(const BusPtr& bus, bool isMusic);

    //! Plays the clips one after the other without a gap; missing ones are left out. 0 when none is left.
    //! With all voices taken, the oldest one ends, looping ones last.
    VoiceId play(const BusPtr& bus, std::vector<AudioClipPtr> clips, float gain = 1, bool loop = false);
    void stop(VoiceId voice);
    bool isPlaying(VoiceId voice) const;
    bool isIdle() const;
    //! Whether anybody hears or reads what plays: music that is switched off plays on at no volume.
    //! What is rendered ahead doesn't count.
    bool isAudible() const;

    //! Hooks run by order, after the bus's volume; a null bus means the whole mix. Once `removeHook` returns
    //! the hook doesn't run any more.
    quint64 addHook(const BusPtr& bus, int order, AudioHookFunction hook);
    void removeHook(quint64 id);

    //! The next `frames` frames of `channels` samples each.
    void render(float* out, int frames);
    //! Lets this time pass unheard.
    void skip(double seconds);

    //! How much of the mix its device has taken but not played yet.
    static constexpr int promptFrames = sampleRate * 80 / 1000;
    //! Whether some music has played unchanged for a while, and will do so.
    bool hasSteadyMusic() const;
    //! Takes it out of the mix. Its new device is to be silent for `promptFrames` first.
    bool beginAhead();
    //! The next frames of it; false, and silence, once it has come back.
    bool renderAhead(float* out, int frames);
    //! So many of its frames have been heard by now.
    void tellHeard(qint64 frames);
    //! Waits until it comes back. False when that takes longer.
    bool waitForReturn(std::chrono::milliseconds longest);
    //! Brings it back into the mix.
    void endAhead();
    //! Whether it went on in the mix when it came back, rather than to stop.
    bool hasGoneOn() const;

private:
    struct Voice;
    static constexpr int blockFrames = 512;

    void renderBlock(float* out, int frames);
    int voiceCount() const;
    bool isSteadyMusic(const Bus& bus) const;
    //! To be called before a bus changes.
    void bringBack(const Bus* bus);
    qint64 heardAhead() const;
    void stealVoice();

    mutable std::mutex m_mutex;
    std::vector<BusPtr> m_buses;
    BusPtr m_master;
    std::vector<float> m_scratch;
    int m_mostVoices;
    quint64 m_lastId = 0;
    double m_skipRest = 0;

    BusPtr m_ahead;
    std::condition_variable m_hasReturned;
    qint64 m_renderedAhead = 0, m_heard = 0; // frames
    std::chrono::steady_clock::time_point m_heardAt;
    bool m_goesOn = false;
};

//! Keeps a hook in place for as long as it lives.
class AudioHook {
public:
    AudioHook() = default;
    AudioHook(std::shared_ptr<AudioMixer> mixer, quint64 id) : m_mixer(std::move(mixer)), m_id(id) {}
    AudioHook(AudioHook&& other) noexcept { std::swap(m_mixer, other.m_mixer), std::swap(m_id, other.m_id); }
    AudioHook& operator=(AudioHook&& other) noexcept {
        std::swap(m_mixer, other.m_mixer);
        std::swap(m_id, other.m_id);
        return *this;
    }
    ~AudioHook() {
        if (m_mixer) m_mixer->removeHook(m_id);
    }

private:
    std::shared_ptr<AudioMixer> m_mixer;
    quint64 m_id = 0;
};

} // namespace host
