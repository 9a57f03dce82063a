#include "Host/Audio/AudioOutput.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QDeadlineTimer>
#include <QMediaDevices>

#include <algorithm>

namespace host {

static constexpr int bufferMs = 80, feedingMs = 30;
static constexpr int silenceBeforeRestMs = 1000;

static qint64 nowMs() { return QDeadlineTimer::current(Qt::PreciseTimer).deadline(); }

AudioOutput::AudioOutput(std::shared_ptr<AudioMixer> mixer)
    : m_mixer(std::move(mixer)), m_lastMoved(nowMs()) {
    m_timer.setTimerType(Qt::PreciseTimer);
    m_timer.setInterval(feedingMs);
    connect(&m_timer, &QTimer::timeout, this, &AudioOutput::feed);
}

AudioOutput::~AudioOutput() = default;

bool AudioOutput::isMoving() const { return nowMs() - m_lastMoved < 500; }

void AudioOutput::start() {
    m_devices = std::make_unique<QMediaDevices>();
    connect(m_devices.get(), &QMediaDevices::audioOutputsChanged, this, [this] {
        if (!m_sink || m_sink->state() == QAudio::StoppedState) openDevice();
    });
    openDevice();
}

void AudioOutput::stop() {
    m_timer.stop();
    m_sink.reset();
    m_devices.reset();
}

void AudioOutput::openDevice() {
    m_timer.stop();
    m_sink.reset();
    m_isResting = false;
    const QAudioDevice device = QMediaDevices::defaultAudioOutput();
    if (device.isNull()) {
        qInfo("No sound device: sounds pass unheard");
        m_lastMoved = 0;
        return;
    }
    QAudioFormat format;
    format.setSampleRate(AudioMixer::sampleRate);
    format.setChannelCount(AudioMixer::channels);
    format.setSampleFormat(QAudioFormat::Float);
    m_integers = !device.isFormatSupported(format);
    if (m_integers) format.setSampleFormat(QAudioFormat::Int16);

    m_sink = std::make_unique<QAudioSink>(device, format);
    m_sink->setBufferSize(format.bytesForDuration(bufferMs * 1000));
    // Written to rather than read from: a sink that reads takes whole periods only, and may wait for ever
    // for the last part of its buffer.
    m_device = m_sink->start();
    if (!m_device || m_sink->error() != QAudio::NoError) {
        qWarning("The sound device \"%s\" doesn't open", qPrintable(device.description()));
        m_sink.reset();
        return;
    }
    m_lastHeard = nowMs();
    m_timer.start();
}

void AudioOutput::rest() {
    m_timer.stop();
    m_sink->suspend();
    m_isResting = true;
}

void AudioOutput::wake() {
    if (!m_isResting.exchange(false)) return;
    m_lastMoved = nowMs(); // nothing is to pass unheard until the device runs again
    QMetaObject::invokeMethod(
        this,
        [this] {
            if (!m_sink) return;
            m_sink->resume();
            if (m_sink->state() == QAudio::StoppedState) return openDevice();
            m_lastHeard = nowMs();
            m_timer.start();
            feed();
        },
        Qt::QueuedConnection);
}

void AudioOutput::feed() {
    if (m_mixer->isAudible())
        m_lastHeard = nowMs();
    else if (nowMs() - m_lastHeard > silenceBeforeRestMs)
        return rest();
    const qint64 room = m_sink->bytesFree();
    if (room <= 0) return;
    m_lastMoved = nowMs();
    if (m_unsent.size() < room) m_unsent += render(room - m_unsent.size());
    m_unsent.remove(0, std::max<qint64>(0, m_device->write(m_unsent)));
}

QByteArray AudioOutput::render(qint64 bytes) {
    const qint64 sampleSize = m_integers ? sizeof(qint16) : sizeof(float);
    const qint64 frames = bytes / (sampleSize * AudioMixer::channels);
    m_samples.resize(size_t(frames * AudioMixer::channels));
    m_mixer->render(m_samples.data(), int(frames));
    QByteArray rendered(qsizetype(m_samples.size()) * sampleSize, Qt::Uninitialized);
    if (m_integers)
        std::transform(m_samples.begin(), m_samples.end(), reinterpret_cast<qint16*>(rendered.data()),
                       [](float value) { return qint16(value * 32767); });
    else
        std::copy(m_samples.begin(), m_samples.end(), reinterpret_cast<float*>(rendered.data()));
    return rendered;
}

} // namespace host
