/*
 * Queues toast requests and shows them one after the other in slots. Show fills the queue and
 * starts a routine, unless it runs already, that waits for a free slot and presents the next
 * request with a toast from the pool. When a toast has hidden, finish frees its slot, returns it
 * to the pool and moves the lower ones up.
 */
#include "UI/Popups/ToastSubManager.h"

#include "UI/Popups/PopupSoundManager.h"

#include <utility>

using namespace host;

ToastSubManager::ToastSubManager(PopupContext& context)
    : context(context),
      pool(context.toastTemplate, context.toastContainer, context.toastPool.initial, context.toastPool.max) {}

ToastSubManager::~ToastSubManager() {
    // The routine uses the queue and the pool, so it stops first.
    m_placing.stop();
    pool.Clear();
}

void ToastSubManager::Show(ToastRequest request) {
    requestQueue.push_back(std::move(request));
    startPlacing();
}

void ToastSubManager::startPlacing() {
    if (requestQueue.empty() || m_isStarting || m_placing.isRunning()) return;
    m_isStarting = true; // a listener may ask for more while the first one is placed
    m_placing = context.runner->startRoutine(placeToasts());
    m_isStarting = false;
}

Routine ToastSubManager::placeToasts() {
    while (!requestQueue.empty()) {
        if (ActiveCount() >= context.maxActiveToasts) {
            co_await nextFrame();
            continue;
        }
        // Taken out before it is presented, so that listeners may add to or clear the queue
        // meanwhile.
        const ToastRequest request = std::move(requestQueue.front());
        requestQueue.pop_front();
        present(request);
        if (!requestQueue.empty()) co_await seconds(context.toastSpawnDelay);
    }
}

void ToastSubManager::present(const ToastRequest& request) {
    ToastPopup* toast = pool.Get();
    if (!toast) return;
    toast->OnHideCompleted.push_back([this, toast] { finish(toast); });
    toast->Setup(request);
    // With a slot height of 80 and a spacing of 10, the third toast lands at y = 180.
    toast->popupRect->setY(placeOf(m_slots.size()));
    m_slots.push_back(toast);
    toast->Show();
    PopupSoundManager::Instance()->PlayToastSound(request.Type);
    OnPopupShown(toast);
}

void ToastSubManager::finish(ToastPopup* toast) {
    const auto slot = std::find(m_slots.begin(), m_slots.end(), toast);
    if (slot == m_slots.end()) return;
    const auto first = size_t(slot - m_slots.begin());
    m_slots.erase(slot);
    OnPopupHidden(toast);
    pool.Return(toast);
    constexpr double glideTime = 0.3;
    for (size_t i = first; i < m_slots.size(); ++i)
        tween::moveY(m_slots[i]->popupRect, placeOf(i), glideTime).ease(Ease::OutCubic).owner(m_slots[i]);
    startPlacing();
}

void ToastSubManager::HideAll() {
    // finish takes toasts out of m_slots, so the loop goes over a copy.
    const auto toasts = m_slots;
    for (ToastPopup* toast : toasts)
        toast->Hide();
}
