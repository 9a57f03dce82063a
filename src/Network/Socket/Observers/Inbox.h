#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Host/Frame/FrameLoop.h"

#include <deque>

namespace Network {

//! Messages that wait for their frame; the oldest goes when there are too many.
class Inbox {
public:
    //! False when the oldest message had to go for this one.
    bool add(const ObjectForSend& message, int capacity) {
        const bool isFull = int(m_messages.size()) >= std::max(1, capacity);
        if (isFull) m_messages.pop_front();
        m_messages.push_back(message);
        host::FrameLoop::wake();
        return !isFull;
    }
    std::optional<ObjectForSend> take() {
        if (m_messages.empty()) return {};
        std::optional<ObjectForSend> first(std::move(m_messages.front()));
        m_messages.pop_front();
        if (!m_messages.empty()) host::FrameLoop::wake(); // a frame takes one
        return first;
    }
    int count() const { return int(m_messages.size()); }
    void clear() { m_messages.clear(); }

private:
    std::deque<ObjectForSend> m_messages;
};

} // namespace Network
