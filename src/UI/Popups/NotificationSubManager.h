/*
 * Shows notifications in order of arrival, except that news of a known topic takes over the place
 * of the older request.
 */
#pragma once

#include "UI/Popups/ExclusiveSubManager.h"
#include "UI/Popups/NotificationPopup.h"

#include <deque>

//! Shows notifications one after the other.
class NotificationSubManager : public PopupEvents {
public:
    explicit NotificationSubManager(PopupContext& context);
    ~NotificationSubManager() { pool.Clear(); }

    void Show(NotificationRequest request);
    void HideCurrent();
    void ClearQueue() { queue.clear(); }
    int QueueCount() const { return int(queue.size()); }
    bool HasActiveNotification() const { return currentNotification; }

    PopupPoolBase& Pool() { return pool; }

private:
    void present(const NotificationRequest& request);
    void finish();

    std::deque<NotificationRequest> queue;
    PopupPool<NotificationPopup> pool;
    // Set until the hide has completed, so a card that is leaving still counts as active.
    NotificationPopup* currentNotification = nullptr;
};
