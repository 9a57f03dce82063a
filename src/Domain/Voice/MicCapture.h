#pragma once

#include "Host/Audio/AudioSource.h"

#include <atomic>
#include <mutex>

//! The level of the microphone and its last two seconds, as one channel. Written on the audio thread.
class MicSignal {
public:
    std::atomic<float> Peak = 0, Rms = 0;

    //! Makes the memory for the last seconds. Never again afterwards, so that the audio thread can use it.
    void EnsureRingBuffer();
    void take(host::AudioBlock block);
    //! Fills a block with what was heard `delaySamples` ago, at least one block behind the newest.
    void FillPlayback(host::AudioBlock dest, int delaySamples, float gain) const;

private:
    std::vector<float> _ring;
    int _write = 0;
    mutable std::mutex _ringLock;
};

//! Measures what the microphone records, before anyone takes it. Sits on the capture object.
class MicCaptureLevelMeter : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;
    int executionOrder() const override { return -1000; }

    float Peak() const { return m_signal->Peak; }
    float Rms() const { return m_signal->Rms; }
    void EnsureRingBuffer() { m_signal->EnsureRingBuffer(); }
    const std::shared_ptr<MicSignal>& signal() const { return m_signal; }
    void listenTo(host::AudioSource* source);

private:
    // Shared with the audio thread, which must not touch this object
    const std::shared_ptr<MicSignal> m_signal = std::make_shared<MicSignal>();
    host::AudioHook m_hook;
};

//! Lets testers hear their own microphone as others would: replaces the sound of its object's source.
class MicCaptureLoopbackFilter : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;
    int executionOrder() const override { return 1000; }

    void SetSource(const MicCaptureLevelMeter* meter);
    void SetDelayMs(int delay) { m_settings->delayMs = delay; }
    void SetGain(float gain) { m_settings->gain = gain; }

    struct Settings {
        std::atomic<int> delayMs = 120;
        std::atomic<float> gain = 0.55f;
    };
    //! What the hook does with a block; a missing signal is silent.
    static void filter(const MicSignal* source, const Settings& settings, host::AudioBlock block);

private:
    const std::shared_ptr<Settings> m_settings = std::make_shared<Settings>();
    std::shared_ptr<MicSignal> m_source;
    host::AudioHook m_hook;
};
