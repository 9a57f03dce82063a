/*
 * Keeps one current WebSocket and carries its traffic between the transport's thread and the main
 * thread. Connect gives each socket a new id that its callbacks carry; a callback whose id is no
 * longer m_currentId has its event dropped. Events, ping answers, messages and write results wait
 * in queues until the main thread drains them in its per-frame calls. Outgoing frames go the other
 * way: Send queues one and posts writeNext to the transport's thread. Messages are also stamped
 * with m_boundGeneration, which Connect raises, so those left from an earlier connection are
 * thrown away when they are taken out.
 */
#include "Network/Socket/Core/SocketClient.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Tasks/RealTime.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Core/SocketPerfProbe.h"
#include "Network/Socket/Protocol/JsonMessageSerializer.h"
#include "Network/Socket/Protocol/WireLog.h"

#include <QElapsedTimer>

#include <future>

using namespace std::chrono_literals;

namespace Network {

//! Entries looked at in one frame, wanted or not.
static constexpr int MaxTakenPerFrame = 64;
//! What may wait for the main thread, in bytes of text: far more than minutes of play. Beyond it the
//! connection is ended, and the server sends again what was not acknowledged.
static constexpr qint64 MaxInboundBytes = 64 << 20;

//! The server's close code for a user who has connected from elsewhere.
static constexpr quint16 TakenOver = 4001;

// For settings where anything below 1 means "not set": 0 with a standard of 8 gives 8, while 5
// stays 5.
static int orDefault(int value, int standard) { return value < 1 ? standard : value; }

//! Runs a callback that belongs to somebody else; what it throws ends in the log.
template <class Callback>
static void guard(const char* what, Callback&& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        VelkLog::Error(QStringLiteral("[SocketClient] %1: %2").arg(what, error.what()));
    }
}

SocketClient::SocketClient(std::shared_ptr<const SocketConfig> config,
                           std::unique_ptr<WebSocketTransport> transport)
    : m_config(std::move(config)), m_transport(std::move(transport)) {}

SocketClient::~SocketClient() { Dispose(); }

// May be called again, as the destructor does: a null m_transport marks the work as done. Close
// comes first so that late events no longer count as current, and the queues are emptied last
// because the transport's thread can fill them until it is joined.
void SocketClient::Dispose() {
    if (!m_transport) return;
    Close();
    m_transport.reset(); // joins its thread: nothing comes in from here on
    ClearPendingDispatchQueues();
}

// Sockets given up while connecting keep their slot until their own opened, failed or closed
// event. With two of them unsettled, a third Connect is refused, which bounds what quick retries
// can pile up.
bool SocketClient::HasConnectCapacity() const {
    const std::lock_guard lock(m_censusLock);
    return m_connectSlots.size() < MaxOutstandingConnects;
}

bool SocketClient::Connect(const QString& url) {
    if (!m_transport) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Connect ignored because the client is disposed."));
        return false;
    }
    if (url.trimmed().isEmpty()) {
        VelkLog::Error(QStringLiteral("[SocketClient] Connect ignored because the URL is empty."));
        return false;
    }
    if (IsConnected()) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Connect ignored because socket is already open."));
        return false;
    }
    if (!HasConnectCapacity()) {
        VelkLog::Warning(
            QStringLiteral("[SocketClient] Connect deferred because two connects are still outstanding."));
        return false;
    }
    // Puts messages still queued from the old connection out of date. Close doesn't do this, so
    // after a Close alone the messages already queued are still delivered until the next Connect.
    ++m_boundGeneration;
    Close();

    // The query holds the credentials
    const qsizetype query = url.indexOf(u'?');
    VelkLog::Log(QStringLiteral("[SocketClient] Connecting to: ") + url.left(query) +
                 (query < 0 ? QString() : QStringLiteral(" (query redacted)")));
    const SocketId id = ++m_lastId;
    // Nothing happens on the new socket before open, so its id and its connect slot are in place
    // when the first event comes. Opened earlier, it could settle before its slot was inserted and
    // leave the slot taken for good.
    m_socket = m_transport->create(url, eventsOf(id));
    m_currentId = id;
    {
        const std::lock_guard lock(m_censusLock);
        m_connectSlots.insert(id);
        SocketPerfProbe::RecordSocketCounts(int(m_connectSlots.size()), int(m_openSockets.size()));
    }
    m_socket->open();
    return true;
}

void SocketClient::Close() {
    InvalidatePing();
    // Cleared before the socket is told to close, so its closed event is no longer current and
    // OnDisconnected isn't emitted for it.
    m_currentId = 0;
    if (const auto old = std::exchange(m_socket, nullptr)) {
        old->close();
        SocketPerfProbe::SocketCloseRequested();
    }
}

void SocketClient::AbandonStaleConnect() {
    // Applies to a socket that is closing or closed as well as to one still connecting.
    if (m_socket && !IsConnected()) Close();
}

// These callbacks run on the transport's thread. Each of the three state events settles the census
// first, even for a socket that has been given up, because its slot must be freed; only then is
// the event dropped if the socket isn't current.
WebSocketEvents SocketClient::eventsOf(SocketId socket) {
    return {
        .opened =
            [this, socket] {
                settle(socket, true);
                if (!isCurrent(socket)) return;
                VelkLog::Log(QStringLiteral("[SocketClient] Connection opened."));
                enqueueMain(socket, [this] { emit OnConnected(); });
            },
        .failed =
            [this, socket](const QString& error) {
                settle(socket, false);
                if (!isCurrent(socket)) return;
                const QString text = error.isEmpty() ? QStringLiteral("Unknown error") : error;
                VelkLog::Error(QStringLiteral("[SocketClient] Error: ") + text);
                enqueueMain(socket, [this, text] { emit OnError(text); });
            },
        .closed =
            [this, socket](quint16 code, const QString& why) {
                settle(socket, false);
                if (!isCurrent(socket)) return;
                // Stored before the event is queued, so IsTakenOver already answers true when
                // OnDisconnected is handled. It needs no reset: the next socket has another id and
                // doesn't match.
                if (code == TakenOver) m_takenOver = socket;
                const QString reason = QStringLiteral("Code: %1, Reason: %2").arg(code).arg(why);
                VelkLog::Log(QStringLiteral("[SocketClient] Connection closed. ") + reason);
                enqueueMain(socket, [this, reason] { emit OnDisconnected(reason); });
            },
        .received = [this, socket](const QString& text,
                                   bool isText) { return receive(socket, text, isText); },
    };
}

// Erasing an id that is gone does no harm, so a failed event followed by closed is fine. The lock
// is needed because Connect inserts on the main thread.
void SocketClient::settle(SocketId socket, bool isOpen) {
    const std::lock_guard lock(m_censusLock);
    m_connectSlots.erase(socket);
    if (isOpen)
        m_openSockets.insert(socket);
    else
        m_openSockets.erase(socket);
    SocketPerfProbe::RecordSocketCounts(int(m_connectSlots.size()), int(m_openSockets.size()));
}

void SocketClient::enqueueMain(SocketId socket, std::function<void()> action) {
    m_mainThreadActions.push({socket, std::move(action), SocketPerfProbe::Timestamp()});
    host::FrameLoop::wake();
}

void SocketClient::ProcessMainThreadActions() {
    // Ping answers have a limit of their own and come first, so a crowd of socket events can't
    // hold them back.
    for (int left = orDefault(m_config->MaxPingResultsPerFrame, 8); left > 0; --left) {
        const auto result = m_pingResults.take();
        if (!result) break;
        guard("Error in ping result", *result);
    }
    // In nanoseconds: the standard 2 ms become 2,000,000.
    const qint64 budget = orDefault(m_config->MaxLifecycleMillis, 2) * qint64(1'000'000);
    const int limit = orDefault(m_config->MaxLifecycleActionsPerFrame, 8);
    QElapsedTimer spent;
    spent.start();
    int taken = 0;
    while (taken < limit) {
        const auto next = m_mainThreadActions.take();
        if (!next) break;
        // Actions of a replaced socket count toward the limit too, though they don't run.
        ++taken;
        SocketPerfProbe::RecordActionDelay(SocketPerfProbe::Timestamp() - next->EnqueuedTimestamp);
        if (isCurrent(next->Socket)) guard("Error in main thread action", next->Action);
        // Checked after the action, so at least one is taken in each frame even if it alone uses
        // up the budget.
        if (spent.nsecsElapsed() >= budget) break;
    }
    SocketPerfProbe::RecordMainActionsProcessed(taken);
}

// Pings

void SocketClient::InvalidatePing() {
    // Makes a late answer harmless: a ping begun at generation 3 finds 4 here, returns, and leaves
    // the flag of a newer ping alone.
    ++m_pingGeneration;
    m_pingInFlight = false;
}

std::chrono::milliseconds SocketClient::pingLimit() const {
    // Zero or less means 2 seconds; 1.5 becomes 1500 ms.
    const float seconds = m_config->PingTimeout > 0 ? m_config->PingTimeout : 2;
    return std::chrono::milliseconds(qint64(seconds * 1000));
}

bool SocketClient::Ping() {
    if (!IsConnected()) return false;
    // Shared with the callback, which may still come after the wait below has run out and this
    // function has returned.
    const auto answer = std::make_shared<std::promise<bool>>();
    auto alive = answer->get_future();
    m_socket->ping(pingLimit(), [answer](bool isAlive) { answer->set_value(isAlive); });
    // The answer arrives on the transport's thread, so blocking the main thread doesn't hold it
    // up. get is reached only when the value is there, as it would otherwise wait without a limit.
    return alive.wait_for(pingLimit()) == std::future_status::ready && alive.get();
}

bool SocketClient::TryBeginPing(std::function<void(bool)> onComplete) {
    if (m_pingInFlight || !IsConnected()) return false;
    m_pingInFlight = true;
    m_socket->ping(pingLimit(),
                   [this, ping = m_pingGeneration, onComplete = std::move(onComplete)](bool alive) {
                       // The callback runs on the transport's thread, so it only queues the
                       // answer; the generation and the flag are touched on the main thread alone
                       // and need no lock.
                       m_pingResults.push([this, ping, onComplete, alive] {
                           if (ping != m_pingGeneration) return;
                           // Cleared before onComplete, which may therefore begin the next ping
                           // itself.
                           m_pingInFlight = false;
                           onComplete(alive);
                       });
                   });
    return true;
}

// Sending

bool SocketClient::Send(const ObjectForSend& message, bool countAttempt) {
    if (!IsConnected()) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Cannot send, not connected."));
        return false;
    }
    const QString json = JsonMessageSerializer::Serialize(message);
    if (json.isEmpty()) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Serialize returned an empty payload. Send skipped."));
        return false;
    }
    const QString label = message.isAcknowledgement() ? QStringLiteral("SendAck") : QStringLiteral("Send");
    if (m_config->LogWirePayloads) VelkLog::LogColor(wireLine(label, message), QColor(Qt::gray));
    if (m_config->LogWireJson) VelkLog::LogColor(wireLine(label, message, json), QColor(Qt::gray));
    {
        const std::lock_guard lock(m_outboundLock);
        // With the standard capacity of 32, a message that finds 32 waiting is refused, and the
        // caller gets false.
        if (int(m_outboundQueue.size()) >= orDefault(m_config->OutboundQueueCapacity, 32)) {
            VelkLog::Warning(QStringLiteral("[SocketClient] Send skipped (outbound queue full). rejected=%1.")
                                 .arg(++m_outboundRejected));
            return false;
        }
        // The frame keeps the id and the socket it was meant for, so it can't go out on a later
        // connection.
        m_outboundQueue.push_back({m_currentId,
                                   m_socket,
                                   json,
                                   {message.requestIndex, message.sendDateTime.ticks(), countAttempt}});
    }
    // One call for each queued frame, and writeNext takes one each time. m_transport is still
    // there: IsConnected needs m_socket, which Dispose gives up first.
    m_transport->post([this] { writeNext(); });
    return true;
}

void SocketClient::writeNext() {
    OutboundWork work;
    {
        // Held for the removal only, so that a slow write doesn't make Send wait on the main
        // thread.
        const std::lock_guard lock(m_outboundLock);
        if (m_outboundQueue.empty()) return;
        work = std::move(m_outboundQueue.front());
        m_outboundQueue.pop_front();
    }
    // A frame whose socket was replaced or is no longer open isn't written. Its result is still
    // queued, with Attempted false and a null Error, so the sender can tell it from a failed
    // write.
    if (isCurrent(work.Id) && work.Socket->state() == WebSocket::State::Open) {
        QElapsedTimer spent;
        spent.start();
        work.Result.Attempted = true;
        work.Result.Error = work.Socket->send(work.Json);
        SocketPerfProbe::RecordWireWrite(spent.nsecsElapsed(), !work.Result.Error.isNull());
    }
    m_wireResults.push(std::move(work.Result));
}

void SocketClient::DrainWireResults(const std::function<void(const WireSendResult&)>& apply) {
    // Takes at most 64 in a frame; the rest stay queued for the next one.
    for (int taken = 0; taken < MaxTakenPerFrame; ++taken) {
        const auto result = m_wireResults.take();
        if (!result) return;
        if (!result->Error.isEmpty())
            VelkLog::Error(QStringLiteral("[SocketClient] Send error: ") + result->Error);
        guard("Wire result error", [&] { apply(*result); });
    }
}

// Receiving

bool SocketClient::receive(SocketId socket, const QString& text, bool isText) {
    const int generation = m_boundGeneration;
    if (!isCurrent(socket)) return true;
    if (!isText || text.isEmpty()) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Ignored a non-text socket frame."));
        return true;
    }
    auto message = JsonMessageSerializer::Deserialize(text);
    if (!message) {
        VelkLog::Warning(QStringLiteral("[SocketClient] Deserialize returned null. Frame ignored."));
        return true;
    }
    if (m_config->LogWirePayloads)
        VelkLog::LogColor(wireLine(QStringLiteral("Recv"), *message), QColor(Qt::gray));

    // Counts the text as held in memory, two bytes per QChar: 1,000 characters make 2,000 bytes,
    // whatever their size on the wire.
    const qint64 bytes = text.size() * qint64(sizeof(QChar));
    qsizetype depth = 0;
    {
        const std::lock_guard lock(m_queueLock);
        // Parsing happens outside the lock and takes time, so both are checked again: a Connect or
        // Close made meanwhile drops the message.
        if (generation != m_boundGeneration || !isCurrent(socket)) return true;
        if (m_inboundBytes + bytes > MaxInboundBytes) {
            VelkLog::Error(
                QStringLiteral("[SocketClient] Too much waits to be handled. Closing the connection."));
            return false;
        }
        m_messageQueue.push_back({generation, std::move(*message), bytes, SocketPerfProbe::Timestamp()});
        // Goes with the push under the same lock, as the subtraction does with the removal in
        // DispatchMessageQueue; the limit above relies on the sum matching the queue.
        m_inboundBytes += bytes;
        depth = qsizetype(m_messageQueue.size());
        SocketPerfProbe::RecordInboundQueue(int(depth), int(m_inboundBytes),
                                            m_messageQueue.front().EnqueuedTimestamp);
    }
    host::FrameLoop::wake();
    warnOfDepth(depth);
    return true;
}

void SocketClient::warnOfDepth(qsizetype depth) {
    const int cap = m_config->MaxInboundQueueDepth;
    // A cap below 1 turns the warning off. The depth is only reported: the message stays in the
    // queue.
    if (cap < 1 || depth <= cap) return;
    const qint64 now = std::chrono::duration_cast<std::chrono::milliseconds>(host::RealTime::now()).count();
    qint64 last = m_inboundCapWarnAt;
    // Warns at most once in 5 seconds: after one at 10,000 ms, 14,999 is silent and 15,000 warns
    // again. Zero means there was none yet, and the exchange lets only one of several callers
    // through.
    if ((last && now - last < 5000) || !m_inboundCapWarnAt.compare_exchange_strong(last, now)) return;
    VelkLog::Warning(
        QStringLiteral("[SocketClient] Inbound queue is above the configured depth. depth=%1 cap=%2.")
            .arg(depth)
            .arg(cap));
}

void SocketClient::DispatchMessageQueue(int maxPerFrame) {
    const int limit = orDefault(maxPerFrame, 4);
    int delivered = 0;
    // Outdated messages count as taken but not as delivered. With a limit of 4, ten old messages
    // followed by five current ones mean 14 taken, 4 delivered and one left.
    for (int taken = 0; taken < MaxTakenPerFrame && delivered < limit; ++taken) {
        std::optional<StampedMessage> next;
        {
            const std::lock_guard lock(m_queueLock);
            if (m_messageQueue.empty()) break;
            next = std::move(m_messageQueue.front());
            m_messageQueue.pop_front();
            m_inboundBytes -= next->Bytes;
            SocketPerfProbe::RecordInboundQueue(
                int(m_messageQueue.size()), int(m_inboundBytes),
                m_messageQueue.empty() ? 0 : m_messageQueue.front().EnqueuedTimestamp);
        }
        SocketPerfProbe::RecordInboundDelay(SocketPerfProbe::Timestamp() - next->EnqueuedTimestamp);
        // Looked at anew for each message, since a handler may itself call Connect or Dispose;
        // what is still queued then isn't delivered.
        if (!m_transport || next->Generation != m_boundGeneration) continue;
        guard("Error dispatching message", [&] { emit OnMessageReceived(next->Message); });
        ++delivered;
    }
    if (delivered) host::FrameLoop::wake(); // more may wait
    SocketPerfProbe::RecordDelivered(delivered);
}

void SocketClient::ClearPendingDispatchQueues() {
    m_mainThreadActions.clear();
    m_pingResults.clear();
    // An answer dropped above would have cleared m_pingInFlight; without this TryBeginPing could
    // refuse from then on.
    InvalidatePing();
    // Declared before the lock and so destroyed after it is released: the transport's thread
    // needn't wait while the messages are freed.
    std::deque<StampedMessage> dropped;
    const std::lock_guard lock(m_queueLock);
    dropped.swap(m_messageQueue);
    m_inboundBytes = 0;
}

} // namespace Network
