#pragma once

#include "Host/Log/Log.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "Logging/VelkLogFileSink.h"
#include "Logging/VelkLogSettings.h"

#include <QDateTime>

#include <memory>
#include <mutex>
#include <vector>

struct LogEntry {
    QString message;
    QString stackTrace;
    host::LogKind type = host::LogKind::Log;
    QDateTime timestamp;
    //! The entry as the file shows it: "[time] [kind] message".
    QString formattedMessage;
};

//! Captures every entry of the host's log, from whatever thread: into the file of the day and into a short
//! history for the in-game console.
class VelkLogSystem : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    //! Start-up hook: makes the one log system before the first scene loads, so that nothing is missed.
    static void Bootstrap();
    static VelkLogSystem* Instance();

    //! Empty when no file is written.
    QString GetLogFilePath() const;
    QString GetSessionId() const { return m_sessionId; }
    std::vector<LogEntry> GetLogHistory() const { return m_history; }
    void ClearHistory();
    //! Null means the settings in force.
    void ApplySettings(std::shared_ptr<VelkLogSettings> settings);

    bool CaptureAllEngineLogs = true;
    bool SaveToFile = true;
    bool ShowInGame = true;
    qint32 MaxInMemoryLogs = 200;
    qint32 RetentionDays = 7;

signals:
    void historyChanged();

protected:
    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;
    void onFocus(bool focused) override;
    void onQuit() override { stopCapture(); }
    void onDestroyed() override { stopCapture(); }

private:
    void startFile();
    void writeSessionHeader();
    void cleanUpOldFiles(const QString& directory) const;
    void onLogReceived(const host::LogEntry& entry);
    void stopCapture();

    std::shared_ptr<VelkLogSettings> m_settings;
    QString m_sessionId, m_logFilePath;
    std::shared_ptr<VelkLogFileSink> m_sink;
    host::LogSubscription m_subscription;
    std::vector<LogEntry> m_history;
    std::mutex m_pendingLock;
    std::vector<LogEntry> m_pending;
};
