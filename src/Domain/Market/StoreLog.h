/*
 * Puts the "[Store]" prefix before a message and passes it on to VelkLog at the matching level.
 */
#pragma once

#include "Logging/VelkLog.h"

//! The log of everything about app markets and the shop.
struct StoreLog {
    static constexpr QLatin1StringView Prefix{"[Store]"};

    // A default argument is evaluated in the context of the call, which is why the source is taken
    // here and handed on.
    static void Info(const QString& message, const VelkLog::Source& caller = VelkLog::Source::current()) {
        VelkLog::Log(tagged(message), nullptr, caller);
    }
    static void Warning(const QString& message, const VelkLog::Source& caller = VelkLog::Source::current()) {
        VelkLog::Warning(tagged(message), nullptr, caller);
    }
    static void Error(const QString& message, const VelkLog::Source& caller = VelkLog::Source::current()) {
        VelkLog::Error(tagged(message), nullptr, caller);
    }

private:
    static QString tagged(const QString& message) { return Prefix + u' ' + message; }
};
