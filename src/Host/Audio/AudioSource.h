#pragma once

#include "Host/Audio/AudioMixer.h"
#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"

#include <QUrl>

namespace host {

//! Plays sounds on an active object; falls silent when hidden. Missing clips are silence of no length.
class AudioSource : public SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! A packaged WAV file.
    Q_PROPERTY(QUrl source READ source WRITE setSource NOTIFY clipChanged)
    Q_PROPERTY(double length READ length NOTIFY clipChanged)
    Q_PROPERTY(double volume READ volume WRITE setVolume NOTIFY volumeChanged)
    Q_PROPERTY(double pitch READ pitch WRITE setPitch)
    Q_PROPERTY(bool muted READ muted WRITE setMuted)
    Q_PROPERTY(bool loop MEMBER loop)
    Q_PROPERTY(bool playOnShown MEMBER playOnShown)

public:
    explicit AudioSource(QObject* parent = nullptr);
    ~AudioSource() override;

    const AudioClipPtr& clip() const { return m_clip; }
    //! Counts from the next `play` on.
    void setClip(AudioClipPtr clip);
    QUrl source() const { return m_url; }
    void setSource(const QUrl& url);
    //! Of the clip, in seconds.
    double length() const { return m_clip ? m_clip->length() : 0; }

    double volume() const { return m_volume; }
    void setVolume(double volume);
    double pitch() const { return m_pitch; }
    void setPitch(double pitch);
    bool muted() const { return m_muted; }
    void setMuted(bool muted);

    //! Plays the clip from its start, also when it plays already.
    Q_INVOKABLE void play();
    //! Plays a clip once over everything else.
    void playOnce(const AudioClipPtr& clip, double gain = 1);
    //! Plays clips once, without a gap, then calls back; silently stopped lists don't.
    void playAll(std::vector<AudioClipPtr> clips, std::function<void()> then = {});
    //! Ends everything that this source plays.
    Q_INVOKABLE void stop();
    //! Whether anything sounds.
    Q_INVOKABLE bool isPlaying() const;
    TweenHandle fadeTo(double volume, double seconds);

    //! Sees each block of what this source plays; lower orders first.
    [[nodiscard]] AudioHook addHook(int order, AudioHookFunction hook);

    bool loop = false;
    bool playOnShown = false;
    //! Set before the first sound: long music, whose device may rest between its seconds. It sounds the same.
    bool isMusic = false;

signals:
    void clipChanged();
    void volumeChanged();
    //! The clip has ended by itself.
    void finished();

protected:
    void onShown() override;
    void onHidden() override { stop(); }
    void onFrame() override;

private:
    struct Playing {
        AudioMixer::VoiceId voice;
        std::function<void()> then;
        bool isMain;
    };
    bool canPlay() const;
    const AudioMixer::BusPtr& bus();
    void start(std::vector<AudioClipPtr> clips, double gain, std::function<void()> then, bool isMain);
    void applyVolume();

    std::shared_ptr<AudioMixer> m_mixer;
    AudioMixer::BusPtr m_bus;
    std::vector<Playing> m_playing;
    AudioClipPtr m_clip;
    QUrl m_url;
    double m_volume = 1, m_pitch = 1;
    bool m_muted = false;
};

} // namespace host
