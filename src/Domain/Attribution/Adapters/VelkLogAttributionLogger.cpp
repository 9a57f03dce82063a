/*
 * Filters attribution messages by level, puts a common prefix on them and hands them to the
 * matching VelkLog call.
 */
#include "Domain/Attribution/Adapters/VelkLogAttributionLogger.h"

#include "Logging/VelkLog.h"

bool VelkLogAttributionLogger::IsEnabled(AttributionLogLevel level) const {
    // The app's own switch comes first: with EnableLogs off even errors are dropped, whatever
    // debugEnabled says.
    return VelkLog::EnableLogs() && (debugEnabled || level > AttributionLogLevel::Debug);
}

void VelkLogAttributionLogger::Log(AttributionLogLevel level, const QString& message) {
    if (!IsEnabled(level)) return;
    const QString line = "[Attribution] " + message;
    switch (level) {
    case AttributionLogLevel::Info:
        VelkLog::Info(line);
        break;
    case AttributionLogLevel::Warning:
        VelkLog::Warning(line);
        break;
    case AttributionLogLevel::Error:
        VelkLog::Error(line);
        break;
    // Debug messages, let through by debugEnabled, end up here.
    default:
        VelkLog::Log(line);
    }
}
