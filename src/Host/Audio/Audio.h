#pragma once

#include "Host/Audio/AudioMixer.h"
#include "Host/Audio/Microphone.h"

#include <QObject>

#include <memory>

namespace host {

class AudioOutput;

//! The app's sound: one mixer and the device that plays it.
//!
//! The device opens with a sound, on a thread of its own. While there is none, or it stands still,
//! the frame clock moves the sounds on, so that their ends come all the same; with a frame loop stepped by
//! hand that is always so.
class Audio : public QObject {
    Q_OBJECT

public:
    //! Made on first use, part of the frame loop; null while there is none.
    static Audio* instance();
    ~Audio() override;

    const std::shared_ptr<AudioMixer>& mixer() const { return m_mixer; }

    //! The device's microphone; a synthetic one when the frame loop is stepped by hand.
    Microphone& microphone();
    void setMicrophone(std::unique_ptr<Microphone> microphone) { m_microphone = std::move(microphone); }

private:
    explicit Audio(QObject* loop);
    void onFrame();

    std::shared_ptr<AudioMixer> m_mixer = std::make_shared<AudioMixer>();
    std::unique_ptr<Microphone> m_microphone;
    std::unique_ptr<AudioOutput> m_output;
};

} // namespace host
