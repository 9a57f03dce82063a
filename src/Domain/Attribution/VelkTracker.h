#pragma once

#include "Domain/Attribution/ConsentSettings.h"

#include <QCoro/QCoroTask>

#include <optional>

//! The entry to attribution. There is no attribution service yet: what it is told is kept for the time when
//! there is one, nothing is sent, and the status says so. For the main thread.
class VelkTracker {
public:
    static QCoro::Task<> SetUserId(QString userId);
    static QCoro::Task<> SetConsent(ConsentSettings settings);
    static QCoro::Task<> FlushAsync() { co_return; }

    static QString State() { return QStringLiteral("Uninitialized"); }
    static QString DescribeProviders() { return QStringLiteral("Attribution hub is not initialized."); }

    static inline QString earlyUserId;
    static inline std::optional<ConsentSettings> earlyConsent;
};
