#pragma once

#include <QByteArray>
#include <QDate>
#include <QDateTime>
#include <QFile>
#include <QString>

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

//! Appends text to one file a day, on a thread of its own, so that logging never waits for the disk.
//! Moves to the next day's file at the first line after midnight; stops at the daily size cap.
class VelkLogFileSink {
public:
    using LocalClock = std::function<QDateTime()>;

    explicit VelkLogFileSink(LocalClock clock = [] { return QDateTime::currentDateTime(); });
    ~VelkLogFileSink() { Shutdown(500); }

    //! Opens today's file and starts writing. Returns its path. Throws when it cannot be opened.
    QString Start(const QString& directory, qint64 maxDailyBytes, const QString& sessionId);
    //! `waitForFlush` waits, at most 2 s, until the text is in the file.
    void Write(const QString& text, bool waitForFlush = false);
    //! Waits until everything queued before is in the file, at most this long.
    void Flush(int timeoutMs);
    //! Flushes and closes the file. Only the first call acts; whatever is written later is ignored.
    void Shutdown(int timeoutMs);

    QString CurrentPath() const;
    bool IsAtCap() const;

    static constexpr const char* CapNotice =
        "[VelkLogSystem] Daily size cap reached; further lines for this file are dropped.\n";

private:
    struct Waiter {
        bool released = false;
    };
    struct PendingLine {
        QByteArray text;
        std::shared_ptr<Waiter> done;
    };

    void push(PendingLine line);
    bool waitFor(const std::shared_ptr<Waiter>& done, int timeoutMs);
    void run();
    void drain(std::deque<PendingLine> lines);
    void append(const QByteArray& text);
    void open(const QDateTime& now);
    void rotate(const QDateTime& now);

    const LocalClock m_clock;
    QString m_directory, m_sessionId;
    qint64 m_maxBytes = 0;

    // The queue; its lock is never held while the disk works.
    mutable std::mutex m_queueLock;
    std::condition_variable m_wake, m_written;
    std::deque<PendingLine> m_queue;
    bool m_stop = false, m_closed = false, m_ended = true;
    std::thread m_thread;

    // The open file.
    mutable std::mutex m_gate;
    QFile m_file;
    QString m_path;
    QDate m_openDate;
    qint64 m_bytes = 0;
    bool m_capped = false;
};
