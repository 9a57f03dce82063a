/*
 * Declares a logger that passes attribution messages to VelkLog, with debug messages left out
 * unless asked for at construction.
 */
#pragma once

#include "Domain/Attribution/AttributionContracts.h"

//! Into the app's log.
class VelkLogAttributionLogger final : public IAttributionLogger {
public:
    explicit VelkLogAttributionLogger(bool debug = false) : debugEnabled(debug) {}
    bool IsEnabled(AttributionLogLevel level) const override;
    void Log(AttributionLogLevel level, const QString& message) override;

private:
    const bool debugEnabled;
};
