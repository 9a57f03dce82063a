/*
 * Ties a track's clip to an audio source for the stream's lifetime, and stops the source before
 * taking the clip away.
 */
#include "Domain/Voice/Client/AudioRoom.h"

#include "Host/Audio/AudioSource.h"

RemoteAudioStream::RemoteAudioStream(const RemoteAudioTrack& track, host::AudioSource* source)
    : m_source(source) {
    source->setClip(track.sound);
}

RemoteAudioStream::~RemoteAudioStream() {
    if (!m_source) return;
    m_source->stop();
    m_source->setClip(nullptr);
}
