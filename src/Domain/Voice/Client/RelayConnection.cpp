/*
 * Holds a participant's place in a room on a relay over a WebSocket, with control frames as text
 * and sound as binary messages. Once connected it sends Join; Welcome lets it in, a publication is
 * then announced, and only the relay's echo of that starts the sound timer. A loss before the
 * first Welcome ends everything, while a later one is retried until the patience runs out. m_isIn
 * tells of the present socket, m_wasIn of any so far, and m_isOver is final.
 */
#include "Domain/Voice/Client/RelayConnection.h"

#include "Core/Records/Serializer.h"
#include "Host/Audio/AudioMixer.h"

#include <QWebSocket>

#include <array>

using namespace std::chrono_literals;

// Half of a 20 ms frame, so a full frame waits about 10 ms at most.
static constexpr auto SoundInterval = 10ms;
static constexpr auto WatchInterval = 2s;
//! A relay that answers no ping for so long is gone.
static constexpr auto MostSilence = 7s;
static constexpr auto RetryInterval = 500ms;

static int samplesOf(std::chrono::milliseconds time) {
    return int(time.count() * host::AudioMixer::sampleRate / 1000);
}

//! What is heard of another participant.
struct RelayConnection::Voice {
    int number = 0;
    VoiceDecoder decoder;
    // Running number of the latest packet; empty until one arrives, so that the first is never
    // taken for one after a loss.
    std::optional<quint16> last;
    std::shared_ptr<SampleQueue> samples = std::make_shared<SampleQueue>(samplesOf(400ms), samplesOf(60ms));
    host::AudioClipPtr sound;
};

RelayConnection::RelayConnection(const QUrl& url, const QString& token, const AudioRoomOptions& options)
    : m_url(url), m_token(token), m_options(options) {
    m_soundTimer.setTimerType(Qt::PreciseTimer);
    m_soundTimer.setInterval(SoundInterval);
    connect(&m_soundTimer, &QTimer::timeout, this, &RelayConnection::sendSound);
    m_watch.setInterval(WatchInterval);
    connect(&m_watch, &QTimer::timeout, this, &RelayConnection::watch);
    m_retry.setSingleShot(true);
    m_retry.setInterval(RetryInterval);
    connect(&m_retry, &QTimer::timeout, this, &RelayConnection::open);
}

RelayConnection::~RelayConnection() {
    // Otherwise the socket, closing as it is destroyed, could call back into an object that is
    // half gone.
    if (m_socket) m_socket->disconnect(this);
}

void RelayConnection::start() {
    m_watch.start();
    open();
}

void RelayConnection::open() {
    close();
    m_socket = std::make_unique<QWebSocket>();
    m_socket->setMaxAllowedIncomingMessageSize(256 * 1024);
    connect(m_socket.get(), &QWebSocket::connected, this, [this] {
        RelayFrame join;
        join.kind = RelayFrame::Join;
        join.token = m_token;
        send(join);
    });
    connect(m_socket.get(), &QWebSocket::disconnected, this, [this] { onLost(m_socket->errorString()); });
    connect(m_socket.get(), qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), this,
            [this] { onLost(m_socket->errorString()); });
    connect(m_socket.get(), &QWebSocket::textMessageReceived, this, &RelayConnection::onText);
    connect(m_socket.get(), &QWebSocket::binaryMessageReceived, this, &RelayConnection::onSound);
    connect(m_socket.get(), &QWebSocket::pong, this, [this] { m_lastHeard.restart(); });
    // Started before there is a connection, so the limit on silence also covers a connection
    // attempt that hangs.
    m_lastHeard.start();
    m_socket->open(m_url);
}

//! The socket may be the one that calls, so it goes later.
void RelayConnection::close() {
    m_isIn = false;
    if (!m_socket) return;
    // Cut off first, or closing it here would come back as another loss.
    m_socket->disconnect(this);
    if (m_socket->isValid())
        m_socket->close();
    else
        m_socket->abort();
    m_socket.release()->deleteLater();
}

void RelayConnection::onLost(const QString& why) {
    if (m_isOver) return;
    if (!m_wasIn) return end(why);
    // Has to be read before close() resets it. It is true only for the loss of a working
    // connection, which starts the clock of the patience; failed retries after that merely check
    // the clock.
    const bool isNew = m_isIn;
    close();
    if (isNew) {
        m_lostSince.start();
        m_soundTimer.stop();
        emit lost();
    } else if (m_lostSince.hasExpired(m_options.patience.count())) {
        return end(why);
    }
    m_retry.start();
}

void RelayConnection::end(const QString& reason) {
    // Set before anything else, so ended() is emitted once, whichever of the ways here comes
    // first.
    if (std::exchange(m_isOver, true)) return;
    m_soundTimer.stop();
    m_watch.stop();
    m_retry.stop();
    close();
    emit ended(reason);
}

void RelayConnection::watch() {
    if (!m_socket) return;
    // Checked every 2 s, so a silent relay is given up after 7 to about 9 s. Pongs and messages of
    // either sort restart the clock.
    if (m_lastHeard.hasExpired(std::chrono::milliseconds(MostSilence).count()))
        return onLost(QStringLiteral("The relay is silent"));
    if (m_socket->isValid()) m_socket->ping();
}

void RelayConnection::send(const RelayFrame& frame) {
    m_socket->sendTextMessage(Serializer::Serialize(frame));
}

void RelayConnection::onText(const QString& text) {
    m_lastHeard.restart();
    const auto frame = Serializer::TryDeserialize<RelayFrame>(text);
    if (!frame) return;
    if (frame->kind == RelayFrame::End) return end(frame->reason);
    if (!frame->participant) return;
    const RelayParticipant& participant = *frame->participant;

    if (frame->kind == RelayFrame::Welcome) {
        m_isIn = m_wasIn = true;
        m_identity = participant.identity;
        // After a reconnection, participants who are still there keep their Voice, and with it
        // their clip and queue; those who left meanwhile drop out with this map.
        std::map<QString, std::shared_ptr<Voice>> before;
        std::swap(before, m_voices);
        QHash<QString, host::AudioClipPtr> sounds;
        for (const RelayParticipant& other : frame->others) {
            if (const auto known = before.find(other.identity); known != before.end())
                m_voices[other.identity] = known->second;
            sounds[other.identity] = meet(other);
        }
        emit entered(*frame, sounds);
        // Covers both a track published before the entry and one that has to be announced again
        // after a loss.
        if (m_track) sendPublication();
        return;
    }
    if (!m_isIn) return;
    if (participant.identity == m_identity) {
        if (frame->kind != RelayFrame::Publish || !m_track) return;
        // Drops what was recorded while waiting for the relay, which would otherwise go out late
        // and in one burst.
        m_track->samples->clear();
        m_soundTimer.start();
        emit published();
    } else if (frame->kind == RelayFrame::Left) {
        m_voices.erase(participant.identity);
        emit changed(*frame, {});
    } else {
        emit changed(*frame, meet(participant));
    }
}

//! Its sound, which stays the same for as long as the participant does.
host::AudioClipPtr RelayConnection::meet(const RelayParticipant& participant) {
    std::shared_ptr<Voice>& voice = m_voices[participant.identity];
    if (!voice) {
        voice = std::make_shared<Voice>();
        // The clip holds only the queue, not the Voice that owns the clip, so the two don't keep
        // each other alive.
        voice->sound =
            host::AudioClip::stream(participant.identity, [samples = voice->samples](float* out, int count) {
                samples->read(out, count);
            });
    }
    // A new number means that the sender's running numbers may start afresh; comparing them with
    // the old ones could feign a loss.
    if (std::exchange(voice->number, participant.number) != participant.number) voice->last.reset();
    return voice->sound;
}

void RelayConnection::onSound(const QByteArray& sound) {
    m_lastHeard.restart();
    // Two bytes of sender, two of running number, then at least one of sound. Both numbers have
    // the high byte first: 1 and 44 make 300.
    if (sound.size() < 5) return;
    const auto numberAt = [&](int index) {
        return quint16(quint8(sound[index]) << 8 | quint8(sound[index + 1]));
    };
    const int sender = numberAt(0);
    const quint16 running = numberAt(2);
    const auto found = std::find_if(m_voices.begin(), m_voices.end(),
                                    [&](const auto& entry) { return entry.second->number == sender; });
    if (found == m_voices.end()) return;
    Voice& voice = *found->second;
    // A step of 2 means that exactly one packet is missing, which is all that redundancy can
    // replace. The cast keeps this right across the wrap: from 65535 to 1 is also 2.
    const bool isAfterLoss = voice.last && quint16(running - *voice.last) == 2;
    // Noted even if the packet is skipped below, so that the count is up to date when somebody
    // listens again.
    voice.last = running;
    if (m_options.adaptiveStream && !voice.samples->isRead()) return;
    const std::vector<float> samples = voice.decoder.decode(sound.mid(4), isAfterLoss);
    voice.samples->write(samples.data(), int(samples.size()));
}

void RelayConnection::publish(std::shared_ptr<LocalAudioTrack> track, const AudioPublishOptions& options) {
    m_track = std::move(track);
    m_publishOptions = options;
    // A new encoder for each publication, with its options and no memory of earlier sound.
    m_encoder.emplace(options);
    if (m_isIn) sendPublication();
}

void RelayConnection::sendPublication() {
    RelayFrame frame;
    frame.kind = RelayFrame::Publish;
    frame.participant.emplace().track = m_track->name;
    send(frame);
}

void RelayConnection::unpublish() {
    if (!m_track) return;
    m_track.reset();
    m_encoder.reset();
    m_soundTimer.stop();
    if (!m_isIn) return;
    RelayFrame frame;
    frame.kind = RelayFrame::Unpublish;
    send(frame);
}

// The timer runs only from the relay's confirmation until a loss, an unpublish or the end, so
// there is a socket here.
void RelayConnection::sendSound() {
    if (!m_track) return;
    std::array<float, VoiceFrameSamples> samples;
    while (m_track->samples->take(samples.data(), VoiceFrameSamples)) {
        // The frame has already been taken from the queue, so sound from a muted spell isn't sent
        // after unmuting.
        if (m_track->isMuted() || (m_options.dynacast && m_voices.empty())) continue;
        const QByteArray packet = m_encoder->encode(samples.data());
        if (packet.isEmpty()) continue;
        // Silent frames use up no number and look like no loss. A packet dropped below does leave
        // a gap, which lets the receiver ask the next one for its redundancy.
        ++m_sent;
        const char running[] = {char(m_sent >> 8), char(m_sent)};
        // What a slow connection can't take now comes too late anyway
        if (m_socket->bytesToWrite() < 16 * 1024)
            m_socket->sendBinaryMessage(QByteArray(running, 2) + packet);
    }
}
