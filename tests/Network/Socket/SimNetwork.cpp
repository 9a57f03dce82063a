#include "SimNetwork.h"

using Network::WebSocket;

//! Both ends of one connection. What one end sends waits in a queue until the network lets it through.
class SimNetwork::Socket final : public WebSocket,
                                 public platform::SocketLink,
                                 public std::enable_shared_from_this<Socket> {
public:
    Socket(SimNetwork& network, int client, QString url, Network::WebSocketEvents events)
        : client(client), m_network(network), m_url(std::move(url)), m_events(std::move(events)) {}

    // The client's end
    State state() const override { return m_state; }
    void open() override {
        ++m_network.connectsSeen;
        answer();
    }
    void answer() {
        after(Latency, [this] {
            if (m_network.hangs) return answer();
            if (m_network.refuses) {
                m_events.failed("refused");
                return finish(1006, {});
            }
            if (m_state != State::Connecting) return;
            m_state = State::Open;
            m_network.note(client, "open");
            m_events.opened();
            if (m_network.isMute) return;
            isServed = true;
            m_network.m_hub.enter(this, QUrl(m_url));
        });
    }
    void close() override {
        if (m_state == State::Closed) return;
        m_state = State::Closing;
        after(Latency, [this] { finish(1000, {}); });
    }
    void ping(std::chrono::milliseconds limit, std::function<void(bool)> done) override {
        const bool answers = moves() && m_state == State::Open;
        after(answers ? 2 * Latency : limit.count() / 1000.0, [done, answers] { done(answers); });
    }
    QString send(const QString& text, FrameType) override {
        toServer.push_back({m_network.m_now + Latency, text});
        return {};
    }

    // The server's end
    void send(const QString& text) override { toClient.push_back({m_network.m_now + Latency, text}); }
    void end(const QString& reason) override { end(1008, reason); }
    void giveWay() override { end(4001, "Connected from elsewhere"); }
    void end(quint16 code, const QString& reason) {
        m_network.note(client, "kicked: " + reason);
        leave();
        // What was sent before arrives before
        after(Latency, [this, code, reason] {
            pump();
            finish(code, reason);
        });
    }

    void leave() {
        if (std::exchange(isServed, false)) m_network.m_hub.leave(this);
    }
    void finish(quint16 code, const QString& reason) {
        if (m_state == State::Closed) return;
        m_state = State::Closed;
        leave();
        m_events.closed(code, reason);
    }
    void pump() {
        while (moves() && isServed && !toServer.empty() && toServer.front().due <= m_network.m_now) {
            const QString text = toServer.front().text;
            toServer.pop_front();
            m_network.m_hub.receive(this, text);
        }
        while (moves() && m_state == State::Open && !toClient.empty() &&
               toClient.front().due <= m_network.m_now) {
            const QString text = toClient.front().text;
            toClient.pop_front();
            m_events.received(text, true);
        }
    }
    bool moves() const { return !isDead && m_network.m_now >= stalledUntil; }

    struct Frame {
        double due;
        QString text;
    };
    const int client;
    bool isServed = false;
    bool isDead = false;
    double stalledUntil = 0;
    std::deque<Frame> toServer, toClient;

private:
    void after(double delay, std::function<void()> work) {
        m_network.later(delay, [self = shared_from_this(), work] { work(); });
    }

    SimNetwork& m_network;
    const QString m_url;
    Network::WebSocketEvents m_events;
    State m_state = State::Connecting;
};

class SimNetwork::Transport final : public Network::WebSocketTransport {
public:
    Transport(SimNetwork& network, int client) : m_network(network), m_client(client) {}
    ~Transport() override {
        m_network.m_posted.clear();
        m_network.m_work.clear();
        for (const auto& socket : m_network.m_sockets)
            if (socket->client == m_client) socket->leave();
        std::erase_if(m_network.m_sockets, [&](const auto& socket) { return socket->client == m_client; });
    }
    std::shared_ptr<WebSocket> create(const QString& url, Network::WebSocketEvents events) override {
        const auto socket = std::make_shared<Socket>(m_network, m_client, url, std::move(events));
        m_network.m_sockets.push_back(socket);
        return socket;
    }
    void post(std::function<void()> work) override { m_network.m_posted.push_back(std::move(work)); }

private:
    SimNetwork& m_network;
    const int m_client;
};

SimNetwork::~SimNetwork() = default;

std::unique_ptr<Network::WebSocketTransport> SimNetwork::transport() {
    return std::make_unique<Transport>(*this, ++m_clients);
}

void SimNetwork::later(double delay, std::function<void()> work) {
    const double due = m_now + delay;
    const auto place =
        std::find_if(m_work.begin(), m_work.end(), [&](const Work& other) { return other.due > due; });
    m_work.insert(place, {due, std::move(work)});
}

void SimNetwork::note(int client, const QString& what) {
    trace << QString("%1 %2 %3").arg(m_now, 0, 'f', 3).arg(client).arg(what);
}

void SimNetwork::advance(double seconds) {
    m_now += seconds;
    while (!holdsWrites && !m_posted.empty()) {
        const auto work = std::move(m_posted.front());
        m_posted.pop_front();
        work();
    }
    while (!m_work.empty() && m_work.front().due <= m_now) {
        const auto work = std::move(m_work.front().run);
        m_work.pop_front();
        work();
    }
    for (const auto& socket : std::vector(m_sockets))
        socket->pump();
    std::erase_if(m_sockets, [](const auto& socket) { return socket->state() == WebSocket::State::Closed; });
    m_hub.tick(seconds);
}

void SimNetwork::cut(int client, bool told) {
    note(client, told ? "cut" : "dead");
    for (const auto& socket : std::vector(m_sockets)) {
        if (socket->client != client || socket->state() != WebSocket::State::Open) continue;
        socket->isDead = true;
        if (told) later(Latency, [socket] { socket->finish(1006, {}); });
    }
}

void SimNetwork::stall(int client, double seconds) {
    note(client, "stall");
    for (const auto& socket : m_sockets)
        if (socket->client == client) socket->stalledUntil = m_now + seconds;
}
