#pragma once

#include "Host/Log/Log.h"

#include <QtGlobal>

#include <memory>

enum class VelkLogLevel : qint32 { Verbose = 0, Info = 1, Warning = 2, Error = 3 };
enum class VelkLogStackTraces : qint32 { None = 0, ErrorsOnly = 1, All = 2 };

//! What is logged, and where it is kept. Shipped as the settings asset "VelkLogSettings".
class VelkLogSettings {
public:
    //! The settings in force: the shipped asset, or the defaults below when there is none.
    static std::shared_ptr<VelkLogSettings> Current();
    //! Puts other settings in force. Null is ignored.
    static void Use(std::shared_ptr<VelkLogSettings> settings);

    bool Allows(VelkLogLevel level) const { return level >= minimumLevel; }
    static VelkLogLevel FromEngine(host::LogKind kind);
    //! 0 means no cap.
    qint64 MaxDailyBytes() const { return maxDailyMegabytes < 1 ? 0 : qint64(maxDailyMegabytes) * 1048576; }
    bool IncludeStack(host::LogKind kind) const;

    bool systemEnabled = true;
    VelkLogLevel minimumLevel = VelkLogLevel::Verbose;
    bool saveToFile = true;
    qint32 retentionDays = 7;
    qint32 maxDailyMegabytes = 8;
    VelkLogStackTraces stackTraces = VelkLogStackTraces::ErrorsOnly;
    //! Captures what the host and libraries log, not only this app's own lines.
    bool captureEngineLogs = true;
    bool keepInMemory = true;
    qint32 maxInMemoryLogs = 200;
};
