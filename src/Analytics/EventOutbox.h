#pragma once

#include "Analytics/AnalyticsRecords.h"

#include <QCoro/QCoroTask>

#include <memory>

//! Events that the server has not accepted yet, oldest first, kept in a file across runs. All of them stay in
//! memory too, so a save that fails loses nothing: the next one tries again. For the main thread.
class EventOutbox {
public:
    //! Reads what earlier runs left. A file that cannot be read is set aside, not overwritten.
    EventOutbox(const QString& path, int capacity);

    //! Drops the oldest event when it is full.
    void add(const EventFlatDto& event);
    QList<EventFlatDto> oldest(int count) const { return m_events.mid(0, count); }
    void remove(const QList<EventFlatDto>& events);
    int count() const { return int(m_events.size()); }

    //! Writes the changes on a worker thread.
    QCoro::Task<> save();
    //! Writes the changes before it returns, for the moments when the process may end.
    void saveNow();

private:
    struct File;
    std::shared_ptr<File> m_file;
    QList<EventFlatDto> m_events;
    int m_capacity;
    quint64 m_version = 0; // grows with each change
};
