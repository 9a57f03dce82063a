/*
 * Mixes voices by way of buses into blocks of at most 512 stereo frames. For each bus that is
 * heard, `renderBlock` sums the voices in the scratch buffer, glides the volume, runs the hooks
 * and adds the outcome to the block; hooks of the whole mix come next and clipping last. `render`
 * hands the blocks to a device while `skip` throws them away, so sounds move on alike in both. A
 * bus that nobody hears is only counted forward. One mutex guards buses and voices, and hooks and
 * live readers run while it is held.
 */
#include "Host/Audio/AudioMixer.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace host {

struct AudioMixer::Voice {
    VoiceId id;
    std::vector<AudioClipPtr> clips;
    float gain;
    bool loop;
    size_t current = 0;
    double position = 0; // in frames of the current clip

    const AudioClip* following() const {
        if (current + 1 < clips.size()) return clips[current + 1].get();
        return loop ? clips.front().get() : nullptr;
    }
    //! Adds its next frames; false when it has ended.
    bool mix(float* out, int frames, double pitch) {
        int done = 0;
        while (done < frames) {
            const AudioClip& clip = *clips[current];
            if (clip.reader()) {
                // Live sound fills the rest of the block and never ends, so clips after it in the
                // list are not reached.
                mixStream(clip, out + done * channels, frames - done);
                return true;
            }
            // Clip frames for each frame of output: a clip of 24000 Hz at pitch 1 moves by 0.5, so
            // every other output frame lies between two of its samples.
            const double step = pitch * clip.sampleRate() / sampleRate;
            for (; done < frames && position < double(clip.frames()); ++done, position += step)
                mixFrame(clip, out + done * channels);
            if (position < double(clip.frames())) return true;
            if (!enterNext()) return false;
        }
        return true;
    }
    //! The same unheard, which takes no time. Not for live sound.
    bool pass(double left, double pitch) {
        while (left > 0) {
            const AudioClip& clip = *clips[current];
            const double step = pitch * clip.sampleRate() / sampleRate;
            const double rest = double(clip.frames()) - position;
            // At pitch 0 the step is 0 and a voice with frames left returns here, before the
            // division below.
            if (rest > left * step) {
                position += left * step;
                return true;
            }
            // Whole output frames, as in `mix`: with 100 clip frames left and a step of 1.5 it
            // takes 67, and the position ends 0.5 past the clip.
            const double needed = std::ceil(rest / step);
            position += needed * step;
            left -= needed;
            if (!enterNext()) return false;
        }
        return true;
    }

    bool isLive() const {
        return std::ranges::any_of(clips, [](const auto& clip) { return bool(clip->reader()); });
    }

private:
    bool enterNext() {
        const AudioClip& clip = *clips[current];
        const AudioClip* next = following();
        if (!next) return false;
        // What went past the end carries over at the next clip's rate, which keeps the join free
        // of gaps: half a frame at 24000 Hz is a whole one at 48000 Hz.
        position = (position - double(clip.frames())) * next->sampleRate() / clip.sampleRate();
        current = current + 1 < clips.size() ? current + 1 : 0;
        return true;
    }
    void mixFrame(const AudioClip& clip, float* out) const {
        const auto frame = qint64(position);
        const auto between = float(position - double(frame));
        for (int channel = 0; channel < channels; ++channel) {
            // Mono is heard on both sides; channels of a clip beyond the second are not heard.
            const int from = std::min(channel, clip.channels() - 1);
            float value = clip.sample(frame, from);
            if (between > 0) value += (sampleAfter(clip, frame, from) - value) * between;
            out[channel] += value * gain;
        }
    }
    float sampleAfter(const AudioClip& clip, qint64 frame, int channel) const {
        // The last frame blends into the first one of the clip that follows, or into silence
        // before an end or live sound.
        if (frame + 1 < clip.frames()) return clip.sample(frame + 1, channel);
        const AudioClip* next = following();
        return next && !next->reader() ? next->sample(0, std::min(channel, next->channels() - 1)) : 0;
    }
    void mixStream(const AudioClip& clip, float* out, int frames) const {
        // One channel, which goes to both sides. It holds a single block, so `frames` must not be
        // more than `blockFrames`.
        std::array<float, blockFrames> buffer{};
        clip.reader()(buffer.data(), frames);
        for (int i = 0; i < frames * channels; ++i)
            out[i] += buffer[size_t(i / channels)] * gain;
    }
};

struct AudioMixer::Bus {
    struct Hook {
        quint64 id;
        int order;
        AudioHookFunction function;
    };
    std::vector<Voice> voices;
    std::vector<Hook> hooks;
    float volume = 1;
    float lastVolume = -1; // of the last block; negative after silence
    double pitch = 1;
    bool isMusic = false;
    bool isLeaving = false; // the last sound of what was stopped

    bool isAudible() const {
        // A bus turned down to 0 still counts until its glide has arrived there. Hooks and live
        // readers need real rendering even at no volume, since `pass` runs neither.
        return !voices.empty() && (volume > 0 || lastVolume > 0 || !hooks.empty() ||
                                   std::ranges::any_of(voices, &Voice::isLive));
    }
    //! Its volume comes to where it should be in `glide` frames.
    void mix(float* samples, int frames, int glide) {
        std::fill_n(samples, frames * channels, 0.f);
        std::erase_if(voices, [&](Voice& voice) { return !voice.mix(samples, frames, pitch); });
        // What is leaving has this one block to reach silence, as its bus is dropped right after
        // it.
        applyVolume(samples, frames, isLeaving ? frames : glide);
        runHooks(samples, frames);
    }
    void applyVolume(float* samples, int frames, int glide) {
        // After silence there is nothing to glide from, so a new sound starts at the full volume
        // of its bus.
        const float from = lastVolume < 0 ? volume : lastVolume;
        for (int frame = 0; frame < frames; ++frame) {
            // `glide` counts the frames left in the whole rendering, so blocks join into one line:
            // from 0 to 1 over 1024 frames, the first block ends at 0.5 and the second, with a
            // glide of 512, at 1.
            const float now = from + (volume - from) * float(frame + 1) / float(glide);
            for (int channel = 0; channel < channels; ++channel)
                samples[frame * channels + channel] *= now;
        }
        // Set exactly at the end of the glide: a rounding error above 0 would keep a muted bus
        // audible.
        lastVolume = frames == glide ? volume : from + (volume - from) * float(frames) / float(glide);
    }
    void runHooks(float* samples, int frames) {
        for (const Hook& hook : hooks)
            hook.function({samples, frames * channels, channels});
    }
};

AudioMixer::AudioMixer(int mostVoices)
    : m_master(std::make_shared<Bus>()), m_scratch(size_t(blockFrames * channels)), m_mostVoices(mostVoices) {
}

AudioMixer::~AudioMixer() = default;

AudioMixer::BusPtr AudioMixer::addBus() {
    const std::lock_guard lock(m_mutex);
    return m_buses.emplace_back(std::make_shared<Bus>());
}

void AudioMixer::removeBus(const BusPtr& bus) {
    const std::lock_guard lock(m_mutex);
    fadeOut(*bus, [](const Voice&) { return true; });
    std::erase(m_buses, bus);
}

void AudioMixer::setVolume(const BusPtr& bus, float volume) {
    const std::lock_guard lock(m_mutex);
    bus->volume = std::max(0.f, volume);
}

void AudioMixer::setPitch(const BusPtr& bus, double pitch) {
    const std::lock_guard lock(m_mutex);
    bus->pitch = std::max(0.0, pitch);
}

void AudioMixer::setMusic(const BusPtr& bus, bool isMusic) {
    const std::lock_guard lock(m_mutex);
    bus->isMusic = isMusic;
}

AudioMixer::VoiceId AudioMixer::play(const BusPtr& bus, std::vector<AudioClipPtr> clips, float gain,
                                     bool loop) {
    // Clips without frames must not get in: a looping list of nothing else would keep `mix` going
    // round forever.
    std::erase_if(clips,
                  [](const AudioClipPtr& clip) { return !clip || (!clip->frames() && !clip->reader()); });
    if (clips.empty()) return 0;
    const std::lock_guard lock(m_mutex);
    if (voiceCount() >= m_mostVoices) stealVoice();
    // Voices and hooks count from the same number, which starts at 1, so 0 is free to mean no
    // voice.
    bus->voices.push_back({++m_lastId, std::move(clips), gain, loop});
    return m_lastId;
}

void AudioMixer::stop(VoiceId voice) {
    const std::lock_guard lock(m_mutex);
    const auto isIt = [voice](const Voice& other) { return other.id == voice; };
    // A copy, because `fadeOut` may add to `m_buses` and that would invalidate the loop's
    // iterators.
    const auto buses = m_buses; // to which what fades out is added
    for (const BusPtr& bus : buses)
        fadeOut(*bus, isIt);
}

void AudioMixer::fadeOut(Bus& bus, const std::function<bool(const Voice&)>& which) {
    // Hooks may hold sound back, and are not to run after they were removed
    if (bus.isMusic && bus.lastVolume > 0 && bus.hooks.empty()) {
        // The copy keeps position, pitch and last volume, so it goes on from the very frame the
        // original had reached and glides to 0 from there.
        const auto leaving = std::make_shared<Bus>(bus);
        // Live voices are not copied, so their reader is not called for them once they are
        // stopped.
        std::erase_if(leaving->voices, [&](const Voice& voice) { return !which(voice) || voice.isLive(); });
        // The caller's id no longer finds them: to `isPlaying` the voice has ended at once.
        for (Voice& voice : leaving->voices)
            voice.id = 0;
        leaving->volume = 0;
        leaving->isLeaving = true;
        if (!leaving->voices.empty()) m_buses.push_back(leaving);
    }
    std::erase_if(bus.voices, which);
}

bool AudioMixer::isPlaying(VoiceId voice) const {
    const std::lock_guard lock(m_mutex);
    return std::any_of(m_buses.begin(), m_buses.end(), [voice](const BusPtr& bus) {
        return std::any_of(bus->voices.begin(), bus->voices.end(),
                           [voice](const Voice& other) { return other.id == voice; });
    });
}

bool AudioMixer::isIdle() const {
    const std::lock_guard lock(m_mutex);
    return voiceCount() == 0;
}

void AudioMixer::setMusicApart(bool isApart) {
    const std::lock_guard lock(m_mutex);
    m_isMusicApart = isApart;
}

bool AudioMixer::isIn(Part part, const Bus& bus) const {
    // A hook of the whole mix has to see the music too, so while there is one, everything belongs
    // to the main part.
    return part == (bus.isMusic && m_isMusicApart && m_master->hooks.empty() ? Part::Music : Part::Main);
}

bool AudioMixer::isAudible(Part part) const {
    const std::lock_guard lock(m_mutex);
    return std::ranges::any_of(m_buses,
                               [&](const BusPtr& bus) { return isIn(part, *bus) && bus->isAudible(); });
}

int AudioMixer::voiceCount() const {
    int count = 0;
    for (const BusPtr& bus : m_buses)
        count += int(bus->voices.size());
    return count;
}

void AudioMixer::stealVoice() {
    Bus* owner = nullptr;
    const Voice* oldest = nullptr;
    // Compares whether they loop first and age second: of a looping voice 3 and a plain voice 7,
    // it is 7 that ends. Voices that fade out have id 0 and so go before other plain ones.
    for (const BusPtr& bus : m_buses)
        for (const Voice& voice : bus->voices)
            if (!oldest || std::pair(voice.loop, voice.id) < std::pair(oldest->loop, oldest->id)) {
                oldest = &voice;
                owner = bus.get();
            }
    if (!owner) return;
    owner->voices.erase(owner->voices.begin() + (oldest - owner->voices.data()));
}

quint64 AudioMixer::addHook(const BusPtr& bus, int order, AudioHookFunction hook) {
    const std::lock_guard lock(m_mutex);
    auto& hooks = (bus ? bus : m_master)->hooks;
    // The place after all hooks of the same order, so equals run in the order they were added.
    const auto after =
        std::upper_bound(hooks.begin(), hooks.end(), order,
                         [](int value, const Bus::Hook& other) { return value < other.order; });
    hooks.insert(after, {++m_lastId, order, std::move(hook)});
    return m_lastId;
}

void AudioMixer::removeHook(quint64 id) {
    // Rendering holds this lock while hooks run, so this waits for a hook that is running on
    // another thread.
    const std::lock_guard lock(m_mutex);
    const auto isIt = [id](const Bus::Hook& hook) { return hook.id == id; };
    std::erase_if(m_master->hooks, isIt);
    for (const BusPtr& bus : m_buses)
        std::erase_if(bus->hooks, isIt);
}

void AudioMixer::render(float* out, int frames, Part part) {
    for (int done = 0; done < frames; done += blockFrames)
        renderBlock(out + done * channels, std::min(blockFrames, frames - done), frames - done, part);
}

void AudioMixer::skip(double seconds, Part part) {
    double& rest = m_skipRest[size_t(part)];
    const double exact = seconds * sampleRate + rest;
    // What clips need to end on time must not be lost to rounding
    auto frames = qint64(std::floor(exact + 1e-6));
    // The fraction waits for the next call: 0.0001 seconds are 4.8 frames, of which 4 pass now,
    // and 5 of 5.6 the next time.
    rest = exact - double(frames);
    // Nobody heard the hours that a phone slept: only their ends count
    constexpr qint64 rendered = sampleRate;
    if (frames > rendered) {
        const std::lock_guard lock(m_mutex);
        for (const BusPtr& bus : m_buses)
            if (isIn(part, *bus))
                std::erase_if(bus->voices, [&](Voice& voice) {
                    // Of ten seconds, the first nine are only counted here and the last one is
                    // rendered below. Live sound has no position to move and is left as it is.
                    return !voice.isLive() && !voice.pass(double(frames - rendered), bus->pitch);
                });
        frames = rendered;
    }
    std::array<float, blockFrames * channels> unheard;
    const auto isPlaying = [&] {
        const std::lock_guard lock(m_mutex);
        return std::ranges::any_of(
            m_buses, [&](const BusPtr& bus) { return isIn(part, *bus) && !bus->voices.empty(); });
    };
    // Asked again before each block, so the rest of the time is dropped once the last voice has
    // ended.
    for (; frames > 0 && isPlaying(); frames -= blockFrames)
        renderBlock(unheard.data(), int(std::min<qint64>(blockFrames, frames)), int(frames), part);
}

void AudioMixer::renderBlock(float* out, int frames, int glide, Part part) {
    const std::lock_guard lock(m_mutex);
    const int count = frames * channels;
    std::fill_n(out, count, 0.f);
    for (const BusPtr& bus : m_buses) {
        if (!isIn(part, *bus)) continue;
        if (bus->voices.empty()) {
            // Forgets the volume, so that the next sound on this bus doesn't glide in from an old
            // one.
            bus->lastVolume = -1;
            continue;
        }
        if (!bus->isAudible()) {
            // Voices still move on and end on time, but no sample is read.
            std::erase_if(bus->voices, [&](Voice& voice) { return !voice.pass(frames, bus->pitch); });
            continue;
        }
        bus->mix(m_scratch.data(), frames, glide);
        std::transform(out, out + count, m_scratch.begin(), out, std::plus<>());
    }
    // Each part removes only its own, as the other part has yet to render the last block of what
    // is leaving there.
    std::erase_if(m_buses, [&](const BusPtr& bus) { return bus->isLeaving && isIn(part, *bus); });
    if (part == Part::Main) m_master->runHooks(out, frames);
    // Comes after the hooks, since these as well as the sum of the buses can go beyond the range.
    std::transform(out, out + count, out, [](float value) { return std::clamp(value, -1.f, 1.f); });
}

} // namespace host
