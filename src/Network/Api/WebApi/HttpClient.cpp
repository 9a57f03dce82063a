#include "Network/Api/WebApi/HttpClient.h"

#include "Host/Tasks/Completion.h"
#include "Network/SecretTransport.h"

#include <QCoreApplication>
#include <QNetworkAccessManager>
#include <QPointer>

#include <stdexcept>

namespace {

constexpr int maxRedirects = 10;

//! A request body that cannot be read twice. Qt sends a request again by itself when the connection breaks
//! before the answer, which would buy or claim something twice; with such a body it reports the error
//! instead. (Not a QBuffer: Qt would read its data without asking it.)
class OneShotBody : public QIODevice {
public:
    explicit OneShotBody(QByteArray body) : m_body(std::move(body)) { open(ReadOnly | Unbuffered); }
    qint64 size() const override { return m_body.size(); }
    bool reset() override { return false; }

protected:
    qint64 readData(char* data, qint64 maxSize) override {
        const QByteArrayView part =
            QByteArrayView(m_body).sliced(pos()).first(std::min(maxSize, size() - pos()));
        std::copy(part.begin(), part.end(), data);
        return part.isEmpty() && maxSize > 0 ? -1 : part.size();
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    const QByteArray m_body;
};

struct Line {
    QPointer<QNetworkAccessManager> manager;
    int users = 0;
    host::RealTime::Duration lastUse{0};
};

//! The connections of requests of one kind, held while one of these runs. The first one after a while drops
//! the idle connections: they may be dead without anyone knowing, and a request that may not be sent twice
//! would fail on one.
class ConnectionUse {
public:
    explicit ConnectionUse(bool isForPicture) : m_line(s_lines[isForPicture]) {
        if (!m_line.manager) m_line.manager = new QNetworkAccessManager(QCoreApplication::instance());
        const auto now = host::RealTime::now();
        if (m_line.users++ == 0 && now - m_line.lastUse > std::chrono::seconds(30))
            m_line.manager->clearConnectionCache();
    }
    ~ConnectionUse() {
        --m_line.users;
        m_line.lastUse = host::RealTime::now();
    }
    Q_DISABLE_COPY_MOVE(ConnectionUse)

    QNetworkAccessManager& manager() const { return *m_line.manager; }
    //! Ends all connections, with the requests on them: else these would wait until their time is up.
    void cut() const {
        manager().clearConnectionCache();
        for (QNetworkReply* reply : manager().findChildren<QNetworkReply*>(Qt::FindDirectChildrenOnly))
            if (reply->isRunning()) reply->abort();
    }

private:
    static inline Line s_lines[2];

    Line& m_line;
};

//! One request and its answer, without redirects.
class Exchange : public std::enable_shared_from_this<Exchange> {
public:
    Exchange(const HttpRequest& request, const QUrl& url)
        : m_connectionUse(request.isPicture), m_maxBytes(request.maxBytes) {
        QNetworkRequest wire(url);
        for (const auto& [name, value] : request.headers) {
            if (value.contains('\n') || value.contains('\r'))
                throw std::invalid_argument("Malformed request header");
            wire.setRawHeader(name, value);
        }
        if (!request.contentType.isEmpty())
            wire.setHeader(QNetworkRequest::ContentTypeHeader, request.contentType);
        wire.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
        wire.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
        wire.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
        wire.setAttribute(QNetworkRequest::AuthenticationReuseAttribute, QNetworkRequest::Manual);
        // Its requests are repeated by rules of their own
        wire.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);

        if (request.method == "GET") {
            m_reply = m_connectionUse.manager().get(wire);
        } else {
            auto body = std::make_unique<OneShotBody>(request.body);
            m_reply = m_connectionUse.manager().sendCustomRequest(wire, request.method, body.get());
            body.release()->setParent(m_reply);
        }
    }
    ~Exchange() {
        m_reply->disconnect();
        m_reply->abort();
        m_reply->deleteLater();
    }
    Q_DISABLE_COPY_MOVE(Exchange)

    void start() {
        QObject::connect(m_reply, &QNetworkReply::metaDataChanged, [this] {
            if (m_reply->header(QNetworkRequest::ContentLengthHeader).toLongLong() > m_maxBytes) refuseSize();
        });
        QObject::connect(m_reply, &QNetworkReply::readyRead, [this] { take(); });
        QObject::connect(m_reply, &QNetworkReply::finished, [this] {
            take();
            finish();
        });
        if (m_reply->isFinished()) finish();
    }

    //! Ends it now, with this error text.
    void abort(const QString& error) {
        if (done.isDone()) return;
        m_error = error;
        m_reply->abort(); // finishes
    }

    HttpResponse response;
    host::Completion<> done;

private:
    void take() {
        if (m_tooLarge || !m_reply->isOpen()) return;
        response.body += m_reply->readAll();
        if (response.body.size() > m_maxBytes) refuseSize();
    }

    void refuseSize() {
        if (m_tooLarge) return;
        m_tooLarge = true;
        abort(QStringLiteral("The response is larger than %1 bytes").arg(m_maxBytes));
    }

    void finish() {
        if (done.isDone()) return;
        response.headers = m_reply->rawHeaderPairs();
        response.status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toLongLong();
        response.error = m_error.isNull() ? errorText() : m_error;

        if (response.status > 0 && response.status < 200) {
            // Qt takes an interim answer for the whole one, and what follows it for the next request's
            response.status = 0;
            response.error = QStringLiteral("Connection closed");
            m_connectionUse.cut();
        }
        if (m_tooLarge) {
            // What its status says is no use without its body
            response.status = 0;
            response.body.clear();
        }
        response.outcome = response.status >= 400    ? HttpResponse::Outcome::ProtocolError
                           : response.error.isNull() ? HttpResponse::Outcome::Success
                                                     : HttpResponse::Outcome::ConnectionError;
        done.complete();
    }

    QString errorText() const {
        // Qt's text for an error status would quote the URL
        if (response.status >= 400)
            return QStringLiteral("HTTP %1 %2")
                .arg(response.status)
                .arg(m_reply->attribute(QNetworkRequest::HttpReasonPhraseAttribute).toString());
        switch (m_reply->error()) {
        case QNetworkReply::NoError:
            return {};
        case QNetworkReply::TimeoutError:
            return QStringLiteral("Connection timeout");
        case QNetworkReply::ContentReSendError:
            // Also what a redirect ends in that asks for the body again; it is followed here
            return response.status == 0 ? QStringLiteral("Connection closed") : QString();
        default:
            return m_reply->errorString();
        }
    }

    const ConnectionUse m_connectionUse;
    const qint64 m_maxBytes;
    QNetworkReply* m_reply = nullptr;
    QString m_error;
    bool m_tooLarge = false;
};

HttpResponse refusal(const QString& error) {
    HttpResponse response;
    response.error = error;
    return response;
}

bool isSameServer(const QUrl& a, const QUrl& b) {
    const auto port = [](const QUrl& url) { return url.port(url.scheme() == u"https" ? 443 : 80); };
    return a.scheme() == b.scheme() && a.host() == b.host() && port(a) == port(b);
}

bool isSecret(const HttpRequest& request, const QNetworkReply::RawHeaderPair& header) {
    return std::any_of(
        request.secretHeaders.begin(), request.secretHeaders.end(),
        [&](const QByteArray& name) { return header.first.compare(name, Qt::CaseInsensitive) == 0; });
}

//! Makes the request that a redirect asks for. Gives the reason when it is not to be followed.
QString redirect(HttpRequest& request, const QUrl& from, const QUrl& to, qint64 status) {
    if (to.scheme() != u"https" && (to.scheme() != u"http" || from.scheme() == u"https"))
        return QStringLiteral("Insecure redirect");
    if (status == 303 || (status != 307 && status != 308 && request.method == "POST")) {
        request.method = "GET";
        request.body = QByteArray();
        request.contentType.clear();
    }
    if (!isSameServer(from, to)) {
        if (!request.body.isNull()) return QStringLiteral("Redirect of a request body to another server");
        request.headers.removeIf([&](const auto& header) { return isSecret(request, header); });
    }
    return {};
}

} // namespace

QByteArray HttpResponse::header(QByteArrayView name) const {
    for (const auto& [key, value] : headers)
        if (key.compare(name, Qt::CaseInsensitive) == 0) return value;
    return {};
}

QCoro::Task<HttpResponse> sendHttp(HttpRequest request, host::CancellationToken ct) {
    std::shared_ptr<Exchange> current;
    bool timedOut = false;
    host::RealTimer timer;
    if (request.timeout.count() > 0)
        timer = host::RealTime::after(request.timeout, [&] {
            timedOut = true;
            if (current) current->abort(QStringLiteral("Request timeout"));
        });

    QUrl url(request.url);
    for (int redirects = 0;; ++redirects) {
        if (!url.isValid() || url.host().isEmpty() || (url.scheme() != u"http" && url.scheme() != u"https"))
            co_return refusal(QStringLiteral("Malformed URL"));
        const bool hasSecret = !request.body.isNull() ||
                               std::any_of(request.headers.begin(), request.headers.end(),
                                           [&](const auto& header) { return isSecret(request, header); });
        if (hasSecret && !mayCarrySecrets(url))
            co_return refusal(QStringLiteral("Secrets are not sent to a public address without TLS"));

        current = std::make_shared<Exchange>(request, url);
        // Cancelling may happen on another thread
        const auto cancellation = ct.onCancel([weak = std::weak_ptr(current)] {
            host::MainThread::run([weak] {
                if (const auto exchange = weak.lock()) exchange->abort(QStringLiteral("Request aborted"));
            });
        });
        current->start();
        co_await current->done;

        HttpResponse response = std::move(current->response);
        current.reset();
        const QByteArray location = response.header("Location");
        const bool isRedirect = response.status == 301 || response.status == 302 || response.status == 303 ||
                                response.status == 307 || response.status == 308;
        if (!isRedirect || location.isEmpty() || !response.error.isNull() || ct.isCancelled())
            co_return response;

        const QUrl next = url.resolved(QUrl::fromEncoded(location));
        QString refused = redirects == maxRedirects ? QStringLiteral("Too many redirects")
                                                    : redirect(request, url, next, response.status);
        if (timedOut) refused = QStringLiteral("Request timeout");
        if (!refused.isNull()) {
            response.outcome = HttpResponse::Outcome::ConnectionError;
            response.error = refused;
            co_return response;
        }
        url = next;
    }
}
