#pragma once

#include "UI/Popups/PopupContext.h"
#include "UI/Popups/PopupPool.h"
#include "UI/Popups/PopupPriority.h"

//! Tells the manager of popups that came and went.
struct PopupEvents {
    std::function<void(PopupBase*)> OnPopupShown, OnPopupHidden;
};

//! What dialogs and banners have in common: requests wait by priority, and the two kinds take turns through
//! the exclusion group. The turn is kept for as long as requests of this kind wait.
template <class Popup, class Request>
class ExclusiveSubManager : public PopupExclusionMember, public PopupEvents {
public:
    ~ExclusiveSubManager() override {
        exclusion.Unregister(this);
        pool.Clear();
    }

    void Show(Request request) {
        if ((several || shown.empty()) && exclusion.TryAcquire(this))
            present(request);
        else
            requestQueue.add(std::move(request));
    }
    void HideCurrent() {
        if (!shown.empty()) shown.back()->Hide();
    }
    void ClearQueue() { requestQueue.clear(); }
    int QueueCount() const { return requestQueue.size(); }
    PopupPoolBase& Pool() { return pool; }

    bool TryPumpQueue() override {
        if (requestQueue.isEmpty() || (!several && !shown.empty()) || !exclusion.TryAcquire(this))
            return false;
        presentWaiting();
        return true;
    }

protected:
    ExclusiveSubManager(PopupExclusionGroup& exclusion, bool several, QQmlComponent* blueprint,
                        host::SceneObject* container, PopupContext::PoolSize size)
        : exclusion(exclusion), several(several), pool(blueprint, container, size.initial, size.max) {
        exclusion.Register(this);
    }
    virtual void playShowSound() = 0;
    virtual void playHideSound() = 0;

    std::vector<Popup*> shown; //!< oldest first, until the hide animation has ended

private:
    void presentWaiting() {
        do
            present(requestQueue.take());
        while (several && !requestQueue.isEmpty());
    }
    void present(const Request& request) {
        Popup* popup = pool.Get();
        if (!popup) {
            if (shown.empty()) exclusion.Release(this);
            return;
        }
        shown.push_back(popup);
        popup->OnHideCompleted.push_back([this, popup] { finish(popup); });
        popup->Setup(request);
        popup->Show();
        playShowSound();
        OnPopupShown(popup);
    }
    void finish(Popup* popup) {
        playHideSound();
        OnPopupHidden(popup);
        pool.Return(popup);
        std::erase(shown, popup);
        if (!shown.empty()) return;
        if (requestQueue.isEmpty())
            exclusion.Release(this);
        else
            presentWaiting();
    }

    PopupExclusionGroup& exclusion;
    const bool several;
    PopupQueue<Request> requestQueue;
    PopupPool<Popup> pool;
};
