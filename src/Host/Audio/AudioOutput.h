#pragma once

#include "Host/Audio/AudioMixer.h"

#include <QByteArray>
#include <QObject>
#include <QTimer>

#include <atomic>
#include <memory>
#include <vector>

class QAudioSink;
class QIODevice;
class QMediaDevices;

namespace host {

//! Plays a mixer on the system's default device. Lives on a thread of its own. After a second without a sound
//! the device rests, and with it the thread.
class AudioOutput : public QObject {
    Q_OBJECT

public:
    explicit AudioOutput(std::shared_ptr<AudioMixer> mixer);
    ~AudioOutput() override;

    void start();
    void stop();
    //! Whether the device takes sound. It is given a moment to open.
    bool isMoving() const;
    //! To be called on any thread when there is something to hear. Costs next to nothing while the device
    //! plays.
    void wake();

private:
    void openDevice();
    void feed();
    void rest();
    QByteArray render(qint64 bytes);

    std::shared_ptr<AudioMixer> m_mixer;
    std::unique_ptr<QMediaDevices> m_devices;
    std::unique_ptr<QAudioSink> m_sink;
    QIODevice* m_device = nullptr; // where the sink takes its sound
    QTimer m_timer{this};
    QByteArray m_unsent;
    std::vector<float> m_samples;
    bool m_integers = false;
    std::atomic<qint64> m_lastMoved;
    qint64 m_lastHeard = 0;
    std::atomic_bool m_isResting = false;
};

} // namespace host
