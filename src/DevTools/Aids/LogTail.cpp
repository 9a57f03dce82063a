/*
 * Picks the app's own lines out of the log, strips their source, colours warnings and errors, and
 * keeps the newest 60.
 */
#include "DevTools/Aids/LogTail.h"

#include "Host/Tasks/MainThread.h"
#include "Logging/LogMarkup.h"

static constexpr int MostLines = 60;

LogTail::LogTail(QObject* parent) : QObject(parent) {
    m_listening = host::onLog([self = QPointer(this)](const host::LogEntry& entry) {
        // The app's own lines name their source first, which says nothing here
        static const QString end = "]</color> ";
        const qsizetype source = entry.text.indexOf(end);
        if (!entry.text.startsWith("<color=") || source < 0) return;
        QString line = entry.text.mid(source + end.size());
        if (entry.kind == host::LogKind::Warning) line = "<color=yellow>" + line + "</color>";
        if (entry.kind == host::LogKind::Error) line = "<color=red>" + line + "</color>";
        // The list is touched only in the posted call, on the main thread. The weak pointer is
        // null there if the object was deleted in the meantime.
        host::MainThread::post([self, line] {
            if (self) self->add(logMarkupToStyledText(line));
        });
    });
}

void LogTail::add(const QString& line) {
    m_lines.prepend(line);
    if (m_lines.size() > MostLines) m_lines.removeLast();
    emit changed();
}
