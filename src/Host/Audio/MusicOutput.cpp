#include "Host/Audio/MusicOutput.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QMediaDevices>
#include <QThread>

namespace host {

static constexpr int musicBufferMs = 160, musicFeedingMs = 60;
static constexpr int openingMs = 60; // some devices lose the first moment
static constexpr int silenceBeforeEndMs = 1000, longestStallMs = 5000;
static constexpr qint64 frameBytes = AudioMixer::channels * sizeof(float);

MusicOutput::MusicOutput(std::shared_ptr<AudioMixer> mixer) : m_mixer(std::move(mixer)) {}

MusicOutput::~MusicOutput() {
    if (!m_thread) return;
    m_end.release();
    m_thread->wait();
}

void MusicOutput::start() {
    if (m_hasFailed || m_isPlaying.exchange(true)) return;
    if (m_thread) m_thread->wait(); // it has ended, or is about to
    m_mixer->setMusicApart(true);
    m_thread.reset(QThread::create([this] {
        m_hasFailed = !play();
        if (m_hasFailed) m_mixer->setMusicApart(false);
        m_isPlaying = false;
    }));
    m_thread->setObjectName("Music");
    m_thread->start(QThread::TimeCriticalPriority);
}

bool MusicOutput::play() {
    QAudioFormat format;
    format.setSampleRate(AudioMixer::sampleRate);
    format.setChannelCount(AudioMixer::channels);
    format.setSampleFormat(QAudioFormat::Float);
    const QAudioDevice speaker = QMediaDevices::defaultAudioOutput();
    if (speaker.isNull() || !speaker.isFormatSupported(format)) return false;

    QAudioSink sink(speaker, format);
    sink.setBufferSize(format.bytesForDuration(musicBufferMs * 1000));
    QIODevice* device = sink.start();
    if (!device || sink.error() != QAudio::NoError) return false;
    device->write(QByteArray(format.bytesForDuration(openingMs * 1000), '\0'));
    int silence = 0, stall = 0;
    do {
        silence = m_mixer->isAudible(AudioMixer::Part::Music) ? 0 : silence + musicFeedingMs;
        stall = sink.bytesFree() < frameBytes ? stall + musicFeedingMs : 0;
        if (stall > longestStallMs || !feed(sink, *device)) return false;
    } while (silence < silenceBeforeEndMs && !m_end.tryAcquire(1, musicFeedingMs));
    sink.reset();
    return true;
}

bool MusicOutput::feed(QAudioSink& sink, QIODevice& device) {
    const qint64 room = sink.bytesFree() / frameBytes;
    m_samples.resize(size_t(room * AudioMixer::channels));
    m_mixer->render(m_samples.data(), int(room), AudioMixer::Part::Music);
    const auto* bytes = reinterpret_cast<const char*>(m_samples.data());
    for (qint64 done = 0; done < room * frameBytes;) {
        const qint64 taken = device.write(bytes + done, room * frameBytes - done);
        if (taken <= 0) return false;
        done += taken;
    }
    return sink.state() != QAudio::StoppedState;
}

} // namespace host
