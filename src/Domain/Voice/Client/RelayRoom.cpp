/*
 * Presents a relay connection as an audio room. The RelayConnection works on m_thread; its signals
 * arrive queued on the room's thread, where the participants, publications and sounds are kept,
 * and calls to it travel back through invokeMethod. connectTo comes first and starts the thread,
 * onEntered fills the room, onChanged keeps it current, and onEnded or disconnectFromRoom finishes
 * it. A listener may leave or delete the room during a signal, so onEntered and follow look again
 * before they go on.
 */
#include "Domain/Voice/Client/RelayRoom.h"

#include "Domain/Voice/Client/RelayConnection.h"

#include <QAbstractEventDispatcher>
#include <QPointer>

#include <opus.h>

RelayRoom::~RelayRoom() { disconnectFromRoom(); }

AudioRoomOperationPtr RelayRoom::connectTo(const QString& url, const QString& token,
                                           const AudioRoomOptions& options) {
    m_connecting = std::make_shared<AudioRoomOperation>();
    // StrictMode makes a malformed address invalid instead of mending it. The scheme test below
    // lets both ws and wss pass, while an https address is refused.
    const QUrl address(url, QUrl::StrictMode);
    if (m_connection || !address.isValid() || !address.scheme().startsWith(QLatin1String("ws"))) {
        m_connecting->fail(m_connection ? QStringLiteral("A room connects once")
                                        : QStringLiteral("This is no address of a relay"));
        return m_connecting;
    }
    m_options = options;
    m_connection = new RelayConnection(address, token, options);
    // This works only because the connection has no parent. Its timers are its children and so
    // move along with it.
    m_connection->moveToThread(&m_thread);
    connect(m_connection, &RelayConnection::entered, this, &RelayRoom::onEntered);
    connect(m_connection, &RelayConnection::changed, this, &RelayRoom::onChanged);
    connect(m_connection, &RelayConnection::published, this, [this] {
        if (m_publishing) m_publishing->finish();
    });
    connect(m_connection, &RelayConnection::lost, this, [this] {
        setState(ConnectionState::Reconnecting);
        emit reconnecting();
    });
    connect(m_connection, &RelayConnection::ended, this, &RelayRoom::onEnded);
    // Deletes the connection on its own thread: Qt still carries out deferred deletions after
    // finished is emitted, before wait() returns.
    connect(&m_thread, &QThread::finished, m_connection, &QObject::deleteLater);
    m_thread.setObjectName(QStringLiteral("Voice"));
    m_thread.start(QThread::HighPriority);
    // Queued, since the connection lives on the other thread, so start runs there once the event
    // loop does.
    QMetaObject::invokeMethod(m_connection, &RelayConnection::start);
    return m_connecting;
}

void RelayRoom::disconnectFromRoom() {
    // Cut first, so that what the connection emits while its thread winds down makes no new calls
    // here.
    if (m_connection) m_connection->disconnect(this);
    m_thread.quit();
    // Blocks until the thread has ended and the connection is deleted, so the pointer may be
    // dropped only after it. If the thread never started, both calls return at once.
    m_thread.wait();
    m_connection = nullptr;
    // Set directly rather than through setState, so leaving on request emits no
    // connectionStateChanged.
    m_state = ConnectionState::Disconnected;
    for (const auto& operation : {m_connecting, m_publishing})
        if (operation) operation->fail(QStringLiteral("Disconnected"));
}

void RelayRoom::setState(ConnectionState state) {
    // The new state is stored before the signal, so a listener that asks for it sees the new one.
    // Setting the same state again emits nothing.
    if (std::exchange(m_state, state) != state) emit connectionStateChanged(state);
}

RelayRoom::ParticipantPtr RelayRoom::find(const QString& identity) const {
    const auto found = std::find_if(m_others.begin(), m_others.end(),
                                    [&](const ParticipantPtr& other) { return other->identity == identity; });
    return found == m_others.end() ? nullptr : *found;
}

void RelayRoom::onEntered(const RelayFrame& welcome, const QHash<QString, host::AudioClipPtr>& sounds) {
    const QPointer<RelayRoom> self(this);
    // m_own is made on the first entry and kept, so it tells a first entry from a return.
    const bool isFirst = !m_own;
    m_sounds = sounds;
    m_own = std::make_shared<AudioParticipant>();
    m_own->identity = welcome.participant->identity;
    // A listener may disconnect at any of these
    const auto others = m_others;
    // Walks a copy, because remove() erases from m_others. If A and B were known and `sounds` now
    // names only B, then A left during the gap and is removed here.
    for (const ParticipantPtr& other : others)
        if (self && m_connection && !sounds.contains(other->identity)) remove(other->identity);
    {
        // Who is there already at the beginning is found in the room, not announced
        const QSignalBlocker quiet(isFirst ? this : nullptr);
        // Blocking silences the signals only: follow still fills m_others and, with autoSubscribe,
        // makes the tracks. On a return the blocker holds null, so newcomers are announced.
        for (const RelayParticipant& other : welcome.others)
            if (self && m_connection) follow(other);
    }
    if (!self || !m_connection) return;
    setState(ConnectionState::Connected);
    if (!self || !m_connection) return;
    // Listeners get connectionStateChanged first; then the operation is finished, and connected
    // comes last.
    if (isFirst) {
        m_connecting->finish();
        emit connected();
    } else {
        emit reconnected();
    }
}

void RelayRoom::onChanged(const RelayFrame& frame, const host::AudioClipPtr& sound) {
    const QString identity = frame.participant->identity;
    if (frame.kind == RelayFrame::Left) return remove(identity);
    // Stored before follow, because subscribe takes the sound from here.
    m_sounds[identity] = sound;
    follow(*frame.participant);
}

//! Brings what is known of a participant up to date.
void RelayRoom::follow(const RelayParticipant& now) {
    const QPointer<RelayRoom> self(this);
    ParticipantPtr participant = find(now.identity);
    if (!participant) {
        participant = std::make_shared<AudioParticipant>();
        participant->identity = now.identity;
        // Added before the signal, so that a listener already finds the newcomer in
        // remoteParticipants.
        m_others.push_back(participant);
        emit participantConnected(participant);
        if (!self) return;
    }
    auto& publications = participant->publications;
    // A participant has one publication at most. From "a" to "b" the old one is dropped and a new
    // one published, from "a" to an empty name it is only dropped, and "a" again changes nothing.
    if (!publications.empty() && publications.front()->name != now.track) {
        const PublicationPtr gone = publications.front();
        publications.clear();
        if (gone->track) emit trackUnsubscribed(gone->track, gone, participant);
        if (!self) return;
    }
    if (!publications.empty() || now.track.isEmpty()) return;
    const auto publication = std::make_shared<AudioPublication>();
    publication->name = now.track;
    publications.push_back(publication);
    // The publication has no track yet at this signal. If a listener subscribes here itself, the
    // call below finds the track set and does nothing.
    emit trackPublished(publication, participant);
    if (self && m_options.autoSubscribe) subscribe(publication);
}

void RelayRoom::subscribe(const PublicationPtr& publication) {
    const auto owner = std::find_if(m_others.begin(), m_others.end(), [&](const ParticipantPtr& other) {
        const auto& all = other->publications;
        return std::find(all.begin(), all.end(), publication) != all.end();
    });
    // Nothing happens if the owner has left or the track exists already, so subscribing twice is
    // harmless.
    if (owner == m_others.end() || publication->track) return;
    const ParticipantPtr participant = *owner;
    publication->track =
        std::make_shared<RemoteAudioTrack>(RemoteAudioTrack{m_sounds.value(participant->identity)});
    emit trackSubscribed(publication->track, publication, participant);
}

void RelayRoom::remove(const QString& identity) {
    const ParticipantPtr participant = find(identity);
    if (!participant) return;
    // The local pointer keeps the participant alive for the signal. No trackUnsubscribed is sent
    // for a track it still had.
    std::erase(m_others, participant);
    m_sounds.remove(identity);
    emit participantDisconnected(participant);
}

void RelayRoom::onEnded(const QString& reason) {
    // Never having been in the room, only the connecting operation fails; no disconnected signal
    // follows.
    if (!m_own) {
        m_connecting->fail(reason);
        return;
    }
    const QPointer<RelayRoom> self(this);
    if (m_publishing) m_publishing->fail(reason);
    setState(ConnectionState::Disconnected);
    if (self) emit disconnected();
}

AudioRoomOperationPtr RelayRoom::publish(const LocalTrackPtr& track, const AudioPublishOptions& options) {
    m_publishing = std::make_shared<AudioRoomOperation>();
    if (!m_connection || !m_own)
        m_publishing->fail(QStringLiteral("Not connected"));
    else
        QMetaObject::invokeMethod(m_connection, [connection = m_connection, track, options] {
            // Runs later on the other thread, so it takes copies and must not touch the room.
            connection->publish(track, options);
        });
    m_published = track;
    return m_publishing;
}

void RelayRoom::unpublish(const LocalTrackPtr& track) {
    // A track that has since been replaced by another publish is ignored, so it cannot end the
    // newer one.
    if (!m_connection || !track || track != m_published) return;
    m_published.reset();
    QMetaObject::invokeMethod(m_connection, &RelayConnection::unpublish);
}

QString RelayRoom::library() const {
    // VELK_VERSION is joined to its neighbours by the preprocessor, so it must be a string
    // literal.
    return QStringLiteral("velk-relay " VELK_VERSION " ") + QString::fromLatin1(opus_get_version_string());
}

RelayRoom::Engine RelayRoom::engine() const {
    // This is the dispatcher of the thread the room lives on, not of m_thread; without one the
    // context stays empty.
    const auto* dispatcher = QAbstractEventDispatcher::instance(thread());
    return {m_thread.isRunning(), m_thread.isFinished(),
            dispatcher ? QString::fromLatin1(dispatcher->metaObject()->className()) : QString()};
}
