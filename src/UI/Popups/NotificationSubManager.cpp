/*
 * Keeps one notification on screen and the others in a queue. Show puts a request on a pooled card
 * at once if none is up, and otherwise lets it wait. When a card's hide has ended, finish gives it
 * back to the pool and presents the next request.
 */
#include "UI/Popups/NotificationSubManager.h"

#include "UI/Popups/PopupSoundManager.h"

#include <algorithm>
#include <utility>

NotificationSubManager::NotificationSubManager(PopupContext& context)
    : pool(context.notificationTemplate, context.notificationContainer, context.notificationPool.initial,
           context.notificationPool.max) {}

void NotificationSubManager::Show(NotificationRequest request) {
    if (!request.Topic.isEmpty()) {
        const auto waiting = std::ranges::find(queue, request.Topic, &NotificationRequest::Topic);
        // Replaced in place, so the newer request keeps the older one's turn.
        if (waiting != queue.end()) {
            *waiting = std::move(request);
            return;
        }
        // A card that is already leaving isn't renewed; the request queues up and gets a card
        // afterwards.
        if (currentNotification && currentNotification->topic() == request.Topic &&
            !currentNotification->isLeaving())
            return currentNotification->Renew(request);
    }
    if (currentNotification)
        queue.push_back(std::move(request));
    else
        present(request);
}

void NotificationSubManager::present(const NotificationRequest& request) {
    currentNotification = pool.Get();
    // Without a card from the pool the request is dropped.
    if (!currentNotification) return;
    currentNotification->OnHideCompleted.push_back([this] { finish(); });
    currentNotification->Setup(request);
    currentNotification->Show();
    PopupSoundManager::Instance()->PlayNotificationShow();
    OnPopupShown(currentNotification);
}

void NotificationSubManager::finish() {
    PopupSoundManager::Instance()->PlayNotificationHide();
    // The listener still finds the notification active here, as the pointer is cleared only below.
    OnPopupHidden(currentNotification);
    pool.Return(std::exchange(currentNotification, nullptr));
    if (queue.empty()) return;
    // Moved out first, since pop_front destroys the element.
    const NotificationRequest next = std::move(queue.front());
    queue.pop_front();
    present(next);
}

void NotificationSubManager::HideCurrent() {
    if (currentNotification) currentNotification->Hide();
}
