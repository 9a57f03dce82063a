#pragma once

#include <QObject>

#include <utility>

namespace host {

//! Logs the exception that is being handled, with `what` telling where it came from.
void logCurrentException(const char* what, const QObject* context = nullptr);

//! Runs a callback of somebody else's: what it throws is logged and ends there. False when it threw.
template <class Callback>
bool guarded(const char* what, const QObject* context, Callback&& callback) {
    try {
        std::forward<Callback>(callback)();
        return true;
    } catch (...) {
        logCurrentException(what, context);
        return false;
    }
}

} // namespace host
