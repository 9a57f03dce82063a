/*
 * Takes log entries on whatever thread logs them, sends them to the day's file and puts them on a
 * locked pending list. onFrame moves that list into the history, which is touched without a lock.
 * The order at start matters: settings, then the file, then the subscription, because the callback
 * reads the settings and the sink without locking. Quit and destruction both end the capture.
 */
#include "Logging/VelkLogSystem.h"

#include "Core/Device/AppDevice.h"
#include "Core/Records/GuidText.h"
#include "Host/Files/AppFolders.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"

#include <QDir>
#include <QFileInfo>

using host::LogKind;

static host::Ref<VelkLogSystem> theVelkLogSystem;

VelkLogSystem* VelkLogSystem::Instance() { return theVelkLogSystem; }

void VelkLogSystem::Bootstrap() {
    if (theVelkLogSystem || !host::Scenes::instance()) return;
    auto* object = new host::SceneObject(host::Scenes::instance()->persistentRoot());
    object->setObjectName("[VelkLogSystem]");
    object->survivesSceneLoads = true;
    object->add<VelkLogSystem>();
}

void VelkLogSystem::ApplySettings(std::shared_ptr<VelkLogSettings> settings) {
    // Current() falls back to a default instance, so m_settings is not null after this. Calling
    // Use even for the settings already in force also sets the host's stack trace switches.
    m_settings = settings ? std::move(settings) : VelkLogSettings::Current();
    VelkLogSettings::Use(m_settings);
    CaptureAllEngineLogs = m_settings->systemEnabled && m_settings->captureEngineLogs;
    // startFile runs only from onCreated, so a later change of this flag neither opens nor closes
    // a file.
    SaveToFile = m_settings->systemEnabled && m_settings->saveToFile;
    ShowInGame = m_settings->systemEnabled && m_settings->keepInMemory;
    // The floors catch settings that are too small: 5 entries become 16, and 0 days become 1, with
    // which the clean-up still spares yesterday's file.
    MaxInMemoryLogs = std::max(16, m_settings->maxInMemoryLogs);
    RetentionDays = std::max(1, m_settings->retentionDays);
}

void VelkLogSystem::onCreated() {
    // A duplicate leaves before it has a file or a subscription, so its own stopCapture finds
    // nothing to end.
    if (!claimSingleton(theVelkLogSystem, this, host::Duplicate::RemovesComponent)) return;
    ApplySettings(VelkLogSettings::Current());
    if (!m_settings->systemEnabled) {
        // ApplySettings has just set these two switches from the settings; with the system off
        // they are overruled.
        host::setStackTraces(LogKind::Log, false);
        host::setStackTraces(LogKind::Warning, false);
        return;
    }
    // Needed before startFile, which passes it to the sink and writes it into the header.
    m_sessionId = newGuidText().left(8).toUpper();
    if (SaveToFile) startFile();
    m_subscription = host::onLog([this](const host::LogEntry& entry) { onLogReceived(entry); });
    // Logged after subscribing, so that this line can itself reach the file and the history.
    host::log(
        LogKind::Log,
        QString(
            "<color=lime>[VelkLogSystem]</color> Initialized | Session: <color=cyan>%1</color> | File: %2")
            .arg(m_sessionId, m_logFilePath.isEmpty() ? "<disabled>" : m_logFilePath));
}

void VelkLogSystem::startFile() {
    try {
        const QString directory = host::persistentFolder() + "/VelkLogs";
        if (!QDir().mkpath(directory)) throw std::runtime_error("cannot create the log folder");
        cleanUpOldFiles(directory);
        m_sink = std::make_shared<VelkLogFileSink>();
        m_logFilePath = m_sink->Start(directory, m_settings->MaxDailyBytes(), m_sessionId);
        if (m_sink->IsAtCap())
            host::log(LogKind::Warning,
                      "[VelkLogSystem] Today's log file is already at the size cap. New lines are "
                      "dropped until tomorrow.");
        else
            writeSessionHeader();
    } catch (const std::exception& error) {
        // A failure costs only the file: with m_sink null, onLogReceived still feeds the history.
        // The sink may already exist here, if it was Start that threw.
        host::log(LogKind::Warning, QString("[VelkLogSystem] File init failed: ") + error.what());
        if (m_sink) m_sink->Shutdown(500);
        m_sink.reset();
        m_logFilePath.clear();
    }
}

void VelkLogSystem::writeSessionHeader() {
    const host::DeviceFacts& device = appDevice().info->facts();
    const QString border = '+' + QString(60, '=') + "+\n";
    QString header = "\n\n" + border;
    const auto line = [&header](const char* label, const QString& value) {
        // The negative width pads on the right, so the colons line up: "Session ID" has 10
        // characters and gets 6 spaces.
        header += QString("|  %1: %2\n").arg(label, -16).arg(value);
    };
    line("Session Started", QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm:ss"));
    line("Session ID", m_sessionId);
    line("Platform", device.platform);
    line("Qt Version", qVersion());
    line("Device Model", device.model);
    line("System Memory", QString("%1 MB").arg(device.memoryMegabytes));
    line("Graphics", device.graphics);
    header += border + "\n\n";
    m_sink->Write(header, true);
}

void VelkLogSystem::cleanUpOldFiles(const QString& directory) const {
    const QDate cutOff = QDate::currentDate().addDays(-RetentionDays);
    int removed = 0;
    const auto files = QDir(directory).entryInfoList({"VelkLog_*.txt"}, QDir::Files);
    for (const QFileInfo& file : files) {
        // Skips the 8 characters of "VelkLog_". Anything besides the date in the rest makes the
        // parse fail, and the file's own times decide instead.
        QDate date = QDate::fromString(file.completeBaseName().mid(8), "yyyy-MM-dd");
        if (!date.isValid()) {
            // Not every file system records a birth time, hence the last change as second choice.
            const QDateTime created = file.birthTime();
            date = (created.isValid() ? created : file.lastModified()).date();
        }
        // With 7 days of retention, a file dated exactly 7 days ago stays and one of 8 days ago
        // goes. Files that cannot be removed are not counted.
        if (date < cutOff && QFile::remove(file.filePath())) ++removed;
    }
    if (removed)
        host::log(
            LogKind::Log,
            QString("<color=yellow>[VelkLogSystem]</color> Cleaned up %1 old log file(s).").arg(removed));
}

void VelkLogSystem::onLogReceived(const host::LogEntry& entry) {
    if (!CaptureAllEngineLogs || entry.text.isEmpty()) return;
    if (!m_settings->Allows(VelkLogSettings::FromEngine(entry.kind))) return;

    const QDateTime now = QDateTime::currentDateTime();
    const QString line =
        QString("[%1] [%2] %3").arg(now.toString("HH:mm:ss.zzz"), host::logKindName(entry.kind), entry.text);
    {
        // The lock covers only the hand-over, not the write to the sink. Entries of two threads
        // may therefore stand in a different order in the file and in the history.
        const std::lock_guard lock(m_pendingLock);
        m_pending.push_back({entry.text, entry.stackTrace, entry.kind, now, line});
    }
    if (!m_sink) return;
    QString block = line + '\n';
    // The settings decide on the stack for the file only; the history entry keeps whatever stack
    // the host delivered.
    if (!entry.stackTrace.isEmpty() && m_settings->IncludeStack(entry.kind)) block += entry.stackTrace + '\n';
    m_sink->Write(block + QString(50, '-') + '\n');
}

void VelkLogSystem::onFrame() {
    std::vector<LogEntry> arrived;
    {
        const std::lock_guard lock(m_pendingLock);
        arrived.swap(m_pending);
    }
    // The pending list is emptied even when ShowInGame is off, else it would grow without end.
    if (arrived.empty() || !ShowInGame) return;
    m_history.insert(m_history.end(), std::make_move_iterator(arrived.begin()),
                     std::make_move_iterator(arrived.end()));
    // The oldest entries stand in front. With 195 kept, 10 new and a limit of 200, the surplus is
    // 5 and the first 5 go.
    if (const auto surplus = qint64(m_history.size()) - MaxInMemoryLogs; surplus > 0)
        m_history.erase(m_history.begin(), m_history.begin() + surplus);
    emit historyChanged();
}

void VelkLogSystem::ClearHistory() {
    // Entries still pending are not touched and turn up with the next frame.
    m_history.clear();
    emit historyChanged();
}

void VelkLogSystem::onPause(bool paused) {
    if (paused && m_sink) m_sink->Flush(2000);
}

void VelkLogSystem::onFocus(bool focused) {
    // A desktop window loses its focus all the time; a phone's app may be ended right after
#ifdef Q_OS_ANDROID
    if (!focused && m_sink) m_sink->Flush(500);
#else
    Q_UNUSED(focused)
#endif
}

void VelkLogSystem::stopCapture() {
    // Unsubscribing comes first, so that later entries are not sent to a sink that is going away.
    // A second call, as when onDestroyed follows onQuit, finds both members empty.
    m_subscription.reset();
    if (m_sink) m_sink->Shutdown(2000);
    m_sink.reset();
}

// After stopCapture the path noted by startFile is still given.
QString VelkLogSystem::GetLogFilePath() const { return m_sink ? m_sink->CurrentPath() : m_logFilePath; }
