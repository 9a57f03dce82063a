#pragma once

#include "Host/Audio/AudioMixer.h"

#include <QtGlobal>

#include <array>
#include <atomic>
#include <memory>

struct pa_context;
struct pa_stream;
struct pa_threaded_mainloop;

namespace host {

//! Plays a mixer on the system's default device, each part through a stream of its own: music has a longer
//! buffer, so that neither the app nor the device has to wake up for each small part.
//!
//! The sound server asks for more when it needs it, on a thread that does nothing else. A stream closes after
//! a second of silence. Where the server ends, or there is none, it is looked for each second while there is
//! something to hear.
class AudioOutput {
public:
    explicit AudioOutput(std::shared_ptr<AudioMixer> mixer);
    ~AudioOutput();
    Q_DISABLE_COPY_MOVE(AudioOutput)

    //! To be called while there is something to hear. Costs next to nothing while that plays.
    void wake(AudioMixer::Part part);
    //! Whether the device takes sound. It is given a moment to open.
    bool isMoving(AudioMixer::Part part) const;

private:
    struct Stream {
        AudioOutput* output = nullptr;
        AudioMixer::Part part = AudioMixer::Part::Main;
        pa_stream* stream = nullptr;
        std::atomic_bool isAwake = false;
        std::atomic<qint64> lastMoved = 0;
        qint64 lastHeard = 0;
        size_t opening = 0; //!< bytes of silence that come first
    };

    void connectToServer();
    void disconnectFromServer();
    void open(Stream& stream);
    void close(Stream& stream);
    void feed(Stream& stream, size_t bytes);
    void lose(Stream& stream);
    void loseServer();

    const std::shared_ptr<AudioMixer> m_mixer;
    pa_threaded_mainloop* const m_loop; // its lock holds all but what is atomic
    pa_context* m_context = nullptr;
    std::array<Stream, 2> m_streams;
    std::atomic<qint64> m_nextTry = 0;
    bool m_isLost = false;
};

} // namespace host
