#pragma once

#include "Domain/Voice/Client/SampleQueue.h"
#include "Host/Audio/AudioClip.h"
#include "Host/Scene/Ref.h"

#include <QObject>

#include <atomic>
#include <chrono>
#include <memory>
#include <vector>

namespace host {
class AudioSource;
}

// What the voice controller needs of the client of an audio room, whatever carries the sound. Everything here
// belongs to the main thread and reports there.

//! Something that takes a while.
class AudioRoomOperation : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isDone READ isDone)
    Q_PROPERTY(bool isError READ isError)
    Q_PROPERTY(QString error READ error)

public:
    bool isDone() const { return m_isDone; }
    bool isError() const { return m_isError; }
    QString error() const { return m_error; }

    // For the client; the first result counts
    void finish() { m_isDone = true; }
    void fail(const QString& error) {
        if (std::exchange(m_isDone, true)) return;
        m_isError = true;
        m_error = error;
    }

private:
    bool m_isDone = false, m_isError = false;
    QString m_error;
};
using AudioRoomOperationPtr = std::shared_ptr<AudioRoomOperation>;

//! The sound of another participant.
struct RemoteAudioTrack {
    host::AudioClipPtr sound;
};

//! Something that a participant offers to hear; its track is there once it is subscribed to.
struct AudioPublication {
    enum class Kind { Audio, Other };
    QString name;
    Kind kind = Kind::Audio;
    std::shared_ptr<RemoteAudioTrack> track;
};

struct AudioParticipant {
    QString identity;
    std::vector<std::shared_ptr<AudioPublication>> publications;
};

//! The own sound: whatever is written into its samples, from any thread.
class LocalAudioTrack {
public:
    LocalAudioTrack(const QString& name, std::shared_ptr<SampleQueue> samples)
        : name(name), samples(std::move(samples)) {}

    const QString name;
    const std::shared_ptr<SampleQueue> samples;

    bool isMuted() const { return m_isMuted; }
    void setMuted(bool muted) { m_isMuted = muted; }

private:
    std::atomic<bool> m_isMuted = false;
};

struct AudioRoomOptions {
    std::chrono::milliseconds patience = std::chrono::seconds(20); //!< for getting back in after a loss
    bool autoSubscribe = false;                                    //!< to all that others publish
    bool dynacast = false;       //!< sends nothing while nobody could hear it
    bool adaptiveStream = false; //!< leaves sound that nobody plays undecoded
};

struct AudioPublishOptions {
    enum class Source { Unknown, Microphone };
    Source source = Source::Unknown;
    int maxBitrate = 32'000;                //!< bits a second
    bool discontinuousTransmission = false; //!< sends next to nothing in silence
    bool redundantAudio = false;            //!< packets carry help against the loss of the one before
};

//! One connection to an audio room. It ends with disconnect() at the latest in the destructor; a new one
//! needs a new object.
class AudioRoom : public QObject {
    Q_OBJECT

public:
    enum class ConnectionState { Disconnected = 0, Connected = 1, Reconnecting = 2 };
    Q_ENUM(ConnectionState)
    using ParticipantPtr = std::shared_ptr<AudioParticipant>;
    using PublicationPtr = std::shared_ptr<AudioPublication>;
    using TrackPtr = std::shared_ptr<RemoteAudioTrack>;
    using LocalTrackPtr = std::shared_ptr<LocalAudioTrack>;

    virtual AudioRoomOperationPtr connectTo(const QString& url, const QString& token,
                                            const AudioRoomOptions& options) = 0;
    //! At once; operations in progress fail. Signals nothing.
    virtual void disconnectFromRoom() = 0;
    virtual ConnectionState connectionState() const = 0;

    //! Null for a while after connecting.
    virtual ParticipantPtr localParticipant() const = 0;
    virtual const std::vector<ParticipantPtr>& remoteParticipants() const = 0;
    virtual void subscribe(const PublicationPtr& publication) = 0;

    virtual AudioRoomOperationPtr publish(const LocalTrackPtr& track, const AudioPublishOptions& options) = 0;
    virtual void unpublish(const LocalTrackPtr& track) = 0;

    // For logs
    virtual QString library() const = 0; //!< name and version
    struct Engine {
        bool isRunning, isEnded;
        QString context; //!< what delivers its events; null without one
    };
    virtual Engine engine() const = 0;

signals:
    void trackSubscribed(AudioRoom::TrackPtr track, AudioRoom::PublicationPtr publication,
                         AudioRoom::ParticipantPtr participant);
    void trackUnsubscribed(AudioRoom::TrackPtr track, AudioRoom::PublicationPtr publication,
                           AudioRoom::ParticipantPtr participant);
    void trackPublished(AudioRoom::PublicationPtr publication, AudioRoom::ParticipantPtr participant);
    void connected();
    void disconnected();
    void connectionStateChanged(AudioRoom::ConnectionState state);
    void reconnecting();
    void reconnected();
    void participantDisconnected(AudioRoom::ParticipantPtr participant);
    void participantConnected(AudioRoom::ParticipantPtr participant);
};

//! Plays a track on a source for as long as it lives.
class RemoteAudioStream {
public:
    RemoteAudioStream(const RemoteAudioTrack& track, host::AudioSource* source);
    ~RemoteAudioStream();
    Q_DISABLE_COPY_MOVE(RemoteAudioStream)

private:
    host::Ref<host::AudioSource> m_source;
};
