/*
 * Turns a microphone into a queue of single-channel samples. The recorded clip loops on an audio
 * source, and a hook on that source moves each block into the queue and leaves silence behind.
 */
#include "Domain/Voice/Client/MicrophoneSource.h"

#include "Host/Audio/Audio.h"
#include "Host/Audio/AudioSource.h"

#include <algorithm>
#include <array>
#include <stdexcept>

static void takeSound(SampleQueue& samples, host::AudioBlock block) {
    std::array<float, 512> single;
    const int channels = std::max(1, block.channels);
    for (int start = 0; start < block.count;) {
        // A block of 2048 stereo values holds 1024 frames and takes two rounds of 512. A rest
        // smaller than one frame gives 0, and without the break the loop would never end.
        const int frames = std::min<int>(single.size(), (block.count - start) / channels);
        if (frames == 0) break;
        for (int i = 0; i < frames; ++i)
            single[size_t(i)] = block.samples[start + i * channels];
        samples.write(single.data(), frames);
        start += frames * channels;
    }
    std::fill_n(block.samples, block.count, 0.f);
}

MicrophoneSource::MicrophoneSource(const QString& device, host::SceneObject* object)
    : m_samples(std::make_shared<SampleQueue>(host::AudioMixer::sampleRate / 5)) {
    host::Audio* audio = host::Audio::instance();
    host::AudioClipPtr clip = audio ? audio->microphone().start(device) : nullptr;
    // Thrown before the object is touched, so a failure leaves no audio source behind.
    if (!clip) throw std::runtime_error("the device cannot record");
    m_source = object->component<host::AudioSource>();
    if (!m_source) m_source = object->add<host::AudioSource>();
    m_source->setClip(std::move(clip));
    m_source->loop = true;
    // The hook shares ownership of the queue instead of capturing this, so it doesn't depend on
    // the members of this object.
    m_hook = m_source->addHook(HookOrder,
                               [samples = m_samples](host::AudioBlock block) { takeSound(*samples, block); });
    m_source->play();
}

MicrophoneSource::~MicrophoneSource() {
    if (host::Audio* audio = host::Audio::instance()) audio->microphone().stop();
    if (!m_source) return;
    m_source->stop();
    m_source->setClip(nullptr);
}

bool MicrophoneSource::isRecording() {
    host::Audio* audio = host::Audio::instance();
    return audio && audio->microphone().isRecording();
}
