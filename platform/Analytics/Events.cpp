#include "platform/Analytics/Events.h"

using namespace Qt::StringLiterals;

namespace platform {

Events::Events(Server& server) {
    server.store.keep(u"events"_s, m_state);
    if (m_state.events.size() > limits::KeptEvents) m_state.events = m_state.events.last(limits::KeptEvents);
    for (const EventReceipt& event : std::as_const(m_state.events))
        m_known.insert(event.EventUuid);
    server.routes.post(u"/api/Event"_s, this, &Events::upload);
}

EventBatchResult Events::upload(const Call&, const EventBatch& body) {
    const bool isValid = body.Events.size() <= limits::EventsInBatch &&
                         std::none_of(body.Events.begin(), body.Events.end(),
                                      [](const EventReceipt& event) { return event.EventUuid.isEmpty(); });
    if (!isValid) throw Refusal{400, 0, u"Invalid batch"_s};
    EventBatchResult result;
    for (const EventReceipt& event : body.Events) {
        if (event.EventUuid.size() > limits::EventId) continue; // the sender must not send the rest forever
        if (m_known.contains(event.EventUuid)) {
            ++result.duplicates;
            continue;
        }
        m_known.insert(event.EventUuid);
        m_state.events.append(event);
        ++m_state.count;
        ++result.accepted;
        if (m_state.events.size() > limits::KeptEvents) m_known.remove(m_state.events.takeFirst().EventUuid);
    }
    return result;
}

} // namespace platform
