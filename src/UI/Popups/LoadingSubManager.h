#pragma once

#include "UI/Popups/ExclusiveSubManager.h"
#include "UI/Popups/LoadingPopup.h"

//! One overlay for all open loading reasons. It stays until the last reason is closed and its minimum time
//! has passed.
class LoadingSubManager : public PopupEvents {
public:
    explicit LoadingSubManager(PopupContext& context);
    ~LoadingSubManager();

    void Show(const LoadingRequest& request);
    void Hide(int requestId);
    //! Closes every reason.
    void HideAll();
    //! At once, and without telling the reasons.
    void ForceHide();
    void UpdateMessage(const QString& message);

    bool IsLoadingActive() const { return currentLoading && currentLoading->IsVisible(); }
    int ActiveRequestCount() const { return int(activeRequests.size()); }
    //! Of the minimum time, in seconds.
    double GetRemainingShowTime() const;

    PopupPoolBase& Pool() { return pool; }

private:
    void present(const LoadingRequest& request);
    void hideWithDelay();
    void hideNow();
    void cancel();
    void finish(LoadingPopup* loading);
    void forgetPeriod();

    PopupContext& context;
    PopupPool<LoadingPopup> pool;
    std::vector<LoadingRequest> activeRequests; //!< as they were opened
    LoadingPopup* currentLoading = nullptr;
    host::RoutineHandle m_delayedHide;
    double showStartTime = 0;
    double minDisplayTime = 0;
    bool isHidingUI = false;
};
