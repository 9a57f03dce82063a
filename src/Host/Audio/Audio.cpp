/*
 * Keeps sound going from the frame loop's Clocks phase. Each frame it opens the output once
 * something is audible, wakes the device for a part that is heard, and lets the frame's time pass
 * in the mixer for a part that no device moves. The object is a child of the loop and goes with
 * it.
 */
#include "Host/Audio/Audio.h"

#include "Host/Audio/AudioOutput.h"
#include "Host/Frame/FrameLoop.h"

namespace host {

static Audio* theAudio = nullptr;

Audio::Audio(QObject* loop) : QObject(loop) { theAudio = this; }

Audio::~Audio() { theAudio = nullptr; }

Audio* Audio::instance() {
    auto* loop = FrameLoop::instance();
    if (!theAudio && loop) {
        auto* made = new Audio(loop);
        loop->addPhaseWork(FrameLoop::Phase::Clocks, made, [made] { made->onFrame(); });
    }
    return loop ? theAudio : nullptr;
}

Microphone& Audio::microphone() {
    if (!m_microphone) {
        if (FrameLoop::instance()->clock().isSteppedByHand())
            m_microphone = std::make_unique<SyntheticMicrophone>();
        else
            m_microphone = std::make_unique<SystemMicrophone>();
    }
    return *m_microphone;
}

void Audio::onFrame() {
    if (m_mixer->isIdle()) return;
    const FrameClock& clock = FrameLoop::instance()->clock();
    if (!m_output && !clock.isSteppedByHand() && m_mixer->isAudible())
        m_output = std::make_unique<AudioOutput>(m_mixer);
    for (const auto part : {AudioMixer::Part::Main, AudioMixer::Part::Music}) {
        if (m_output && m_mixer->isAudible(part)) m_output->wake(part);
        // A `wake` that takes hold marks its part as moved, so no time is skipped while the device
        // is still opening.
        if (!m_output || !m_output->isMoving(part)) m_mixer->skip(clock.unscaledDeltaTime(), part);
    }
}

} // namespace host
