#pragma once

#include "Network/Api/WebApi/ApiResult.h"

#include <QCoro/QCoroTask>

// For clients that hand out plain values and log their failures themselves.

namespace api {

//! Logs a failure, unless the call was cancelled.
void LogIfUnexpected(const char* client, const ApiOutcome& result);

template <class T>
QCoro::Task<typename ApiResult<T>::Payload> loggedValue(const char* client, QCoro::Task<ApiResult<T>> call) {
    ApiResult<T> result = co_await std::move(call);
    LogIfUnexpected(client, result);
    co_return std::move(result).Value();
}

QCoro::Task<bool> loggedSuccess(const char* client, QCoro::Task<ApiResult<NoValue>> call);

} // namespace api
