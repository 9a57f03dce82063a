/*
 * Plays the mixer through PulseAudio, with one stream for each part, so that music can have a
 * longer buffer than the rest. `wake` connects to the server and opens what is needed; from then
 * on the server asks for bytes on the mainloop's thread and `feed` answers them from the mixer. A
 * stream that stays silent closes itself until the next `wake`. Work on the connection from other
 * threads takes the mainloop's lock, while callbacks run with it already held. A failure only
 * marks streams as lost, and a later `wake` clears away what is left.
 */
#include "Host/Audio/AudioOutput.h"

#include <QCoreApplication>
#include <QDeadlineTimer>

#include <pulse/pulseaudio.h>

#include <algorithm>
#include <cstring>
#include <utility>

namespace host {

static constexpr int bufferMs = 80, musicBufferMs = 160;
static constexpr int openingMs = 60; // some devices lose the first moment of the music
static constexpr int silenceBeforeRestMs = 1000, openAgainMs = 1000;
static constexpr size_t frameSize = AudioMixer::channels * sizeof(float);
static constexpr pa_sample_spec soundFormat{PA_SAMPLE_FLOAT32NE, AudioMixer::sampleRate,
                                            AudioMixer::channels};

// Rounds to whole frames before it counts bytes: 80 ms are 3840 frames of 8 bytes, 30720 in all.
static constexpr size_t bytesOf(int ms) { return size_t(AudioMixer::sampleRate) * ms / 1000 * frameSize; }

static qint64 nowMs() { return QDeadlineTimer::current(Qt::PreciseTimer).deadline(); }

namespace {

//! Keeps the server's answers waiting.
class LoopLock {
public:
    explicit LoopLock(pa_threaded_mainloop* loop) : m_loop(loop) { pa_threaded_mainloop_lock(loop); }
    ~LoopLock() { pa_threaded_mainloop_unlock(m_loop); }
    Q_DISABLE_COPY_MOVE(LoopLock)

private:
    pa_threaded_mainloop* m_loop;
};

} // namespace

AudioOutput::AudioOutput(std::shared_ptr<AudioMixer> mixer)
    : m_mixer(std::move(mixer)), m_loop(pa_threaded_mainloop_new()) {
    for (const auto part : {AudioMixer::Part::Main, AudioMixer::Part::Music}) {
        // The callbacks are given nothing but their stream, and find the output and the part
        // through it.
        m_streams[size_t(part)].output = this;
        m_streams[size_t(part)].part = part;
    }
    m_mixer->setMusicApart(true);
    pa_threaded_mainloop_set_name(m_loop, "Audio");
    pa_threaded_mainloop_start(m_loop);
}

AudioOutput::~AudioOutput() {
    {
        // Let go before the loop is stopped: stopping waits for the thread, which needs this lock
        // to finish.
        const LoopLock lock(m_loop);
        disconnectFromServer();
    }
    pa_threaded_mainloop_stop(m_loop);
    pa_threaded_mainloop_free(m_loop);
}

bool AudioOutput::isMoving(AudioMixer::Part part) const {
    // Half a second is longer than either buffer, so a stream that is being fed doesn't seem to
    // stand still between two requests.
    return nowMs() - m_streams[size_t(part)].lastMoved < 500;
}

void AudioOutput::wake(AudioMixer::Part part) {
    Stream& stream = m_streams[size_t(part)];
    if (stream.isAwake || nowMs() < m_nextTry) return;
    const LoopLock lock(m_loop);
    // Has to come before the stream is marked awake, since closing the streams clears that mark.
    if (m_context && !PA_CONTEXT_IS_GOOD(pa_context_get_state(m_context))) disconnectFromServer();
    stream.isAwake = true;
    stream.lastMoved = nowMs(); // nothing is to pass unheard until the device runs
    // While a connection is still being made, nothing opens here: its state callback opens the
    // streams that are awake by then.
    if (!m_context)
        connectToServer();
    else if (pa_context_get_state(m_context) == PA_CONTEXT_READY)
        open(stream);
}

void AudioOutput::connectToServer() {
    m_context = pa_context_new(pa_threaded_mainloop_get_api(m_loop),
                               qUtf8Printable(QCoreApplication::applicationName()));
    const auto onState = [](pa_context* context, void* self) {
        auto* output = static_cast<AudioOutput*>(self);
        const pa_context_state_t state = pa_context_get_state(context);
        if (!PA_CONTEXT_IS_GOOD(state)) return output->loseServer();
        if (state != PA_CONTEXT_READY) return;
        for (Stream& stream : output->m_streams)
            if (stream.isAwake) output->open(stream);
    };
    pa_context_set_state_callback(m_context, onState, this);
    // Starting one takes a while, so that is tried once
    const auto flags = m_isLost ? PA_CONTEXT_NOAUTOSPAWN : PA_CONTEXT_NOFLAGS;
    if (pa_context_connect(m_context, nullptr, flags, nullptr) < 0) loseServer();
}

void AudioOutput::disconnectFromServer() {
    for (Stream& stream : m_streams)
        close(stream);
    if (!m_context) return;
    // Taken off first, or the disconnect would itself be reported as a lost server and put off the
    // next try.
    pa_context_set_state_callback(m_context, nullptr, nullptr);
    pa_context_disconnect(m_context);
    pa_context_unref(std::exchange(m_context, nullptr));
}

void AudioOutput::open(Stream& stream) {
    close(stream);
    // Set again, because `close` has just cleared it.
    stream.isAwake = true;
    stream.lastHeard = nowMs();
    const bool isMusic = stream.part == AudioMixer::Part::Music;
    // For music 2880 frames, 23040 bytes of silence, which `feed` writes before the first sound.
    stream.opening = isMusic ? bytesOf(openingMs) : 0;
    stream.stream = pa_stream_new(m_context, isMusic ? "Music" : "Sounds", &soundFormat, nullptr);
    const auto onState = [](pa_stream* opened, void* self) {
        auto* stream = static_cast<Stream*>(self);
        const pa_stream_state_t state = pa_stream_get_state(opened);
        if (!PA_STREAM_IS_GOOD(state)) stream->output->lose(*stream);
        if (state == PA_STREAM_READY) stream->output->m_isLost = false;
    };
    const auto onRequest = [](pa_stream*, size_t bytes, void* self) {
        auto* stream = static_cast<Stream*>(self);
        stream->output->feed(*stream, bytes);
    };
    pa_stream_set_state_callback(stream.stream, onState, &stream);
    pa_stream_set_write_callback(stream.stream, onRequest, &stream);
    constexpr auto byServer = uint32_t(-1);
    const auto length = uint32_t(bytesOf(isMusic ? musicBufferMs : bufferMs));
    // Only the target length is asked for; with the flag for adjusted latency, the server sets its
    // own buffers to fit it.
    const pa_buffer_attr buffer{byServer, length, byServer, byServer, byServer};
    if (pa_stream_connect_playback(stream.stream, nullptr, &buffer, PA_STREAM_ADJUST_LATENCY, nullptr,
                                   nullptr) < 0)
        lose(stream);
}

void AudioOutput::close(Stream& stream) {
    stream.isAwake = false;
    if (!stream.stream) return;
    pa_stream_set_state_callback(stream.stream, nullptr, nullptr);
    pa_stream_set_write_callback(stream.stream, nullptr, nullptr);
    pa_stream_disconnect(stream.stream);
    pa_stream_unref(std::exchange(stream.stream, nullptr));
}

void AudioOutput::feed(Stream& stream, size_t bytes) {
    const qint64 now = nowMs();
    // Short pauses are filled with silence, so the device isn't closed and opened for each of
    // them. Once it rests, the frame clock moves on what still plays unheard.
    if (m_mixer->isAudible(stream.part))
        stream.lastHeard = now;
    else if (now - stream.lastHeard > silenceBeforeRestMs)
        return close(stream);
    stream.lastMoved = now;
    while (bytes >= frameSize) {
        void* samples = nullptr;
        // The silence ends exactly where `opening` does: of 30720 bytes asked for at first, 23040
        // are zeros and the next round renders the other 7680.
        size_t size = stream.opening ? std::min(stream.opening, bytes) : bytes;
        if (pa_stream_begin_write(stream.stream, &samples, &size) < 0 || !samples) return;
        // The server may offer another size than was asked for; only whole frames are written.
        size -= size % frameSize;
        if (stream.opening)
            std::memset(samples, 0, size);
        else
            m_mixer->render(static_cast<float*>(samples), int(size / frameSize), stream.part);
        stream.opening -= std::min(stream.opening, size);
        pa_stream_write(stream.stream, samples, size, nullptr, 0, PA_SEEK_RELATIVE);
        bytes -= size;
    }
}

//! It has no device, or the server has ended. What is left of it goes when it is tried again.
void AudioOutput::lose(Stream& stream) {
    m_nextTry = nowMs() + openAgainMs;
    stream.isAwake = false;
    // Makes `isMoving` false at once, so the frame clock takes over without waiting out the half
    // second.
    stream.lastMoved = 0;
    // Said once for a row of failures, until a stream is ready again.
    if (!std::exchange(m_isLost, true)) qInfo("No sound device opens: sounds pass unheard");
}

void AudioOutput::loseServer() {
    for (Stream& stream : m_streams)
        lose(stream);
}

} // namespace host
