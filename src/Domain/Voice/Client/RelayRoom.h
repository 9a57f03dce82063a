/*
 * Declares the audio room that callers hold, while a RelayConnection on m_thread does the network
 * and sound work. The room's lists and state belong to the thread the room lives on, and the two
 * sides meet only through signals and invoked calls.
 */
#pragma once

#include "Core/Records/VoiceRoom.h"
#include "Domain/Voice/Client/AudioRoom.h"

#include <QHash>
#include <QThread>

class RelayConnection;

//! An audio room at the platform's relay.
class RelayRoom : public AudioRoom {
    Q_OBJECT

public:
    RelayRoom() = default;
    // Ends the thread first, since a QThread must not be destroyed while it runs.
    ~RelayRoom() override;

    AudioRoomOperationPtr connectTo(const QString& url, const QString& token,
                                    const AudioRoomOptions& options) override;
    void disconnectFromRoom() override;
    ConnectionState connectionState() const override { return m_state; }
    ParticipantPtr localParticipant() const override { return m_own; }
    // A reference to the live list, which changes as people come and go; copy it before doing
    // anything that may alter it.
    const std::vector<ParticipantPtr>& remoteParticipants() const override { return m_others; }
    void subscribe(const PublicationPtr& publication) override;
    AudioRoomOperationPtr publish(const LocalTrackPtr& track, const AudioPublishOptions& options) override;
    void unpublish(const LocalTrackPtr& track) override;
    QString library() const override;
    Engine engine() const override;

private:
    void onEntered(const RelayFrame& welcome, const QHash<QString, host::AudioClipPtr>& sounds);
    void onChanged(const RelayFrame& frame, const host::AudioClipPtr& sound);
    void onEnded(const QString& reason);
    void setState(ConnectionState state);
    void follow(const RelayParticipant& now);
    void remove(const QString& identity);
    ParticipantPtr find(const QString& identity) const;

    QThread m_thread;
    // Null before connectTo and after disconnectFromRoom, but still set when the relay ended the
    // session.
    RelayConnection* m_connection = nullptr; //!< lives on the thread
    AudioRoomOptions m_options;
    ConnectionState m_state = ConnectionState::Disconnected;
    AudioRoomOperationPtr m_connecting, m_publishing;
    LocalTrackPtr m_published;
    // Null until the relay has let the room in, and publish refuses until then.
    ParticipantPtr m_own;
    std::vector<ParticipantPtr> m_others;
    QHash<QString, host::AudioClipPtr> m_sounds; //!< of the others, by identity
};
