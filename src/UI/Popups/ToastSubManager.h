#pragma once

#include "UI/Popups/ExclusiveSubManager.h"
#include "UI/Popups/ToastPopup.h"

#include <deque>

//! Shows toasts in a few slots below each other, the top one first; more of them wait.
class ToastSubManager : public PopupEvents {
public:
    explicit ToastSubManager(PopupContext& context);
    ~ToastSubManager();

    void Show(ToastRequest request);
    //! Those on screen; waiting ones still come.
    void HideAll();
    void ClearQueue() { requestQueue.clear(); }

    int ActiveCount() const { return int(m_slots.size()); }
    int QueueCount() const { return int(requestQueue.size()); }
    bool HasActiveToast() const { return !m_slots.empty(); }

    PopupPoolBase& Pool() { return pool; }

private:
    host::Routine placeToasts();
    void startPlacing();
    void present(const ToastRequest& request);
    void finish(ToastPopup* toast);
    double placeOf(size_t slot) const {
        return (context.toastSlotHeight + context.toastSpacing) * double(slot);
    }

    PopupContext& context;
    std::deque<ToastRequest> requestQueue;
    std::vector<ToastPopup*> m_slots; //!< those that are taken, from the top
    PopupPool<ToastPopup> pool;
    host::RoutineHandle m_placing;
    bool m_isStarting = false;
};
