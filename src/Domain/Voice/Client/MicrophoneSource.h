#pragma once

#include "Domain/Voice/Client/SampleQueue.h"
#include "Host/Audio/AudioMixer.h"
#include "Host/Scene/Ref.h"

#include <QString>

#include <memory>

namespace host {
class AudioSource;
class SceneObject;
} // namespace host

//! Records from a device for as long as it lives. Puts an audio source on its object, which plays what is
//! recorded without being heard: hooks before this one's see the sound, which is then taken and cleared.
class MicrophoneSource {
public:
    static constexpr int HookOrder = 0;

    //! Throws std::runtime_error when the device cannot record.
    MicrophoneSource(const QString& device, host::SceneObject* object);
    ~MicrophoneSource();
    Q_DISABLE_COPY_MOVE(MicrophoneSource)

    static bool isRecording();
    host::AudioSource* source() const { return m_source; }
    const std::shared_ptr<SampleQueue>& samples() const { return m_samples; }

private:
    const std::shared_ptr<SampleQueue> m_samples;
    host::Ref<host::AudioSource> m_source;
    host::AudioHook m_hook;
};
