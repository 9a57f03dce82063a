/*
 * Takes log text from any thread into a queue and lets a single writer thread append it to the
 * day's file. Start opens the file before that thread begins; Write and Flush only queue, and may
 * wait for a marker that the writer releases once its batch is flushed. Two locks split the work:
 * one guards the queue and the waiting, the other the file with its path, size and cap. open,
 * append and rotate expect the file lock to be held already.
 */
#include "Logging/VelkLogFileSink.h"

#include <QDir>

#include <chrono>
#include <stdexcept>

#include <pthread.h>

VelkLogFileSink::VelkLogFileSink(LocalClock clock) : m_clock(std::move(clock)) {}

QString VelkLogFileSink::Start(const QString& directory, qint64 maxDailyBytes, const QString& sessionId) {
    m_directory = directory;
    m_maxBytes = maxDailyBytes;
    m_sessionId = sessionId;
    const std::lock_guard gate(m_gate);
    // If this throws, no thread has been started and `m_ended` stays true.
    open(m_clock());
    // Set before the thread runs, or a waiter would take the writer for ended and return at once.
    m_ended = false;
    m_thread = std::thread([this] { run(); });
    return m_path;
}

void VelkLogFileSink::push(PendingLine line) {
    {
        const std::lock_guard lock(m_queueLock);
        m_queue.push_back(std::move(line));
    }
    m_wake.notify_one();
}

void VelkLogFileSink::Write(const QString& text, bool waitForFlush) {
    // Empty text is kept for the markers of Flush, which drain skips.
    if (text.isEmpty()) return;
    {
        const std::lock_guard lock(m_queueLock);
        if (m_closed) return;
    }
    const auto done = waitForFlush ? std::make_shared<Waiter>() : nullptr;
    push({text.toUtf8(), done});
    if (done) waitFor(done, 2000);
}

// Also returns when the writer has ended, as nobody would release the waiter then. The waiter is
// shared, so it outlives a caller that ran out of time.
bool VelkLogFileSink::waitFor(const std::shared_ptr<Waiter>& done, int timeoutMs) {
    std::unique_lock lock(m_queueLock);
    return m_written.wait_for(lock, std::chrono::milliseconds(std::max(1, timeoutMs)),
                              [&] { return done->released || m_ended; });
}

void VelkLogFileSink::Flush(int timeoutMs) {
    if (!m_thread.joinable()) return;
    const auto done = std::make_shared<Waiter>();
    push({{}, done});
    waitFor(done, timeoutMs);
}

void VelkLogFileSink::Shutdown(int timeoutMs) {
    {
        const std::lock_guard lock(m_queueLock);
        if (std::exchange(m_closed, true)) return;
    }
    if (!m_thread.joinable()) return;
    // Its marker still gets into the queue, since only Write looks at `m_closed`.
    Flush(timeoutMs);
    {
        const std::lock_guard lock(m_queueLock);
        // Set under the lock, or the writer could miss it between its test and its sleep.
        m_stop = true;
    }
    m_wake.notify_one();
    // The timeout limits the flush only; this waits until the writer has emptied the queue.
    m_thread.join();
    const std::lock_guard gate(m_gate);
    m_file.close();
}

void VelkLogFileSink::run() {
    pthread_setname_np(pthread_self(), "VelkLogFile");
    std::unique_lock lock(m_queueLock);
    while (true) {
        m_wake.wait(lock, [this] { return m_stop || !m_queue.empty(); });
        // Empty here means that a stop was asked for; lines still queued at that time are written
        // first.
        if (m_queue.empty()) break;
        // Takes the whole batch and unlocks, so that logging threads can queue while the disk
        // works.
        auto lines = std::exchange(m_queue, {});
        lock.unlock();
        std::vector<std::shared_ptr<Waiter>> waiters;
        for (const PendingLine& line : lines)
            if (line.done) waiters.push_back(line.done);
        drain(std::move(lines));
        lock.lock();
        for (const auto& waiter : waiters)
            waiter->released = true;
        m_written.notify_all();
    }
    m_ended = true;
    m_written.notify_all();
}

void VelkLogFileSink::drain(std::deque<PendingLine> lines) {
    const std::lock_guard gate(m_gate);
    // The stored data may be deleted while the app runs. What is written to a deleted file is lost
    if (m_file.isOpen() && !QFile::exists(m_path)) m_file.close();
    for (const PendingLine& line : lines) {
        if (line.text.isEmpty()) continue;
        // A failure costs this line only; the rest of the batch is still tried.
        try {
            append(line.text);
        } catch (const std::exception&) {
            m_file.close(); // the next line opens it again
        }
    }
    m_file.flush();
}

void VelkLogFileSink::append(const QByteArray& text) {
    const QDateTime now = m_clock();
    // The date is checked before the cap, so a new day's file takes lines again after a full one.
    if (!m_file.isOpen())
        open(now);
    else if (now.date() != m_openDate)
        rotate(now);
    if (m_capped) return;
    // With a cap of 1000 and 990 bytes in the file, 20 more don't fit: the notice is written
    // instead, going past the cap, and later lines are dropped. A cap of 0 or less means none.
    const bool fits = m_maxBytes <= 0 || m_bytes + text.size() <= m_maxBytes;
    m_capped = !fits;
    const QByteArray line = fits ? text : QByteArray(CapNotice);
    if (m_file.write(line) != line.size()) throw std::runtime_error("write failed");
    m_bytes += line.size();
}

void VelkLogFileSink::open(const QDateTime& now) {
    m_openDate = now.date();
    m_path = m_directory + "/VelkLog_" + now.toString("yyyy-MM-dd") + ".txt";
    // The name of an open QFile must not be changed.
    m_file.close();
    m_file.setFileName(m_path);
    QDir().mkpath(m_directory);
    if (!m_file.open(QIODevice::Append)) throw std::runtime_error(m_file.errorString().toStdString());
    // Logs tell a lot about a person's device
    m_file.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    // Counts what earlier runs wrote that day, so a restart doesn't renew the cap.
    m_bytes = m_file.size();
    m_capped = m_maxBytes > 0 && m_bytes >= m_maxBytes;
}

void VelkLogFileSink::rotate(const QDateTime& now) {
    open(now);
    // The file may exist already and be full.
    if (m_capped) return;
    const QByteArray line = QString("\n|  Continued session %1 after midnight %2\n\n")
                                .arg(m_sessionId, now.toString("yyyy-MM-dd HH:mm:ss"))
                                .toUtf8();
    m_file.write(line);
    m_bytes += line.size();
}

QString VelkLogFileSink::CurrentPath() const {
    const std::lock_guard gate(m_gate);
    return m_path;
}

bool VelkLogFileSink::IsAtCap() const {
    const std::lock_guard gate(m_gate);
    return m_capped;
}
