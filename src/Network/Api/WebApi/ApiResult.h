#pragma once

#include "Core/Records/Field.h"

#include <stdexcept>

enum class ApiErrorKind : int {
    None = 0,
    Cancelled = 1,
    Timeout = 2,
    Network = 3,         //!< no answer, or one that broke off
    Auth = 4,            //!< HTTP 401 or 403
    Http = 5,            //!< any other HTTP status of 400 or more
    Deserialization = 6, //!< success, with a body that doesn't fit
    Configuration = 7,   //!< nothing was sent: no server, no token, an impossible request
    Unknown = 8,
};

//! The name as it stands in the enumeration.
QString nameOf(ApiErrorKind kind);

//! The request cannot be built.
class ApiConfigurationException : public std::runtime_error {
public:
    explicit ApiConfigurationException(const std::string& message) : std::runtime_error(message) {}
    ApiConfigurationException(const std::string& message, std::exception_ptr inner)
        : std::runtime_error(message), inner(std::move(inner)) {}

    std::exception_ptr inner;
};

//! An operation of an earlier version of a client. Its message names the one to use.
class NotImplementedError : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

//! The payload type of calls whose answer carries no value. Its body may be empty or any JSON.
struct NoValue {};

//! How a call of the web API ended, without its value.
class ApiOutcome {
public:
    //! No success, for a result that is still to come.
    ApiOutcome() = default;

    bool IsSuccess() const { return m_ok; }
    ApiErrorKind ErrorKind() const { return m_kind; }
    //! The server said nothing, or not all of it.
    bool IsUnanswered() const { return m_kind == ApiErrorKind::Timeout || m_kind == ApiErrorKind::Network; }
    //! 0 when no status was received.
    qint64 HttpStatus() const { return m_status; }
    //! Null on success. The server's own message where it sent one.
    const QString& Error() const { return m_error; }
    //! The body as received, also on failure.
    const QString& RawResponse() const { return m_raw; }
    //! The server's own error code; 0 none.
    int ErrorCode() const { return m_errorCode; }
    const QString& TraceId() const { return m_traceId; }
    //! How long the server asks to wait; only with failures of kind Http.
    std::optional<int> RetryAfterSeconds() const { return m_retryAfterSeconds; }

    static ApiOutcome Ok(qint64 status = 200, const QString& raw = {}, std::optional<int> retryAfter = {}) {
        return ApiOutcome(true, ApiErrorKind::None, status, {}, raw, 0, {}, retryAfter);
    }
    static ApiOutcome Fail(ApiErrorKind kind, const QString& error, qint64 status = 0,
                           const QString& raw = {}, int errorCode = 0, const QString& traceId = {},
                           std::optional<int> retryAfter = {}) {
        return ApiOutcome(false, kind, status, error, raw, errorCode, traceId, retryAfter);
    }

protected:
    QString text(const QString& typeName) const;

private:
    ApiOutcome(bool ok, ApiErrorKind kind, qint64 status, const QString& error, const QString& raw,
               int errorCode, const QString& traceId, std::optional<int> retryAfterSeconds)
        : m_status(status), m_error(error), m_raw(raw), m_traceId(traceId),
          m_retryAfterSeconds(retryAfterSeconds), m_errorCode(errorCode), m_kind(kind), m_ok(ok) {}

    qint64 m_status = 0;
    QString m_error;
    QString m_raw;
    QString m_traceId;
    std::optional<int> m_retryAfterSeconds;
    int m_errorCode = 0;
    ApiErrorKind m_kind = ApiErrorKind::None;
    bool m_ok = false;
};

namespace api {

//! The last part of a type's name, without namespaces and template arguments.
QString shortTypeName(const char* prettyFunction);
template <class T>
QString shortTypeName() {
    return shortTypeName(__PRETTY_FUNCTION__);
}

template <class T>
struct PayloadOf {
    using Type = std::conditional_t<records::IsRecord<T>, std::optional<T>, T>;
    using Named = T;
};
template <class T>
struct PayloadOf<std::shared_ptr<T>> {
    using Type = std::shared_ptr<T>;
    using Named = T;
};

} // namespace api

//! The outcome of a call of the web API. Failures are values: a call never throws for a server, a network or
//! a cancellation.
template <class T>
class ApiResult : public ApiOutcome {
public:
    //! Records may be absent, also on success: then the body was "null" or, with status 204, empty.
    using Payload = typename api::PayloadOf<T>::Type;

    ApiResult() = default;
    static ApiResult Ok(Payload value, qint64 status = 200, const QString& raw = {},
                        std::optional<int> retryAfterSeconds = {}) {
        return ApiResult(ApiOutcome::Ok(status, raw, retryAfterSeconds), std::move(value));
    }
    static ApiResult Fail(ApiErrorKind kind, const QString& error, qint64 status = 0, const QString& raw = {},
                          int errorCode = 0, const QString& traceId = {},
                          std::optional<int> retryAfterSeconds = {}) {
        return Fail(ApiOutcome::Fail(kind, error, status, raw, errorCode, traceId, retryAfterSeconds));
    }
    //! The failure of another call, as the result of this one.
    static ApiResult Fail(const ApiOutcome& failure) { return ApiResult(failure, Payload()); }

    const Payload& Value() const& { return m_value; }
    Payload Value() && { return std::move(m_value); }

    QString ToString() const { return text(api::shortTypeName<typename api::PayloadOf<T>::Named>()); }

private:
    ApiResult(const ApiOutcome& outcome, Payload value) : ApiOutcome(outcome), m_value(std::move(value)) {}

    Payload m_value{};
};
