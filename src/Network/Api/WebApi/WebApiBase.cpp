#include "Network/Api/WebApi/WebApiBase.h"

#include "Core/Records/Api/ApiV2ErrorBody.h"
#include "Core/Records/GuidText.h"
#include "Core/Records/Json.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/HttpClient.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"

#include <cmath>

using api::Answer;

namespace {

constexpr qint64 maxImageBytes = 16 << 20;

const char* methodText(HttpVerbs method) {
    switch (method) {
    case HttpVerbs::Get:
        return "GET";
    case HttpVerbs::Post:
        return "POST";
    case HttpVerbs::Put:
        return "PUT";
    case HttpVerbs::Delete:
        return "DELETE";
    case HttpVerbs::Patch:
        return "PATCH";
    }
    throw ApiConfigurationException("Unsupported HTTP method: " + std::to_string(int(method)));
}

const char* nameOf(HttpVerbs method) {
    static const char* const names[] = {"Get", "Post", "Put", "Delete", "Patch"};
    return names[int(method)];
}

Answer failure(ApiErrorKind kind, const QString& error) { return {ApiOutcome::Fail(kind, error), {}, {}}; }

Answer misconfigured(const std::exception& error) {
    return failure(ApiErrorKind::Configuration, QString::fromUtf8(error.what()));
}

struct ServerError {
    int code = 0;
    QString message;
    QString traceId;
};

ServerError readServerError(const QByteArray& body) {
    const auto error = Serializer::TryDeserialize<ApiV2ErrorBody>(body);
    if (!error) return {};
    return {error->code, error->msg.isEmpty() ? error->title : error->msg, error->traceId};
}

QString joined(QString base, QString path) {
    while (base.endsWith(u'/'))
        base.chop(1);
    while (path.startsWith(u'/'))
        path.remove(0, 1);
    return base + u'/' + path;
}

//! Judges the answer by its status first: an error status counts even when its body broke off.
ApiOutcome judge(const HttpResponse& response, const QString& request, const host::CancellationToken& ct) {
    const qint64 status = response.status;
    const QString raw = QString::fromUtf8(response.body);
    if (ct.isCancelled())
        return ApiOutcome::Fail(ApiErrorKind::Cancelled, QStringLiteral("Request cancelled by caller"),
                                status, raw);

    if (status >= 400) {
        const bool isAuth = status == 401 || status == 403;
        const ServerError error = readServerError(response.body);
        VelkLog::Warning((isAuth ? QStringLiteral("[WebApi] %1 auth failed (HTTP %2) code=%3")
                                 : QStringLiteral("[WebApi] %1 HTTP %2 code=%3"))
                             .arg(request, QString::number(status), QString::number(error.code)));
        if (isAuth)
            return ApiOutcome::Fail(ApiErrorKind::Auth,
                                    error.message.isNull() ? QStringLiteral("Authentication failed")
                                                           : error.message,
                                    status, raw, error.code, error.traceId);
        const QString retryAfter = QString::fromUtf8(response.header("Retry-After"));
        return ApiOutcome::Fail(
            ApiErrorKind::Http,
            error.message.isNull() ? QStringLiteral("HTTP %1").arg(status) : error.message, status, raw,
            error.code, error.traceId, api::parseRetryAfter(retryAfter, DateTime::utcNow()));
    }

    if (response.outcome == HttpResponse::Outcome::Success || (status == 204 && response.body.isEmpty()))
        return ApiOutcome::Ok(status, raw);
    const bool isTimeout = response.error.contains(QLatin1String("timeout"), Qt::CaseInsensitive);
    return ApiOutcome::Fail(isTimeout ? ApiErrorKind::Timeout : ApiErrorKind::Network,
                            response.error.isNull() ? QStringLiteral("(no error message)") : response.error,
                            status, raw);
}

QByteArray quoted(const QString& text) {
    return '"' + text.toUtf8().replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A") + '"';
}

QByteArray formBody(const List<api::FormSection>& form, const QByteArray& boundary) {
    QByteArray body;
    for (const api::FormSection& section : form) {
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(section.name);
        if (!section.fileName.isNull()) body += "; filename=" + quoted(section.fileName);
        if (!section.contentType.isEmpty()) body += "\r\nContent-Type: " + section.contentType.toUtf8();
        body += "\r\n\r\n" + section.data + "\r\n";
    }
    return body + "--" + boundary + "--\r\n";
}

} // namespace

void Answer::logUnreadable(const QString& error) const {
    VelkLog::Error(QStringLiteral("[WebApi] %1 deserialize failed: %2").arg(request, error));
}

void api::checkJson(const QByteArray& body) { Serializer::Deserialize<Json>(body); }

QCoro::Task<bool> api::isSuccess(QCoro::Task<ApiResult<NoValue>> call) {
    co_return (co_await std::move(call)).IsSuccess();
}

QString api::safeUrl(const QString& url) { return url.left(url.indexOf(u'?')); }

std::optional<int> api::parseRetryAfter(const QString& header, DateTime utcNow) {
    const QString text = header.trimmed();
    bool isNumber = false;
    if (const int seconds = text.toInt(&isNumber); isNumber) return std::max(seconds, 0);

    std::optional<DateTimeOffset> date = DateTimeOffset::fromText(text.toStdString());
    if (!date) {
        QDateTime http = QLocale::c().toDateTime(text, QStringLiteral("ddd, dd MMM yyyy HH:mm:ss 'GMT'"));
        http.setTimeSpec(Qt::UTC);
        if (!http.isValid()) return {};
        date = DateTimeOffset(DateTime(http));
    }
    const double seconds = std::ceil((date->utc() - utcNow).totalSeconds());
    return int(std::clamp(seconds, 0.0, double(std::numeric_limits<int>::max())));
}

QString WebApiBase::GetApiBaseUrl() const {
    return m_app.networkConfig ? m_app.networkConfig->FullWebApiUrl() : QString();
}

QString WebApiBase::BuildApiUrl(const QString& query) const {
    if (!m_app.networkConfig) throw ApiConfigurationException("NetworkConfig is not assigned");
    const QString base = GetApiBaseUrl();
    if (base.trimmed().isEmpty()) throw ApiConfigurationException("API base address is not configured");
    return joined(base, query);
}

QString WebApiBase::BuildAssetUrl(const QString& imagePath) const {
    if (!m_app.networkConfig) return imagePath;
    const QString base = m_app.networkConfig->FullAssetUrl();
    if (imagePath.isEmpty()) return base;
    for (const auto& scheme : {QLatin1StringView("http://"), QLatin1StringView("https://")})
        if (imagePath.startsWith(scheme, Qt::CaseInsensitive)) return imagePath;
    return joined(base, imagePath);
}

QString WebApiBase::ResolveAuthToken() const {
    const auto data = m_app.userData();
    const QString token = data && data->token ? data->token->AccessToken : QString();
    if (token.isEmpty()) throw ApiConfigurationException("Authentication required but no token is available");
    return token;
}

void WebApiBase::UseBearerToken(const QString& token) {
    if (!token.isEmpty())
        m_pendingHeaders[QStringLiteral("Authorization")] = QLatin1String("Bearer ") + token;
}

void WebApiBase::AddHeaderContentType() {
    m_pendingHeaders[QStringLiteral("Content-Type")] = QStringLiteral("application/json");
}

WebApiBase::Headers WebApiBase::BuildHeaders(const QString& token, const QString& authOverride) {
    const QString authorization = QStringLiteral("Authorization");
    Headers headers = std::exchange(m_pendingHeaders, {});
    headers.try_emplace(QStringLiteral("Accept"), QStringLiteral("application/json"));
    if (!token.isEmpty()) headers.try_emplace(authorization, QLatin1String("Bearer ") + token);
    if (!authOverride.isEmpty()) headers[authorization] = QLatin1String("Bearer ") + authOverride;
    return headers;
}

QCoro::Task<Answer> WebApiBase::execute(HttpVerbs method, QString query, Body body, Call call) {
    QString url;
    QString token;
    QByteArray data;
    try {
        url = BuildApiUrl(query);
        if (call.requireAuth) token = ResolveAuthToken();
    } catch (const std::exception& error) {
        co_return misconfigured(error);
    }
    try {
        if (body) data = body.write();
    } catch (const std::exception& error) {
        co_return failure(ApiErrorKind::Configuration,
                          QStringLiteral("Failed to serialize request body: ") + error.what());
    }
    // From here on nothing of this object is used: it may be gone before the answer.
    // What a wait needs is made in statements of its own: gcc 12 destroys some of its temporaries twice.
    const QByteArray contentType = data.isNull() ? QByteArray() : QByteArray("application/json");
    auto sending = send(method, url, BuildHeaders(token, call.authOverride), data, contentType, call);
    co_return co_await std::move(sending);
}

QCoro::Task<Answer> WebApiBase::executeForm(QString query, List<api::FormSection> form, Call call) {
    if (form.isNull()) throw std::invalid_argument("form");
    QString url;
    QString token;
    try {
        url = BuildApiUrl(query);
        if (call.requireAuth) token = ResolveAuthToken();
    } catch (const std::exception& error) {
        co_return misconfigured(error);
    }
    const QByteArray boundary = newGuidText().toLatin1();
    auto sending = send(HttpVerbs::Post, url, BuildHeaders(token, call.authOverride),
                        formBody(form, boundary), "multipart/form-data; boundary=" + boundary, call);
    co_return co_await std::move(sending);
}

QCoro::Task<Answer> WebApiBase::send(HttpVerbs method, QString url, Headers headers, QByteArray body,
                                     QByteArray contentType, Call call) {
    if (call.ct.isCancelled())
        co_return failure(ApiErrorKind::Cancelled, QStringLiteral("Request cancelled by caller"));

    HttpRequest request;
    request.method = methodText(method);
    request.url = url;
    for (const auto& [name, value] : headers)
        request.headers.append({name.toUtf8(), value.toUtf8()});
    request.body = body;
    request.contentType = contentType;
    request.timeout = std::chrono::seconds(call.timeout);

    const QString described = QLatin1String(nameOf(method)) + u' ' + api::safeUrl(url);
    try {
        const HttpResponse response = co_await sendHttp(request, call.ct);
        co_return {judge(response, described, call.ct), response.body, described};
    } catch (const host::Cancelled& error) {
        co_return failure(ApiErrorKind::Cancelled, QString::fromUtf8(error.what()));
    } catch (const std::exception& error) {
        co_return failure(call.ct.isCancelled() ? ApiErrorKind::Cancelled : ApiErrorKind::Unknown,
                          QString::fromUtf8(error.what()));
    }
}

QCoro::Task<QByteArray> WebApiBase::DownloadImageAsync(const QString& imagePath, host::CancellationToken ct) {
    HttpRequest request;
    request.url = BuildAssetUrl(imagePath);
    request.timeout = std::chrono::seconds(DefaultDownloadTimeoutSeconds);
    request.maxBytes = maxImageBytes;
    request.isPicture = true;
    const HttpResponse response = co_await sendHttp(request, ct);
    ct.throwIfCancelled();
    if (response.outcome == HttpResponse::Outcome::Success)
        co_return response.body.isNull() ? QByteArray("") : response.body;
    VelkLog::Warning(QStringLiteral("[WebApi] DownloadImageAsync failed: %1 (Code: %2) url=%3")
                         .arg(response.error, QString::number(response.status), api::safeUrl(request.url)));
    co_return QByteArray();
}

QByteArray WebApiBase::DownloadImage(const QString&) {
    throw std::logic_error(
        "DownloadImage causes a main-thread deadlock. Use DownloadImageAsync instead. See the "
        "method documentation for details.");
}
