#include "Host/Audio/Audio.h"

#include "Host/Audio/AudioOutput.h"
#include "Host/Audio/MusicOutput.h"
#include "Host/Frame/FrameLoop.h"

namespace host {

static Audio* theAudio = nullptr;

Audio::Audio(QObject* loop) : QObject(loop) { theAudio = this; }

Audio::~Audio() {
    theAudio = nullptr;
    m_music.reset();
    if (!m_output) return;
    QMetaObject::invokeMethod(m_output.get(), &AudioOutput::stop, Qt::BlockingQueuedConnection);
    m_thread.quit();
    m_thread.wait();
}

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
    if (!clock.isSteppedByHand() && m_mixer->hasAudibleMusic()) {
        if (!m_music) m_music = std::make_unique<MusicOutput>(m_mixer);
        m_music->start();
    }
    const bool isAudible = m_mixer->isAudible();
    if (!clock.isSteppedByHand() && !m_output && isAudible) {
        m_output = std::make_unique<AudioOutput>(m_mixer);
        m_output->moveToThread(&m_thread);
        m_thread.setObjectName("Audio");
        m_thread.start(QThread::TimeCriticalPriority);
        QMetaObject::invokeMethod(m_output.get(), &AudioOutput::start, Qt::QueuedConnection);
    }
    if (m_output && isAudible) m_output->wake();
    if (!m_output || !m_output->isMoving()) m_mixer->skip(clock.unscaledDeltaTime());
    if (m_music && !m_music->isPlaying()) m_mixer->skip(clock.unscaledDeltaTime(), AudioMixer::Part::Music);
}

} // namespace host
