#pragma once

#include <QString>

#include <chrono>
#include <functional>
#include <memory>

namespace Network {

//! What happens to a socket, told on the transport's thread.
struct WebSocketEvents {
    std::function<void()> opened;
    std::function<void(const QString& error)> failed;
    //! Exactly once for every socket that was opened or tried to, as the last event and after any error.
    std::function<void(quint16 code, const QString& reason)> closed;
    //! A frame; `isText` is false for a text that came as a binary one. Returning false ends the connection.
    std::function<bool(const QString& text, bool isText)> received;
};

//! One connection to a WebSocket server. Made by a transport; used once.
class WebSocket {
public:
    enum class State { Connecting, Open, Closing, Closed };
    enum class FrameType { Text, Binary };

    virtual ~WebSocket() = default;

    //! Any thread may ask.
    virtual State state() const = 0;
    // These return at once; the events tell how it went
    virtual void open() = 0;
    virtual void close() = 0;
    //! Calls `done`, on the transport's thread, with whether the answer came within `limit`.
    virtual void ping(std::chrono::milliseconds limit, std::function<void(bool alive)> done) = 0;

    //! Writes one frame; on the transport's thread only. Gives the error, or null; an error also ends the
    //! connection, so that nothing written later can arrive without this.
    virtual QString send(const QString& text, FrameType type = FrameType::Text) = 0;
};

//! Makes sockets and has the thread on which they live. After its destruction no event comes any more.
class WebSocketTransport {
public:
    virtual ~WebSocketTransport() = default;

    virtual std::shared_ptr<WebSocket> create(const QString& url, WebSocketEvents events) = 0;
    //! Runs work on the sockets' thread, in the order of the calls.
    virtual void post(std::function<void()> work) = 0;
};

} // namespace Network
