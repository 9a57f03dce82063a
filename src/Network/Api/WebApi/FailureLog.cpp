/*
 * Logs failed calls as warnings and reduces calls without a value to a plain yes or no.
 */
#include "Network/Api/WebApi/FailureLog.h"

#include "Logging/VelkLog.h"

void api::LogIfUnexpected(const char* client, const ApiOutcome& result) {
    if (result.IsSuccess() || result.ErrorKind() == ApiErrorKind::Cancelled) return;
    // One arg() call with all values fills the markers in a single pass, so a "%1" within the
    // error text stays untouched.
    VelkLog::Warning(QStringLiteral("[%1] %2 (HTTP %3): %4")
                         .arg(QLatin1String(client), nameOf(result.ErrorKind()),
                              QString::number(result.HttpStatus()), result.Error()));
}

QCoro::Task<bool> api::loggedSuccess(const char* client, QCoro::Task<ApiResult<NoValue>> call) {
    const auto result = co_await std::move(call);
    LogIfUnexpected(client, result);
    co_return result.IsSuccess();
}
