#pragma once

#include "Host/Audio/AudioMixer.h"

#include <atomic>
#include <memory>

class QIODevice;
class QAudioSink;
class QThread;

namespace host {

//! Plays steady music from a buffer of a second, so that neither the app nor the device has to wake up for each
//! part of it. What changes goes back to the mixer's first device and is heard as soon as any sound.
//!
//! Its thread has no event loop: a sink would wake that up fifty times a second.
class MusicOutput {
public:
    explicit MusicOutput(std::shared_ptr<AudioMixer> mixer);
    ~MusicOutput();

    //! To be called while there is steady music. Does nothing while it plays already.
    void start();

private:
    void play();
    //! False when the device has taken nothing for too long.
    bool feed(QAudioSink& sink, QIODevice& device);

    std::shared_ptr<AudioMixer> m_mixer;
    std::unique_ptr<QThread> m_thread;
    std::atomic_bool m_isPlaying = false, m_isEnding = false;
    std::atomic_bool m_hasFailed = false; // the first device will do
    std::vector<float> m_samples;
    qint64 m_written = 0, m_heard = 0; // frames
    int m_stalls = 0;
};

} // namespace host
