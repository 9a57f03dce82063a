/*
 * Filters a message by switch and level, puts a coloured tag and the caller's place before it, and
 * hands it to the host's log. The public methods differ in level, kind and tag and meet in
 * write(). The switch comes from the settings unless it was overridden; the override is atomic, so
 * one thread may set it while others log.
 */
#include "Logging/VelkLog.h"

#include <QFileInfo>

#include <atomic>

// -1: no override
static std::atomic<int> s_enableLogsOverride = -1;

bool VelkLog::EnableLogs() {
    // Read once, so both tests see the same value even if another thread changes it in between.
    const int chosen = s_enableLogsOverride;
    return chosen >= 0 ? chosen == 1 : VelkLogSettings::Current()->systemEnabled;
}

// Stores 0 or 1, so from then on the settings' switch no longer counts.
void VelkLog::SetEnableLogs(bool enabled) { s_enableLogsOverride = enabled; }

bool VelkLog::ShouldEmit(VelkLogLevel level) {
    return EnableLogs() && VelkLogSettings::Current()->Allows(level);
}

//! The bare member name in a compiler's description such as "void Room::Start(int)::<lambda()>".
static QString memberName(const char* description) {
    QString name = QString::fromUtf8(description);
    // Cuts at the first parenthesis, which also drops a lambda's part: "void Room::Start(int)"
    // becomes "void Room::Start", and what follows the last blank or colon is "Start".
    name.truncate(name.indexOf(u'(') < 0 ? name.size() : name.indexOf(u'('));
    name = name.trimmed();
    const auto end = std::max(name.lastIndexOf(u' '), name.lastIndexOf(u':'));
    return name.mid(end + 1);
}

QString VelkLog::BuildSource(const char* file, const char* member, quint32 line) {
    const QString path = QString::fromUtf8(file);
    return QString("%1.%2:%3")
        .arg(path.isEmpty() ? "unknown" : QFileInfo(path).completeBaseName(), memberName(member))
        .arg(line);
}

static void write(VelkLogLevel level, host::LogKind kind, const char* tag, const QString& message,
                  QObject* context, const VelkLog::Source& caller) {
    // Tested first, so a filtered message doesn't pay for building its source text.
    if (!VelkLog::ShouldEmit(level)) return;
    const QString source = VelkLog::BuildSource(caller.file_name(), caller.function_name(), caller.line());
    // The tag opens a colour that closes after the source, so the message itself keeps the line's
    // normal colour.
    host::log(kind, QString::fromLatin1(tag) + u'[' + source + "]</color> " + message, context);
}

void VelkLog::Log(const QString& message, QObject* context, const Source& caller) {
    write(VelkLogLevel::Verbose, host::LogKind::Log, "<color=white>[LOG]", message, context, caller);
}

void VelkLog::Success(const QString& message, QObject* context, const Source& caller) {
    write(VelkLogLevel::Verbose, host::LogKind::Log, "<color=lime>[SUCCESS]", message, context, caller);
}

void VelkLog::Info(const QString& message, QObject* context, const Source& caller) {
    write(VelkLogLevel::Info, host::LogKind::Log, "<color=#00bfff>[INFO]", message, context, caller);
}

void VelkLog::Warning(const QString& message, QObject* context, const Source& caller) {
    write(VelkLogLevel::Warning, host::LogKind::Warning, "<color=yellow>[WARNING]", message, context, caller);
}

void VelkLog::Error(const QString& message, QObject* context, const Source& caller) {
    write(VelkLogLevel::Error, host::LogKind::Error, "<color=red>[ERROR]", message, context, caller);
}

void VelkLog::Assertion(const QString&, QObject*, const Source& caller) {
    if (ShouldEmit(VelkLogLevel::Error))
        BuildSource(caller.file_name(), caller.function_name(), caller.line());
}

void VelkLog::LogColor(const QString& message, std::optional<QColor> color, QObject* reference,
                       const Source& caller) {
    // write() tests this again; here it saves building the tag and the name.
    if (!ShouldEmit(VelkLogLevel::Verbose)) return;
    // Gives "#FFA600" without a colour. The console's markup accepts six hex digits in either
    // case.
    const QString tag = "<color=" + color.value_or(QColor(0xFF, 0xA6, 0x00)).name().toUpper() + ">[LOG]";
    QString arrow;
    // An object without a name goes by its class.
    if (reference)
        arrow = (reference->objectName().isEmpty() ? QString(reference->metaObject()->className())
                                                   : reference->objectName()) +
                " -> ";
    write(VelkLogLevel::Verbose, host::LogKind::Log, tag.toLatin1(), arrow + message, reference, caller);
}
