/*
 * Measures the level of microphone blocks and keeps a mono history of them in a ring, from which a
 * delayed copy can replace the sound of another source. The meter's hook passes blocks to take,
 * which writes the history; the loopback's hook calls FillPlayback, which reads it under the same
 * lock. History is stored once EnsureRingBuffer has run; until then playback is silent.
 */
#include "Domain/Voice/MicCapture.h"

#include <algorithm>
#include <cmath>

using host::AudioBlock;
using host::AudioMixer;

void MicSignal::EnsureRingBuffer() {
    const std::lock_guard lock(_ringLock);
    if (_ring.empty()) _ring.resize(2 * AudioMixer::sampleRate);
}

void MicSignal::take(AudioBlock block) {
    if (!block.samples || block.count <= 0) {
        Peak = Rms = 0;
        return;
    }
    float peak = 0;
    double squares = 0;
    for (int i = 0; i < block.count; ++i) {
        peak = std::max(peak, std::abs(block.samples[i]));
        squares += double(block.samples[i]) * block.samples[i];
    }
    Peak = peak;
    Rms = float(std::sqrt(squares / block.count));

    const std::lock_guard lock(_ringLock);
    // The level above is measured even while there is no ring.
    if (_ring.empty()) return;
    const int channels = std::max(1, block.channels);
    for (int frame = 0; frame < block.count / channels; ++frame) {
        float sum = 0;
        for (int channel = 0; channel < channels; ++channel)
            sum += block.samples[frame * channels + channel];
        _ring[size_t(_write)] = sum / float(channels);
        // In a full ring _write stands on the oldest sample, which is overwritten next.
        _write = (_write + 1) % int(_ring.size());
    }
}

void MicSignal::FillPlayback(AudioBlock dest, int delaySamples, float gain) const {
    if (!dest.samples || dest.count <= 0) return;
    const std::lock_guard lock(_ringLock);
    if (_ring.empty()) {
        std::fill_n(dest.samples, dest.count, 0.f);
        return;
    }
    const int channels = std::max(1, dest.channels), frames = dest.count / channels, size = int(_ring.size());
    // From less than a block behind, the rest of the block would be the oldest sound
    const int delay = std::min(std::max(delaySamples, frames), size - 1);
    // The delay is at most size - 1, so adding size keeps the dividend from going negative: with
    // size 96000, _write 100 and delay 5760, reading starts at 90340.
    int read = (_write - delay + size) % size;
    for (int frame = 0; frame < frames; ++frame) {
        std::fill_n(dest.samples + frame * channels, channels, _ring[size_t(read)] * std::max(0.f, gain));
        read = (read + 1) % size;
    }
}

void MicCaptureLevelMeter::listenTo(host::AudioSource* source) {
    m_hook =
        source->addHook(executionOrder(), [signal = m_signal](AudioBlock block) { signal->take(block); });
}

void MicCaptureLoopbackFilter::filter(const MicSignal* source, const Settings& settings, AudioBlock block) {
    if (source)
        source->FillPlayback(block,
                             std::clamp(settings.delayMs.load(), 0, 2000) * AudioMixer::sampleRate / 1000,
                             settings.gain);
    else
        std::fill_n(block.samples, block.count, 0.f);
}

void MicCaptureLoopbackFilter::SetSource(const MicCaptureLevelMeter* meter) {
    auto signal = meter ? meter->signal() : nullptr;
    // A null meter gets past this check, so its hook fills the source with silence.
    if (signal && signal == m_source) return;
    m_source = signal;
    // The hook shares the settings, so a later change of delay or gain needs no new hook.
    if (auto* source = object()->component<host::AudioSource>())
        m_hook = source->addHook(executionOrder(), [signal, settings = m_settings](AudioBlock block) {
            filter(signal.get(), *settings, block);
        });
}
