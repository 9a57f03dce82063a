#pragma once

#include "Host/Audio/AudioMixer.h"

#include <QSemaphore>

#include <atomic>
#include <memory>

class QIODevice;
class QAudioSink;
class QThread;

namespace host {

//! Plays the mixer's music on a device of its own. Its buffer is longer than that of other sounds, so that
//! neither the app nor the device has to wake up for each small part, and still short enough for the ear:
//! whatever changes is heard a sixth of a second later. After a second of silence the device closes.
//!
//! Its thread has no event loop: a sink would wake that up fifty times a second.
class MusicOutput {
public:
    explicit MusicOutput(std::shared_ptr<AudioMixer> mixer);
    ~MusicOutput();

    //! To be called while there is music to hear. Does nothing while it plays already.
    void start();
    bool isPlaying() const { return m_isPlaying; }

private:
    //! Until there is nothing to hear. False when the device doesn't take it.
    bool play();
    bool feed(QAudioSink& sink, QIODevice& device);

    std::shared_ptr<AudioMixer> m_mixer;
    std::unique_ptr<QThread> m_thread;
    std::atomic_bool m_isPlaying = false;
    std::atomic_bool m_hasFailed = false; // the first device will do
    QSemaphore m_end;
    std::vector<float> m_samples;
};

} // namespace host
