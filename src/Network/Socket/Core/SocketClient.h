#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Network/Socket/Core/LockedQueue.h"
#include "Network/Socket/Core/SocketConfig.h"
#include "Network/Socket/Core/WebSocket.h"

#include <QObject>

#include <atomic>
#include <set>

namespace Network {

//! What became of one frame that was queued for writing.
struct WireSendResult {
    int RequestIndex = 0;
    qint64 SendDateTimeTicks = 0;
    bool CountAttempt = false; //!< as given to Send
    bool Attempted = false;    //!< the frame was handed to the socket
    QString Error;             //!< null when the write did not fail
};

//! The app's one current WebSocket, with what is on its way out and in.
//!
//! Called on the main thread only, which waits for the network in Ping() alone. Events and messages of the
//! socket are queued and come out in the three calls that the service makes each frame; those of a socket
//! that has been replaced never do.
class SocketClient : public QObject {
    Q_OBJECT

public:
    //! Sockets that may be connecting at once.
    static constexpr int MaxOutstandingConnects = 2;

    SocketClient(std::shared_ptr<const SocketConfig> config, std::unique_ptr<WebSocketTransport> transport);
    ~SocketClient() override;
    //! Closes everything for good.
    void Dispose();

    //! Starts to open a socket in place of the current one. False when that could not start.
    bool Connect(const QString& url);
    //! Gives the current socket up, without the event for its end.
    void Close();
    //! Does so unless it is open.
    void AbandonStaleConnect();

    bool IsConnected() const { return m_socket && m_socket->state() == WebSocket::State::Open; }
    bool IsConnecting() const { return m_socket && m_socket->state() == WebSocket::State::Connecting; }
    bool HasConnectCapacity() const;
    //! The server has ended the present connection because the user came from another device.
    bool IsTakenOver() const { return m_currentId && m_takenOver == m_currentId; }

    //! Queues a message for writing; true when it was taken. With `countAttempt`, tell the message by its
    //! index and time when the result comes.
    bool Send(const ObjectForSend& message, bool countAttempt = false);
    //! One ping at a time. `onComplete` runs later, unless the socket is replaced or closed before.
    bool TryBeginPing(std::function<void(bool alive)> onComplete);
    //! Forgets the ping under way, whose `onComplete` never runs; the next may begin at once.
    void InvalidatePing();
    //! Pings and waits for the answer, up to the time limit: no frame is made meanwhile. False without one.
    bool Ping();

    // Once a frame, in this order
    void ProcessMainThreadActions();
    void DispatchMessageQueue(int maxPerFrame);
    void DrainWireResults(const std::function<void(const WireSendResult&)>& apply);

    //! Drops every event and message that waits for one of them.
    void ClearPendingDispatchQueues();

signals:
    void OnConnected();
    void OnDisconnected(const QString& reason);
    void OnError(const QString& error);
    void OnMessageReceived(const ObjectForSend& message);

private:
    using SocketId = quint64; //!< 0 is none

    struct StampedAction {
        SocketId Socket;
        std::function<void()> Action;
        qint64 EnqueuedTimestamp;
    };
    struct OutboundWork {
        SocketId Id;
        std::shared_ptr<WebSocket> Socket;
        QString Json;
        WireSendResult Result;
    };
    struct StampedMessage {
        int Generation;
        ObjectForSend Message;
        qint64 Bytes;
        qint64 EnqueuedTimestamp;
    };

    WebSocketEvents eventsOf(SocketId socket);
    bool receive(SocketId socket, const QString& text, bool isText);
    bool isCurrent(SocketId socket) const { return socket && socket == m_currentId; }
    //! Runs `action` on the main thread if the socket is still the current one by then.
    void enqueueMain(SocketId socket, std::function<void()> action);
    void settle(SocketId socket, bool isOpen);
    void writeNext();
    void warnOfDepth(qsizetype depth);
    std::chrono::milliseconds pingLimit() const;

    const std::shared_ptr<const SocketConfig> m_config;
    std::unique_ptr<WebSocketTransport> m_transport; //!< null once disposed
    std::shared_ptr<WebSocket> m_socket;
    SocketId m_lastId = 0;
    std::atomic<SocketId> m_currentId = 0;
    std::atomic<SocketId> m_takenOver = 0;
    std::atomic<int> m_boundGeneration =
        0; //!< grows with every Connect; messages of an older one are dropped

    int m_pingGeneration = 0;
    bool m_pingInFlight = false;
    LockedQueue<std::function<void()>> m_pingResults;
    LockedQueue<StampedAction> m_mainThreadActions;

    mutable std::mutex m_censusLock;
    std::set<SocketId> m_connectSlots; //!< sockets that are connecting, given up ones included
    std::set<SocketId> m_openSockets;

    std::mutex m_outboundLock;
    std::deque<OutboundWork> m_outboundQueue;
    int m_outboundRejected = 0;
    LockedQueue<WireSendResult> m_wireResults;

    std::mutex m_queueLock;
    std::deque<StampedMessage> m_messageQueue;
    qint64 m_inboundBytes = 0;
    std::atomic<qint64> m_inboundCapWarnAt = 0;
};

} // namespace Network
