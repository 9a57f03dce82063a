#include "Analytics/EventOutbox.h"

#include "Core/Records/Serializer.h"
#include "Host/Files/FileReplace.h"
#include "Host/Tasks/WorkerPool.h"
#include "Logging/VelkLog.h"

#include <QFile>
#include <QSet>

#include <mutex>

//! The file, shared with the worker that writes it.
struct EventOutbox::File {
    const QString path;
    std::mutex writing;
    quint64 savedVersion = 0;

    void write(const QList<EventFlatDto>& events, quint64 version) {
        const std::lock_guard lock(writing);
        if (version <= savedVersion) return; // a newer state is there already
        if (events.isEmpty()) {
            if (QFile::exists(path) && !QFile::remove(path)) return;
        } else if (const auto outcome = host::writeFileAtomically(
                       path, Serializer::SerializeUtf8(events, Serializer::Nulls::Written));
                   !outcome) {
            VelkLog::Error("[MetaBaseService] Disk Save Error: " + outcome.error);
            return;
        }
        savedVersion = version;
    }
};

EventOutbox::EventOutbox(const QString& path, int capacity)
    : m_file(new File{.path = path, .writing = {}, .savedVersion = 0}), m_capacity(capacity) {
    host::removeLeftovers(path);
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return;
    try {
        m_events = Serializer::Deserialize<QList<EventFlatDto>>(file.readAll());
    } catch (const std::exception& error) {
        const QString aside = host::workingPath(path, "damaged");
        VelkLog::Warning(QString("[MetaBaseService] The outbox cannot be read and is set aside: ") +
                         error.what());
        file.close();
        QFile::rename(path, aside);
    }
}

void EventOutbox::add(const EventFlatDto& event) {
    m_events.append(event);
    if (m_events.size() > m_capacity) m_events.remove(0, m_events.size() - m_capacity);
    ++m_version;
}

void EventOutbox::remove(const QList<EventFlatDto>& events) {
    QSet<QString> sent;
    for (const EventFlatDto& event : events)
        sent.insert(event.EventUuid);
    m_events.removeIf([&](const EventFlatDto& event) { return sent.contains(event.EventUuid); });
    ++m_version;
}

QCoro::Task<> EventOutbox::save() {
    const auto write = [file = m_file, events = m_events, version = m_version] {
        file->write(events, version);
    };
    auto writing = host::onWorker(write);
    co_await std::move(writing);
}

void EventOutbox::saveNow() { m_file->write(m_events, m_version); }
