#pragma once

#include "Core/Records/VoiceRoom.h"
#include "Domain/Voice/Client/AudioRoom.h"
#include "Domain/Voice/Client/OpusCodec.h"

#include <QElapsedTimer>
#include <QTimer>
#include <QUrl>

#include <map>
#include <optional>

class QWebSocket;

//! The far end of a RelayRoom, on a thread of its own: the connection to the relay, and the sound both ways.
//! A lost connection is restored if that works within some seconds.
class RelayConnection : public QObject {
    Q_OBJECT

public:
    RelayConnection(const QUrl& url, const QString& token, const AudioRoomOptions& options);
    ~RelayConnection() override;

    void start();
    void publish(std::shared_ptr<LocalAudioTrack> track, const AudioPublishOptions& options);
    void unpublish();

signals:
    //! In the room, for the first time or again; `sounds` are those of the others, by identity.
    void entered(const RelayFrame& welcome, const QHash<QString, host::AudioClipPtr>& sounds);
    //! Somebody came, went, or changed what is to be heard.
    void changed(const RelayFrame& frame, const host::AudioClipPtr& sound);
    void published();
    void lost();
    //! Over for good.
    void ended(const QString& reason);

private:
    struct Voice;

    void open();
    void close();
    void onLost(const QString& why);
    void onText(const QString& text);
    void onSound(const QByteArray& sound);
    void watch();
    void sendSound();
    void sendPublication();
    void send(const RelayFrame& frame);
    void end(const QString& reason);
    host::AudioClipPtr meet(const RelayParticipant& participant);

    const QUrl m_url;
    const QString m_token;
    const AudioRoomOptions m_options;

    std::unique_ptr<QWebSocket> m_socket;
    QTimer m_soundTimer{this}, m_watch{this}, m_retry{this};
    QElapsedTimer m_lastHeard, m_lostSince;
    bool m_isIn = false, m_wasIn = false, m_isOver = false;

    std::shared_ptr<LocalAudioTrack> m_track;
    AudioPublishOptions m_publishOptions;
    std::optional<VoiceEncoder> m_encoder;
    quint16 m_sent = 0;

    QString m_identity;
    std::map<QString, std::shared_ptr<Voice>> m_voices; //!< of the others, by identity
};
