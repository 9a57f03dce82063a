/*
 * Runs QWebSocket objects on one worker thread behind the WebSocket interface. open, close and
 * ping post a step to that thread; send works directly on the socket and so has to be called
 * there, from work given to post. A socket starts as Connecting, becomes Open, and ends in finish,
 * which alone reports closed; a step that arrives after that finds the state Closed and turns
 * back. The state is atomic because other threads read it. On destruction the transport silences
 * the living sockets on their own thread before it stops that thread.
 */
#include "Network/Socket/Core/QtWebSocketTransport.h"

#include "Network/SecretTransport.h"

#include <QCoreApplication>
#include <QTimer>
#include <QWebSocket>

#include <atomic>

namespace Network {

//! Everything but state() happens on the transport's thread: the public calls only post there.
class QtWebSocket final : public QObject, public WebSocket, public std::enable_shared_from_this<QtWebSocket> {
public:
    QtWebSocket(const QString& url, WebSocketEvents events) : m_url(url), m_events(std::move(events)) {}

    State state() const override { return m_state; }
    void open() override { later(&QtWebSocket::start); }
    void close() override { later(&QtWebSocket::leave); }
    void ping(std::chrono::milliseconds limit, std::function<void(bool)> done) override {
        QMetaObject::invokeMethod(
            this,
            [self = shared_from_this(), limit, done = std::move(done)] { self->startPing(limit, done); },
            Qt::QueuedConnection);
    }
    QString send(const QString& text, FrameType type) override;

    //! The end without events.
    void drop() {
        // Set before the rest goes: steps still in the queue then turn back, since start wants
        // Connecting and leave and finish stop at Closed.
        m_state = State::Closed;
        m_events = {};
        m_socket.reset();
        m_self.reset();
    }

private:
    struct Ping {
        QByteArray payload;
        std::function<void(bool)> done;
    };
    //! What a dead link may pile up here before writes fail.
    static constexpr qint64 MaxUnsentBytes = 4 << 20;

    void later(void (QtWebSocket::*step)()) {
        QMetaObject::invokeMethod(
            this, [self = shared_from_this(), step] { (self.get()->*step)(); }, Qt::QueuedConnection);
    }
    void start();
    void leave();
    void fail(const QString& error);
    void receive(const QString& text, bool isText);
    void startPing(std::chrono::milliseconds limit, const std::function<void(bool)>& done);
    void endPing(const QByteArray& payload, bool alive);
    void finish();

    const QString m_url;
    WebSocketEvents m_events;
    std::atomic<State> m_state = State::Connecting;
    std::unique_ptr<QWebSocket> m_socket;
    std::vector<Ping> m_pings;
    int m_pingCount = 0;
    std::shared_ptr<QtWebSocket> m_self; //!< a socket that is given up lives on until its last event
};

void QtWebSocket::start() {
    // A close that ran before the open has left the state Closed, and a second open finds m_socket
    // set.
    if (m_state != State::Connecting || m_socket) return;
    const QUrl url(m_url, QUrl::StrictMode);
    if (!mayCarrySecrets(url)) {
        // Reported before finish, which takes the callbacks away. The owner hears failed and then
        // closed, with the abnormal code because there is no QWebSocket to ask.
        fail(QStringLiteral("This server must be reached by wss://"));
        return finish();
    }
    // From here to finish or drop the object owns itself, so the client may let go of its pointer
    // while the closing handshake still runs.
    m_self = shared_from_this();
    m_socket = std::make_unique<QWebSocket>();
    QWebSocket* socket = m_socket.get();
    socket->setMaxAllowedIncomingFrameSize(QtWebSocketTransport::MaxFrameBytes);
    socket->setMaxAllowedIncomingMessageSize(QtWebSocketTransport::MaxFrameBytes);
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setProtocol(QSsl::TlsV1_2);
    socket->setSslConfiguration(tls);

    connect(socket, &QWebSocket::connected, this, [this] {
        if (m_state != State::Connecting) return;
        m_state = State::Open;
        if (m_events.opened) m_events.opened();
    });
    // A refused connection says that it is closed before it says why, so the end waits for what comes with it
    connect(socket, &QWebSocket::disconnected, this, [this] {
        // A code of the server's own says all there is to say, and whoever sees the socket closed must know
        // it
        if (m_socket->closeCode() >= 4000) return finish();
        // Also tells the error handler below that an end is on its way, so it only reports. If the
        // error comes first, finish may be queued twice, and the second call does nothing.
        if (m_state != State::Closed) m_state = State::Closing;
        later(&QtWebSocket::finish);
    });
    connect(socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), this, [this] {
        fail(m_socket->errorString());
        // Not every failure to connect is followed by a disconnection
        if (m_state == State::Connecting) later(&QtWebSocket::finish);
    });
    connect(socket, &QWebSocket::textMessageReceived, this,
            [this](const QString& text) { receive(text, true); });
    connect(socket, &QWebSocket::binaryMessageReceived, this,
            [this](const QByteArray& utf8) { receive(QString::fromUtf8(utf8), false); });
    connect(socket, &QWebSocket::pong, this,
            [this](quint64, const QByteArray& payload) { endPing(payload, true); });
    socket->open(url);
}

void QtWebSocket::leave() {
    if (m_state == State::Closed) return;
    // Before the connection stands there is no handshake to wait for, so finish aborts at once.
    if (!m_socket || m_state == State::Connecting) return finish();
    m_state = State::Closing;
    // When the peer answers, the disconnected handler leads to finish and the timer's later call
    // has no effect.
    m_socket->close();
    // A peer that is gone doesn't answer
    QTimer::singleShot(2000, this, &QtWebSocket::finish);
}

// Only reports: the state stays as it is, and ending the socket is left to the caller.
void QtWebSocket::fail(const QString& error) {
    if (m_state != State::Closed && m_events.failed) m_events.failed(error);
}

void QtWebSocket::receive(const QString& text, bool isText) {
    // True from the callback keeps the connection; false means the receiver has no room. Frames
    // that come in once closing has begun are dropped.
    if (m_state != State::Open || !m_events.received || m_events.received(text, isText)) return;
    m_state = State::Closing;
    m_socket->close(QWebSocketProtocol::CloseCodeTooMuchData);
}

// Gives a null string when the frame was taken, otherwise the error text. A failed write also
// starts the closing, as a frame would be missing from the stream.
QString QtWebSocket::send(const QString& text, FrameType type) {
    if (m_state != State::Open) return QStringLiteral("The socket is not open");
    const QByteArray utf8 = text.toUtf8();
    // Measured before the write, so one frame may go past the limit: with 3 MiB waiting, a 2 MiB
    // frame is still taken, and the next send fails at 5 MiB.
    if (m_socket->bytesToWrite() <= MaxUnsentBytes) {
        const qint64 written =
            type == FrameType::Text ? m_socket->sendTextMessage(text) : m_socket->sendBinaryMessage(utf8);
        // The socket counts bytes of UTF-8, not characters: "é" is one QChar but two bytes.
        if (written == utf8.size()) return {};
    }
    leave();
    return QStringLiteral("The connection takes no more data");
}

// done gets its answer from whichever comes first: the pong, the time limit or the end of the
// socket.
void QtWebSocket::startPing(std::chrono::milliseconds limit, const std::function<void(bool)>& done) {
    if (m_state != State::Open) return done(false);
    // A number of its own for each ping, so that a late pong for ping 1 can't be taken for the
    // answer to ping 2.
    const QByteArray payload = QByteArray::number(++m_pingCount);
    m_pings.push_back({payload, done});
    QTimer::singleShot(limit, this, [this, payload] { endPing(payload, false); });
    m_socket->ping(payload);
}

void QtWebSocket::endPing(const QByteArray& payload, bool alive) {
    const auto found = std::find_if(m_pings.begin(), m_pings.end(),
                                    [&](const Ping& ping) { return ping.payload == payload; });
    // The pong and the timer both come here; the later one finds the entry gone.
    if (found == m_pings.end()) return;
    // Taken out of the list before it runs, so a callback that leads back here can't meet its own
    // entry.
    const auto done = std::move(found->done);
    m_pings.erase(found);
    done(alive);
}

void QtWebSocket::finish() {
    // The exchange lets one call through, however many were queued by signals, timers and leave.
    if (m_state.exchange(State::Closed) == State::Closed) return;
    // m_self may be the last owner; this copy keeps the object alive to the end of the function.
    const auto self = std::exchange(m_self, nullptr);
    for (const Ping& ping : std::exchange(m_pings, {}))
        ping.done(false);
    const WebSocketEvents events = std::exchange(m_events, {});
    const quint16 code =
        m_socket ? m_socket->closeCode() : QWebSocketProtocol::CloseCodeAbnormalDisconnection;
    const QString reason = m_socket ? m_socket->closeReason() : QString();
    // This may run inside a signal of the socket
    if (m_socket) {
        // Cut off before abort, whose disconnected signal would otherwise run the handler above in
        // the middle of this.
        m_socket->disconnect(this);
        m_socket->abort();
        m_socket.release()->deleteLater();
    }
    if (events.closed) events.closed(code, reason);
}

QtWebSocketTransport::QtWebSocketTransport() : m_context(std::make_unique<QObject>()) {
    m_thread.setObjectName(QStringLiteral("SocketOutbound"));
    // Moved before anything is posted to it, so the work given to post runs on the worker thread.
    m_context->moveToThread(&m_thread);
    m_thread.start();
}

QtWebSocketTransport::~QtWebSocketTransport() {
    const auto dropAll = [this] {
        for (const auto& socket : m_sockets)
            if (const auto living = socket.lock()) living->drop();
        // Calls still on their way hold their sockets
        QCoreApplication::sendPostedEvents();
    };
    // Blocks until the sockets are silent, so no callback reaches the owner afterwards. Called
    // from the worker thread itself it would wait for ever.
    QMetaObject::invokeMethod(m_context.get(), dropAll, Qt::BlockingQueuedConnection);
    m_thread.quit();
    m_thread.wait();
}

std::shared_ptr<WebSocket> QtWebSocketTransport::create(const QString& url, WebSocketEvents events) {
    // The list holds weak pointers and would otherwise grow with each reconnect.
    std::erase_if(m_sockets, [](const auto& socket) { return socket.expired(); });
    const std::shared_ptr<QtWebSocket> socket(new QtWebSocket(url, std::move(events)), [](QtWebSocket* last) {
        // Qt wants its objects deleted on their thread, for as long as there is one
        if (last->thread()->isRunning())
            last->deleteLater();
        else
            delete last;
    });
    // After the move, calls posted to the socket run on the worker thread. Qt allows the move only
    // from the thread the object lives on, here the one that created it.
    socket->moveToThread(&m_thread);
    m_sockets.push_back(socket);
    return socket;
}

void QtWebSocketTransport::post(std::function<void()> work) {
    QMetaObject::invokeMethod(m_context.get(), std::move(work), Qt::QueuedConnection);
}

} // namespace Network
