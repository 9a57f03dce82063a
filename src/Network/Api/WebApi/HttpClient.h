#pragma once

#include "Host/Tasks/Cancellation.h"

#include <QByteArray>
#include <QCoro/QCoroTask>
#include <QNetworkReply>
#include <QString>

#include <chrono>
#include <optional>

struct HttpRequest {
    QByteArray method = "GET";
    QString url;
    QList<QNetworkReply::RawHeaderPair> headers;
    //! Names of headers that are as secret as a bearer token.
    QByteArrayList secretHeaders = {"Authorization"};
    QByteArray body; //!< null: none
    QByteArray contentType;
    std::chrono::seconds timeout{0}; //!< for everything together; 0: none
    qint64 maxBytes = 32 << 20;      //!< of the answer's body, unpacked
    //! Pictures have connections of their own: other requests would wait behind them until their time is
    //! over.
    bool isPicture = false;
};

struct HttpResponse {
    enum class Outcome { Success, ConnectionError, ProtocolError };

    Outcome outcome = Outcome::ConnectionError;
    qint64 status = 0; //!< 0 when none was received
    QString error;     //!< null on success; contains "timeout" when the time ran out
    QByteArray body;
    QList<QNetworkReply::RawHeaderPair> headers;

    //! Null when there is none. Letter case doesn't matter.
    QByteArray header(QByteArrayView name) const;
};

//! Sends one request and follows redirects. A request that isn't a GET reaches the server once at most.
//!
//! A bearer token or another secret header stays behind when a redirect leads to another server; a body isn't
//! sent on to one at all. Neither goes without TLS to a public address. An answer that grows beyond its limit
//! is broken off and counts as a connection error. Cancelling aborts the request; the response is then
//! whatever had arrived.
//!
//! For the main thread; resumes there, never inside an event of the network.
QCoro::Task<HttpResponse> sendHttp(HttpRequest request, host::CancellationToken ct = {});
