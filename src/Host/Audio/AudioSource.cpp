#include "Host/Audio/AudioSource.h"

#include "Host/Audio/Audio.h"
#include "Host/Scene/Guarded.h"

#include <algorithm>

namespace host {

AudioSource::AudioSource(QObject* parent) : SceneComponent(parent) {}

AudioSource::~AudioSource() {
    if (m_bus) m_mixer->removeBus(m_bus);
}

const AudioMixer::BusPtr& AudioSource::bus() {
    if (auto* audio = Audio::instance(); audio && !m_bus) {
        m_mixer = audio->mixer();
        m_bus = m_mixer->addBus();
        applyVolume();
        m_mixer->setPitch(m_bus, m_pitch);
        m_mixer->setMusic(m_bus, isMusic);
    }
    return m_bus;
}

void AudioSource::setClip(AudioClipPtr clip) {
    if (clip == m_clip) return;
    m_clip = std::move(clip);
    emit clipChanged();
}

void AudioSource::setSource(const QUrl& url) {
    if (url == m_url) return;
    m_url = url;
    m_clip =
        url.isEmpty() ? nullptr : AudioClip::load(url.isLocalFile() ? url.toLocalFile() : url.toString());
    emit clipChanged();
}

void AudioSource::setVolume(double volume) {
    if (volume == m_volume) return;
    m_volume = volume;
    applyVolume();
    emit volumeChanged();
}

void AudioSource::setPitch(double pitch) {
    m_pitch = pitch;
    if (m_bus) m_mixer->setPitch(m_bus, pitch);
}

void AudioSource::setMuted(bool muted) {
    m_muted = muted;
    applyVolume();
}

void AudioSource::applyVolume() {
    if (m_bus) m_mixer->setVolume(m_bus, m_muted ? 0 : float(m_volume));
}

bool AudioSource::canPlay() const { return enabled() && !isGone() && object() && object()->isActive(); }

void AudioSource::play() {
    if (!canPlay()) return;
    std::erase_if(m_playing, [this](const Playing& playing) {
        if (playing.isMain) m_mixer->stop(playing.voice);
        return playing.isMain;
    });
    start({m_clip}, 1, {}, true);
}

void AudioSource::playOnce(const AudioClipPtr& clip, double gain) {
    if (canPlay()) start({clip}, gain, {}, false);
}

void AudioSource::playAll(std::vector<AudioClipPtr> clips, std::function<void()> then) {
    if (canPlay()) start(std::move(clips), 1, std::move(then), false);
}

void AudioSource::start(std::vector<AudioClipPtr> clips, double gain, std::function<void()> then,
                        bool isMain) {
    if (!bus()) return;
    m_playing.push_back(
        {m_mixer->play(m_bus, std::move(clips), float(gain), isMain && loop), std::move(then), isMain});
}

void AudioSource::stop() {
    for (const Playing& playing : std::exchange(m_playing, {}))
        m_mixer->stop(playing.voice);
}

bool AudioSource::isPlaying() const {
    return std::any_of(m_playing.begin(), m_playing.end(),
                       [this](const Playing& playing) { return m_mixer->isPlaying(playing.voice); });
}

TweenHandle AudioSource::fadeTo(double volume, double seconds) {
    return tween::value(this, m_volume, volume, seconds, [this](double now) { setVolume(now); })
        .ease(Ease::Linear);
}

AudioHook AudioSource::addHook(int order, AudioHookFunction hook) {
    if (!bus()) return {};
    return AudioHook(m_mixer, m_mixer->addHook(m_bus, order, std::move(hook)));
}

void AudioSource::onShown() {
    if (playOnShown) play();
}

void AudioSource::onFrame() {
    const auto ended =
        std::stable_partition(m_playing.begin(), m_playing.end(),
                              [this](const Playing& playing) { return m_mixer->isPlaying(playing.voice); });
    std::vector<Playing> done(std::make_move_iterator(ended), std::make_move_iterator(m_playing.end()));
    m_playing.erase(ended, m_playing.end());

    const QPointer<AudioSource> self(this);
    for (const Playing& playing : done) {
        if (playing.isMain) emit finished();
        if (playing.then) guarded("end of sound", nullptr, playing.then);
        if (!self || isGone()) return;
    }
}

} // namespace host
