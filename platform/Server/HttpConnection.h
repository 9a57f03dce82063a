#pragma once

#include "platform/Server/Router.h"

#include <QDeadlineTimer>
#include <QTcpSocket>

namespace platform {

class HttpServer;

//! One client's connection: takes its requests one after the other and sends the answers. Whatever the client
//! sends, leaves out or doesn't read, this holds little memory and comes to an end.
class HttpConnection final : public QObject {
public:
    //! Takes the socket over.
    HttpConnection(QTcpSocket* socket, HttpServer& server);

    //! Answers the request that the server was given.
    void answer(const Reply& reply);
    //! Ends the connection without a word.
    void end();

    //! When the client will have had time enough.
    QDeadlineTimer deadline() const { return m_deadline; }
    //! Of the request that is on its way; 0 between requests.
    qint64 bodySize() const { return m_bodySize; }

private:
    enum class State { Idle, Receiving, Answering, Sending, Refusing };

    void enter(State state);
    void advance();
    //! False until all of it is there, and for one that is refused.
    bool readHead();
    bool refuse(const char* status);
    bool openWebSocket();

    HttpServer& m_server;
    QTcpSocket* m_socket; //!< null once it is a WebSocket's
    State m_state;
    QDeadlineTimer m_deadline;
    bool m_hasHead = false;
    bool m_isLast = false; //!< the client wants no more than this answer
    qint64 m_bodySize = 0;
    Call m_call;
};

} // namespace platform
