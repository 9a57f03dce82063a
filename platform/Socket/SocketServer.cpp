#include "platform/Socket/SocketServer.h"

#include "platform/Server/RateLimit.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QTcpSocket>
#include <QWebSocket>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int TickMs = 250;
//! The close code by which clients know that the user has connected from elsewhere.
static constexpr int GaveWay = 4001;

//! One client's WebSocket. Deletes itself after its end.
class WebSocketLink final : public QObject, public SocketLink {
public:
    WebSocketLink(std::unique_ptr<QWebSocket> socket, QTcpSocket* carrier, const SocketFaults& faults,
                  SocketHub& hub)
        : m_socket(std::move(socket)), m_carrier(carrier), m_faults(faults), m_hub(hub),
          m_isSilent(faults.silent) {
        m_socket->setMaxAllowedIncomingMessageSize(limits::SocketMessage);
        m_socket->setMaxAllowedIncomingFrameSize(limits::SocketMessage);
        connect(m_socket.get(), &QWebSocket::textMessageReceived, this, [this](const QString& text) {
            m_lastHeard.restart();
            m_lastSpoke.restart();
            if (m_texts.take(0, double(m_age.elapsed()) / 1000)) return end({});
            if (!isDead()) m_hub.receive(this, text);
        });
        connect(m_socket.get(), &QWebSocket::pong, this, [this] { m_lastHeard.restart(); });
        connect(m_socket.get(), &QWebSocket::disconnected, this, &WebSocketLink::finish);
        connect(&m_watch, &QTimer::timeout, this, [this] {
            if (m_lastHeard.hasExpired(limits::SocketSilenceMs)) return end({});
            m_socket->ping();
        });
        m_lastHeard.start();
        m_lastSpoke.start();
        m_age.start();
        m_watch.start(limits::SocketSilenceMs / 3);
        applyFaults();
    }

    QUrl url() const { return m_socket->requestUrl(); }
    //! For how long no message has come.
    qint64 silence() const { return m_lastSpoke.elapsed(); }
    bool isDead() const { return m_isSilent || m_faults.drop; }

    //! A dead connection must not answer pings either, which the socket does by itself while it reads.
    void applyFaults() {
        if (!m_carrier || m_carrier->signalsBlocked() == isDead()) return;
        m_carrier->blockSignals(isDead());
        if (isDead()) return;
        for (const QString& text : std::exchange(m_held, {}))
            write(text);
        emit m_carrier->readyRead();
        if (m_carrier->state() == QAbstractSocket::UnconnectedState) finish(); // nobody could tell
    }

    void send(const QString& text) override {
        if (m_faults.reorder && m_overtaken.isNull()) {
            m_overtaken = text;
            // Unless another one comes soon there is none to overtake it
            QTimer::singleShot(100, this, &WebSocketLink::sendOvertaken);
            return;
        }
        deliver(text);
        sendOvertaken();
    }

    void giveWay() override { close(QWebSocketProtocol::CloseCode(GaveWay), u"Connected from elsewhere"_s); }

    void end(const QString& reason) override {
        if (!reason.isNull()) return close(QWebSocketProtocol::CloseCodePolicyViolated, reason);
        m_socket->abort();
        finish(); // a dead connection doesn't notice
    }

private:
    void close(QWebSocketProtocol::CloseCode code, const QString& reason) {
        m_socket->close(code, reason);
        endSoon(limits::SocketEndMs);
    }
    void sendOvertaken() {
        if (!m_overtaken.isNull()) deliver(std::exchange(m_overtaken, {}));
    }
    void deliver(const QString& text) {
        for (int copies = m_faults.duplicate ? 2 : 1; copies > 0; --copies) {
            if (m_faults.delayMs > 0)
                QTimer::singleShot(m_faults.delayMs, this, [this, text] { write(text); });
            else
                write(text);
        }
    }
    void write(const QString& text) {
        if (isDead())
            m_held.append(text);
        else if (m_socket->bytesToWrite() > limits::SocketUnread)
            endSoon(0);
        else if (m_socket->isValid())
            m_socket->sendTextMessage(text);
    }
    //! For those who don't read, not even that it is over.
    void endSoon(int delayMs) {
        QTimer::singleShot(delayMs, this, [this] { end({}); });
    }
    void finish() {
        m_hub.leave(this);
        deleteLater();
    }

    const std::unique_ptr<QWebSocket> m_socket;
    const QPointer<QTcpSocket> m_carrier;
    const SocketFaults& m_faults;
    SocketHub& m_hub;
    const bool m_isSilent;
    QString m_overtaken;
    QStringList m_held; //!< what a dead connection doesn't let through
    QElapsedTimer m_lastHeard, m_lastSpoke, m_age;
    RateLimit m_texts{limits::SocketFrames}; //!< of this client alone, under 0
    QTimer m_watch;
};

SocketServer::SocketServer(HttpServer& http, Server& server, SocketHub& hub,
                           std::function<bool(int)> isPlaying)
    : m_open(server.webSockets), m_hub(hub), m_isPlaying(std::move(isPlaying)),
      m_listener({}, QWebSocketServer::NonSecureMode) {
    if (server.settings.hasAdmin) {
        server.routes.post(u"/admin/socket/faults"_s, this, &SocketServer::postFaults, Access::Anyone);
        server.routes.post(u"/admin/socket/end"_s, this, &SocketServer::postEnd, Access::Anyone);
    }
    connect(&m_timer, &QTimer::timeout, this, [this] { m_hub.tick(TickMs / 1000.0); });
    m_timer.start(TickMs);
    http.hasWebSocket = [this](const QString& path) { return path == u"/Echo" && !m_faults.refuse; };
    http.openWebSocket = [this](QTcpSocket* carrier) {
        connect(carrier, &QTcpSocket::disconnected, carrier, &QObject::deleteLater);
        if (m_open.areFull() && !makeRoom()) return carrier->abort();
        m_open.add(carrier);
        m_carriers[carrier->peerPort()] = carrier;
        carrier->setReadBufferSize(2 * limits::SocketMessage); // a whole one must fit
        m_listener.handleConnection(carrier);
    };
    connect(&m_listener, &QWebSocketServer::newConnection, this, &SocketServer::accept);
}

SocketServer::~SocketServer() {
    for (WebSocketLink* link : std::exchange(m_links, {}))
        delete link;
}

void SocketServer::setFaults(const SocketFaults& faults) {
    m_faults = faults;
    for (WebSocketLink* link : m_links)
        link->applyFaults();
}

bool SocketServer::makeRoom() {
    const auto longest = std::ranges::max_element(m_links, {}, [this](WebSocketLink* link) {
        return std::pair(!m_isPlaying(m_hub.userOf(link)), link->silence());
    });
    if (longest == m_links.end()) return false;
    WebSocketLink* link = *longest;
    m_links.erase(longest); // it lives on for a moment: the next one must not take it for room again
    link->end({});
    return true;
}

void SocketServer::accept() {
    while (m_listener.hasPendingConnections()) {
        std::unique_ptr<QWebSocket> socket(m_listener.nextPendingConnection());
        QTcpSocket* carrier = m_carriers.take(socket->peerPort());
        auto* link = new WebSocketLink(std::move(socket), carrier, m_faults, m_hub);
        m_links.insert(link);
        connect(link, &QObject::destroyed, this, [this, link] { m_links.erase(link); });
        if (!link->isDead()) m_hub.enter(link, link->url());
    }
}

//! Pages of other origins can't send this type unasked.
static void expectJson(const Call& call) {
    if (!call.contentType.startsWith("application/json")) throw Refusal{400, 0, u"JSON expected"_s};
}

void SocketServer::postFaults(const Call& call, const SocketFaults& faults) {
    expectJson(call);
    setFaults(faults);
}

void SocketServer::postEnd(const Call& call, const SocketEnd& end) {
    expectJson(call);
    m_hub.disconnect(end.user, end.kick);
}

} // namespace platform
