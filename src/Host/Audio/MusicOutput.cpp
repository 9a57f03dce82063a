#include "Host/Audio/MusicOutput.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QMediaDevices>
#include <QThread>

using namespace std::chrono_literals;

namespace host {

static constexpr auto feedingTime = 600ms;
static constexpr qint64 frameBytes = AudioMixer::channels * sizeof(float);

MusicOutput::MusicOutput(std::shared_ptr<AudioMixer> mixer) : m_mixer(std::move(mixer)) {}

MusicOutput::~MusicOutput() {
    if (!m_thread) return;
    m_isEnding = true;
    m_mixer->endAhead();
    m_thread->wait();
}

void MusicOutput::start() {
    if (m_hasFailed || m_isPlaying.exchange(true)) return;
    if (m_thread) m_thread->wait(); // it has ended, or is about to
    m_thread.reset(QThread::create([this] {
        play();
        m_isPlaying = false;
    }));
    m_thread->setObjectName("Music");
    m_thread->start();
}

void MusicOutput::play() {
    QAudioFormat format;
    format.setSampleRate(AudioMixer::sampleRate);
    format.setChannelCount(AudioMixer::channels);
    format.setSampleFormat(QAudioFormat::Float);
    const QAudioDevice speaker = QMediaDevices::defaultAudioOutput();
    m_hasFailed = speaker.isNull() || !speaker.isFormatSupported(format);
    if (m_hasFailed) return;

    QAudioSink sink(speaker, format);
    sink.setBufferSize(format.bytesForDuration(2'000'000)); // some devices keep half of what is asked for
    QIODevice* device = sink.start();
    m_hasFailed = !device || sink.error() != QAudio::NoError ||
                  format.durationForBytes(sink.bufferSize()) < 900'000;
    if (m_hasFailed || m_isEnding || !m_mixer->beginAhead()) return;

    m_written = m_heard = m_stalls = 0;
    do
        m_hasFailed = !feed(sink, *device);
    while (!m_hasFailed && !m_isEnding && !m_mixer->waitForReturn(feedingTime));
    m_mixer->endAhead();
    // The other device takes over where it ends
    if (m_mixer->hasGoneOn()) QThread::msleep(AudioMixer::promptFrames * 1000 / AudioMixer::sampleRate);
    sink.reset();
}

bool MusicOutput::feed(QAudioSink& sink, QIODevice& device) {
    const qint64 room = sink.bytesFree() / frameBytes;
    const qint64 heard = std::max<qint64>(0, m_written + room - sink.bufferSize() / frameBytes);
    m_stalls = heard > m_heard || m_written == 0 ? 0 : m_stalls + 1;
    m_heard = heard;
    m_mixer->tellHeard(heard - AudioMixer::promptFrames);
    if (m_stalls > 1 || sink.state() == QAudio::StoppedState) return false;

    const qint64 silent = m_written == 0 ? std::min<qint64>(room, AudioMixer::promptFrames) : 0;
    m_samples.assign(size_t(room * AudioMixer::channels), 0.f);
    if (!m_mixer->renderAhead(m_samples.data() + silent * AudioMixer::channels, int(room - silent))) return true;
    const auto* bytes = reinterpret_cast<const char*>(m_samples.data());
    for (qint64 done = 0; done < room * frameBytes;) {
        const qint64 taken = device.write(bytes + done, room * frameBytes - done);
        if (taken <= 0) return false;
        done += taken;
    }
    m_written += room;
    return true;
}

} // namespace host
