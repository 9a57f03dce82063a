#pragma once

#include "Network/Socket/Core/WebSocket.h"
#include "platform/Socket/SocketHub.h"

#include <deque>

//! A network without threads or real time, between clients and the platform's hub: everything happens in
//! advance(), in the same order each time.
class SimNetwork {
public:
    explicit SimNetwork(platform::SocketHub& hub) : m_hub(hub) {}
    ~SimNetwork();

    std::unique_ptr<Network::WebSocketTransport> transport();
    void advance(double seconds);

    // What goes wrong with new connections
    bool refuses = false;
    bool hangs = false;  //!< neither an answer nor an error, until it ends
    bool isMute = false; //!< opens, but the server never says anything

    //! The client's connection dies. Without `told` it notices only by itself.
    void cut(int client, bool told);
    //! Nothing moves for a while; then all of it arrives.
    void stall(int client, double seconds);
    //! The client's writes wait for as long as this is set.
    bool holdsWrites = false;

    int connectsSeen = 0;
    QStringList trace; //!< what happened to connections, with its time

    static constexpr double Latency = 0.03;

private:
    class Socket;
    class Transport;
    friend class Socket;

    struct Work {
        double due;
        std::function<void()> run;
    };
    void later(double delay, std::function<void()> work);
    void note(int client, const QString& what);

    platform::SocketHub& m_hub;
    std::deque<std::function<void()>> m_posted;
    std::vector<std::shared_ptr<Socket>> m_sockets;
    std::deque<Work> m_work; //!< by time, then in order of addition
    double m_now = 0;
    int m_clients = 0;
};
