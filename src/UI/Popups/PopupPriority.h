#pragma once

#include <QtGlobal>

#include <algorithm>
#include <vector>

//! Orders the waiting dialogs or banners. None of them ever displaces a popup that is already shown.
enum class PopupPriority : qint32 { Low = 0, Normal = 1, High = 2, Critical = 3 };

//! Waiting requests: the highest priority first, first come first served among equals.
template <class Request>
class PopupQueue {
public:
    void add(Request request) {
        const auto lower = std::find_if(m_waiting.begin(), m_waiting.end(), [&](const Request& other) {
            return other.Priority < request.Priority;
        });
        m_waiting.insert(lower, std::move(request));
    }
    Request take() {
        Request head = std::move(m_waiting.front());
        m_waiting.erase(m_waiting.begin());
        return head;
    }
    void clear() { m_waiting.clear(); }
    bool isEmpty() const { return m_waiting.empty(); }
    int size() const { return int(m_waiting.size()); }

private:
    std::vector<Request> m_waiting;
};
