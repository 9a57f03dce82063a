#pragma once

#include "Logging/VelkLogSettings.h"

#include <QColor>
#include <QObject>
#include <QString>

#include <optional>
#include <source_location>
#ifndef __cpp_lib_source_location // clang 14, on which editors and linters are built
#include <experimental/source_location>
#endif

//! The one way the app writes diagnostic messages. Each line names the caller's file, member and line.
//! A message below the minimum level costs two comparisons. Any thread may log.
class VelkLog {
public:
#ifdef __cpp_lib_source_location
    using Source = std::source_location;
#else
    using Source = std::experimental::source_location;
#endif

    static void Log(const QString& message, QObject* context = nullptr,
                    const Source& caller = Source::current());
    static void Success(const QString& message, QObject* context = nullptr,
                        const Source& caller = Source::current());
    static void Info(const QString& message, QObject* context = nullptr,
                     const Source& caller = Source::current());
    static void Warning(const QString& message, QObject* context = nullptr,
                        const Source& caller = Source::current());
    static void Error(const QString& message, QObject* context = nullptr,
                      const Source& caller = Source::current());
    //! A line with a colour of its own; `reference` is named before the message.
    static void LogColor(const QString& message, std::optional<QColor> color = {},
                         QObject* reference = nullptr, const Source& caller = Source::current());
    //! Passes the filter of errors and writes nothing.
    static void Assertion(const QString& message, QObject* context = nullptr,
                          const Source& caller = Source::current());

    static bool EnableLogs();
    //! Overrides the settings' switch for this run.
    static void SetEnableLogs(bool enabled);
    static bool ShouldEmit(VelkLogLevel level);
    //! "File.Member:Line"
    static QString BuildSource(const char* file, const char* member, quint32 line);
};
