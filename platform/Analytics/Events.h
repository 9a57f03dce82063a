#pragma once

#include "platform/Server/Server.h"

#include <QSet>

namespace platform {

//! What is read of an uploaded event.
struct EventReceipt {
    Q_GADGET
    FIELD(QString, EventUuid);
    FIELD(QString, EventString); //!< its name
};

struct EventBatch {
    Q_GADGET
    FIELD(List<EventReceipt>, Events);
};

struct EventBatchResult {
    Q_GADGET
    FIELD(int, accepted) = 0;
    FIELD(int, duplicates) = 0;
};

struct EventsState {
    Q_GADGET
    FIELD(QList<EventReceipt>, events); //!< the latest ones, each once, in the order of their arrival
    FIELD(qint64, count) = 0;
};

//! The analytics collector: counts events, each once however often it is uploaded.
class Events {
public:
    explicit Events(Server& server);

    qint64 count() const { return m_state.count; }
    const QList<EventReceipt>& latest() const { return m_state.events; }

private:
    EventBatchResult upload(const Call& call, const EventBatch& body);

    EventsState m_state;
    QSet<QString> m_known;
};

} // namespace platform
