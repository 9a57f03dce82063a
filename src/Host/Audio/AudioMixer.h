#pragma once

#include "Host/Audio/AudioClip.h"

#include <array>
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
//! Music may be a part of its own, for a device with a longer buffer.
class AudioMixer {
public:
    static constexpr int sampleRate = 48000;
    static constexpr int channels = 2;

    enum class Part { Main, Music };

    //! One strip of the mixer: its voices share volume, pitch and hooks.
    struct Bus;
    using BusPtr = std::shared_ptr<Bus>;
    using VoiceId = quint64;

    explicit AudioMixer(int mostVoices = 32);
    ~AudioMixer();

    BusPtr addBus();
    void removeBus(const BusPtr& bus);
    //! Changes glide over what is rendered next, so that they don't click.
    void setVolume(const BusPtr& bus, float volume);
    void setPitch(const BusPtr& bus, double pitch);
    void setMusic(const BusPtr& bus, bool isMusic);

    //! Plays the clips one after the other without a gap; missing ones are left out. 0 when none is left.
    //! With all voices taken, the oldest one ends, looping ones last.
    VoiceId play(const BusPtr& bus, std::vector<AudioClipPtr> clips, float gain = 1, bool loop = false);
    void stop(VoiceId voice);
    bool isPlaying(VoiceId voice) const;
    bool isIdle() const;
    //! Whether anybody hears or reads what plays: music that is switched off plays on at no volume.
    bool isAudible(Part part = Part::Main) const;

    //! Hooks run by order, after the bus's volume; a null bus means the whole mix. Once `removeHook` returns
    //! the hook doesn't run any more.
    quint64 addHook(const BusPtr& bus, int order, AudioHookFunction hook);
    void removeHook(quint64 id);

    //! Takes music out of the main part, or back. A hook of the whole mix keeps it there.
    void setMusicApart(bool isApart);
    //! The next `frames` frames of `channels` samples each.
    void render(float* out, int frames, Part part = Part::Main);
    //! Lets this time pass unheard.
    void skip(double seconds, Part part = Part::Main);

private:
    struct Voice;
    static constexpr int blockFrames = 512;

    void renderBlock(float* out, int frames, int glide, Part part);
    int voiceCount() const;
    bool isIn(Part part, const Bus& bus) const;
    //! Ends voices; music within a block, since it would click.
    void fadeOut(Bus& bus, const std::function<bool(const Voice&)>& which);
    void stealVoice();

    mutable std::mutex m_mutex;
    std::vector<BusPtr> m_buses;
    BusPtr m_master;
    std::vector<float> m_scratch;
    int m_mostVoices;
    quint64 m_lastId = 0;
    std::array<double, 2> m_skipRest{}; //!< of each part
    bool m_isMusicApart = false;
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
