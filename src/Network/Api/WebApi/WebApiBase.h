#pragma once

#include "Core/Records/Serializer.h"
#include "Host/Tasks/WorkerPool.h"
#include "Network/Api/WebApi/ApiContext.h"
#include "Network/Api/WebApi/ApiResult.h"

#include <QCoro/QCoroTask>

#include <map>

enum class HttpVerbs : int { Get = 0, Post = 1, Put = 2, Delete = 3, Patch = 4 };

namespace api {

inline constexpr int DefaultTimeoutSeconds = 5;

//! How a call is made. `ApiCall{.requireAuth = false}` changes what it names.
struct ApiCall {
    bool requireAuth = true; //!< send the stored access token, and fail without one
    int timeout = DefaultTimeoutSeconds;
    host::CancellationToken ct = {};
    QString authOverride = {};            //!< sent in place of the access token
    bool deserializeInBackground = false; //!< for large answers
};

//! The JSON of a request, if it has one. Null pointers and absent values count as none.
class RequestBody {
public:
    RequestBody() = default;
    template <class T>
    requires(!std::is_same_v<T, RequestBody>) RequestBody(const T& value) {
        if constexpr (requires { *value; })
            if (!value) return;
        m_write = [value] { return Serializer::SerializeUtf8(value); };
    }

    explicit operator bool() const { return bool(m_write); }
    QByteArray write() const { return m_write(); }

private:
    std::function<QByteArray()> m_write;
};

//! One section of a multipart form: a field, or a file when it has a file name.
struct FormSection {
    QString name;
    QByteArray data;
    QString fileName = {};
    QString contentType = {};
};

//! An answer whose status and error body have been judged; a successful one is still to be read.
struct Answer {
    ApiOutcome outcome;
    QByteArray body;
    QString request; //!< "Get https://server/route", for the log

    void logUnreadable(const QString& error) const;
};

template <class T>
ApiResult<T> unreadable(const Answer& answer, const QString& error) {
    return ApiResult<T>::Fail(ApiErrorKind::Deserialization, error, answer.outcome.HttpStatus(),
                              answer.outcome.RawResponse());
}

//! Whether the text is JSON at all; throws JsonError if not.
void checkJson(const QByteArray& body);

template <class T>
QCoro::Task<ApiResult<T>> read(QCoro::Task<Answer> sending, bool inBackground = false) {
    using Payload = typename ApiResult<T>::Payload;
    const Answer answer = co_await std::move(sending);
    const ApiOutcome& outcome = answer.outcome;
    if (!outcome.IsSuccess()) co_return ApiResult<T>::Fail(outcome);
    const auto ok = [&](Payload value) {
        return ApiResult<T>::Ok(std::move(value), outcome.HttpStatus(), outcome.RawResponse());
    };

    if constexpr (std::is_same_v<T, QString>) {
        co_return ok(outcome.RawResponse().isNull() ? QStringLiteral("") : outcome.RawResponse());
    } else {
        if (answer.body.isEmpty()) {
            if (std::is_same_v<T, NoValue> || outcome.HttpStatus() == 204) co_return ok(Payload());
            co_return unreadable<T>(answer, QStringLiteral("Empty response body"));
        }
        QString error;
        try {
            if constexpr (std::is_same_v<T, NoValue>) {
                checkJson(answer.body);
                co_return ok(Payload());
            } else if (inBackground) {
                auto parsing =
                    host::onWorker([body = answer.body] { return Serializer::Deserialize<Payload>(body); });
                co_return ok(co_await std::move(parsing));
            } else {
                co_return ok(Serializer::Deserialize<Payload>(answer.body));
            }
        } catch (const std::exception& failure) {
            error = QString::fromUtf8(failure.what());
        }
        answer.logUnreadable(error);
        co_return unreadable<T>(answer, QStringLiteral("Failed to deserialize response: ") + error);
    }
}

//! The value of a successful call; null, false or 0 otherwise.
template <class T>
QCoro::Task<typename ApiResult<T>::Payload> valueOf(QCoro::Task<ApiResult<T>> call) {
    ApiResult<T> result = co_await std::move(call);
    co_return std::move(result).Value();
}

QCoro::Task<bool> isSuccess(QCoro::Task<ApiResult<NoValue>> call);

//! Seconds from a Retry-After header, which holds a number or a date; none for anything else.
std::optional<int> parseRetryAfter(const QString& header, DateTime utcNow);

//! The URL without its query, which may hold private texts.
QString safeUrl(const QString& url);

} // namespace api

//! The base of every client of the web API: sends the requests of one user of the app and turns every outcome
//! into an ApiResult. It never retries and never renews a token.
//!
//! Clients keep nothing between calls. Any number of calls may run at once, and a client may go while its
//! calls run. For the main thread.
class WebApiBase {
public:
    static constexpr int DefaultTimeoutSeconds = api::DefaultTimeoutSeconds;
    static constexpr int DefaultDownloadTimeoutSeconds = 10;

    virtual ~WebApiBase() = default;

    //! The bytes of a picture of the asset server, or of any full address; null when it cannot be had. Throws
    //! host::Cancelled when cancelled.
    QCoro::Task<QByteArray> DownloadImageAsync(const QString& imagePath, host::CancellationToken ct = {});
    //! Always throws: waiting here would block the main thread for good.
    [[noreturn]] QByteArray DownloadImage(const QString& imagePath);

protected:
    using Call = api::ApiCall;
    using Body = api::RequestBody;
    template <class T>
    using Result = QCoro::Task<ApiResult<T>>;
    template <class T>
    using Value = QCoro::Task<typename ApiResult<T>::Payload>;

    explicit WebApiBase(ApiContext app) : m_app(std::move(app)) {}

    const ApiContext& app() const { return m_app; }
    virtual QString GetApiBaseUrl() const;

    template <class T>
    Result<T> GetAsync(const QString& query, const Call& call = {}) {
        return api::read<T>(execute(HttpVerbs::Get, query, {}, call), call.deserializeInBackground);
    }
    template <class T>
    Result<T> PostAsync(const QString& query, const Body& body = {}, const Call& call = {}) {
        return api::read<T>(execute(HttpVerbs::Post, query, body, call));
    }
    template <class T>
    Result<T> PutAsync(const QString& query, const Body& body, const Call& call = {}) {
        return api::read<T>(execute(HttpVerbs::Put, query, body, call));
    }
    template <class T>
    Result<T> DeleteAsync(const QString& query, const Call& call = {}) {
        return api::read<T>(execute(HttpVerbs::Delete, query, {}, call));
    }
    //! Throws std::invalid_argument for a null form.
    template <class T>
    Result<T> PostMultipartAsync(const QString& query, const List<api::FormSection>& form,
                                 const Call& call = {}) {
        return api::read<T>(executeForm(query, form, call));
    }

    // The same for callers that need no reason of a failure
    template <class T>
    Value<T> Get(const QString& query, const Call& call = {}) {
        return api::valueOf<T>(GetAsync<T>(query, call));
    }
    //! Parses the answer on a worker thread.
    template <class T>
    Value<T> GetOffThread(const QString& query, Call call = {}) {
        call.deserializeInBackground = true;
        return api::valueOf<T>(GetAsync<T>(query, call));
    }
    template <class T>
    Value<T> Post(const QString& query, const Body& body = {}, const Call& call = {}) {
        return api::valueOf<T>(PostAsync<T>(query, body, call));
    }
    template <class T>
    Value<T> Put(const QString& query, const Body& body, const Call& call = {}) {
        return api::valueOf<T>(PutAsync<T>(query, body, call));
    }
    QCoro::Task<bool> GetOk(const QString& query, const Call& call = {}) {
        return api::isSuccess(GetAsync<NoValue>(query, call));
    }
    QCoro::Task<bool> Delete(const QString& query, const Call& call = {}) {
        return api::isSuccess(DeleteAsync<NoValue>(query, call));
    }

    // Headers for this client's next request. One that names a bearer token stands in for the stored one.
    void UseBearerToken(const QString& token);
    void AddHeaderAuthorization(const QString& token) { UseBearerToken(token); }
    void AddHeaderContentType();
    void ClearHeaders() { m_pendingHeaders.clear(); }

    //! A failed call that never was sent.
    template <class T>
    static Result<T> failed(ApiErrorKind kind, QString error, qint64 status = 0, int errorCode = 0) {
        co_return ApiResult<T>::Fail(kind, error, status, {}, errorCode);
    }

private:
    struct IgnoringCase {
        bool operator()(const QString& a, const QString& b) const {
            return a.compare(b, Qt::CaseInsensitive) < 0;
        }
    };
    using Headers = std::map<QString, QString, IgnoringCase>;

    QString BuildApiUrl(const QString& query) const;
    QString BuildAssetUrl(const QString& imagePath) const;
    QString ResolveAuthToken() const;
    Headers BuildHeaders(const QString& token, const QString& authOverride);
    QCoro::Task<api::Answer> execute(HttpVerbs method, QString query, Body body, Call call);
    QCoro::Task<api::Answer> executeForm(QString query, List<api::FormSection> form, Call call);
    static QCoro::Task<api::Answer> send(HttpVerbs method, QString url, Headers headers, QByteArray body,
                                         QByteArray contentType, Call call);

    ApiContext m_app;
    Headers m_pendingHeaders;
};
