/*
 * Keeps one overlay up for a list of open reasons. Show adds or updates a reason and presents a
 * popup if none is usable; Hide removes one, and the last to go starts the hide, delayed until the
 * minimum time is over. The end of the hide animation leads to finish, which clears the state and
 * returns the popup to the pool. Callbacks may call back in, so lists are changed before they run.
 */
#include "UI/Popups/LoadingSubManager.h"

#include "Host/Frame/FrameLoop.h"
#include "UI/Popups/PopupSoundManager.h"

#include <algorithm>
#include <utility>

using namespace host;

static double now() { return FrameLoop::instance()->clock().time(); }

LoadingSubManager::LoadingSubManager(PopupContext& context)
    : context(context), pool(context.loadingTemplate, context.loadingContainer, context.loadingPool.initial,
                             context.loadingPool.max) {}

LoadingSubManager::~LoadingSubManager() {
    // The waiting routine uses this object, so it must end first.
    m_delayedHide.stop();
    pool.Clear();
}

// With a minimum of 0.4 s and 0.15 s gone, 0.25 s remain; never negative.
double LoadingSubManager::GetRemainingShowTime() const {
    return std::max(0.0, minDisplayTime - (now() - showStartTime));
}

void LoadingSubManager::Show(const LoadingRequest& request) {
    // A hide still waiting from the previous reasons would take the overlay away from this one.
    m_delayedHide.stop();
    const bool wasOpen = !activeRequests.empty();
    const auto known = std::find_if(activeRequests.begin(), activeRequests.end(),
                                    [&](const auto& open) { return open.RequestId == request.RequestId; });
    if (known == activeRequests.end())
        activeRequests.push_back(request);
    else
        *known = request;

    // Joining keeps the start time: shown at 10.0 for 0.4 s and joined at 10.3 with 0.5 s, the
    // overlay stays until at least 10.5, not 10.8. If no reason was open, the period starts anew.
    if (currentLoading && !isHidingUI && wasOpen) {
        minDisplayTime = std::max(minDisplayTime, request.ShowTime);
    } else {
        showStartTime = now();
        minDisplayTime = request.ShowTime;
    }
    if (!currentLoading || isHidingUI) {
        // One that fades out finishes by itself
        present(request);
        return;
    }
    if (!request.MessageText.isEmpty()) currentLoading->UpdateMessage(request.MessageText);
    // Only ever switched on here, so a later reason that cannot be cancelled leaves the button in
    // place.
    if (request.IsCancellable) currentLoading->SetCancellable(true);
}

void LoadingSubManager::present(const LoadingRequest& request) {
    LoadingPopup* loading = pool.Get();
    // With no popup to show, the reasons are dropped without their OnHide, and a later Hide finds
    // nothing.
    if (!loading) {
        forgetPeriod();
        return;
    }
    currentLoading = loading;
    isHidingUI = false;
    loading->OnShowCompleted.push_back([this, loading] { OnPopupShown(loading); });
    // Holds its own popup, as currentLoading may be a newer one by the time this one has faded.
    loading->OnHideCompleted.push_back([this, loading] { finish(loading); });
    loading->Setup(request);
    loading->SetCancelHandler([this] { cancel(); });
    loading->Show();
    PopupSoundManager::Instance()->PlayLoadingShow();
}

void LoadingSubManager::Hide(int requestId) {
    const auto open = std::find_if(activeRequests.begin(), activeRequests.end(),
                                   [&](const auto& request) { return request.RequestId == requestId; });
    if (open == activeRequests.end()) return;
    // Taken out before the callback, which may open or close reasons and so invalidate the
    // iterator.
    const LoadingRequest request = std::move(*open);
    activeRequests.erase(open);
    request.OnHide();
    if (activeRequests.empty()) hideWithDelay();
}

void LoadingSubManager::HideAll() {
    const auto requests = std::exchange(activeRequests, {});
    for (const LoadingRequest& request : requests)
        request.OnHide();
    // One of them may have opened a new reason
    if (activeRequests.empty()) hideWithDelay();
}

void LoadingSubManager::hideWithDelay() {
    if (!IsLoadingActive() || isHidingUI) return;
    m_delayedHide.stop();
    if (GetRemainingShowTime() <= 0) {
        hideNow();
        return;
    }
    m_delayedHide = context.runner->startRoutine([this]() -> Routine {
        co_await seconds(GetRemainingShowTime());
        hideNow();
    });
}

void LoadingSubManager::hideNow() {
    if (!IsLoadingActive() || isHidingUI) return;
    // Set before Hide, because finish clears it; set afterwards, it would remain after a hide that
    // completed at once.
    isHidingUI = true;
    currentLoading->Hide();
}

void LoadingSubManager::finish(LoadingPopup* loading) {
    PopupSoundManager::Instance()->PlayLoadingHide();
    // An older popup that ends its fade must not wipe the reasons of the one that replaced it.
    if (loading == currentLoading) {
        // Before the event, whose listeners may open a new reason
        currentLoading = nullptr;
        isHidingUI = false;
        forgetPeriod();
    }
    OnPopupHidden(loading);
    pool.Return(loading);
}

void LoadingSubManager::forgetPeriod() {
    activeRequests.clear();
    showStartTime = minDisplayTime = 0;
}

void LoadingSubManager::ForceHide() {
    m_delayedHide.stop();
    forgetPeriod();
    if (currentLoading) currentLoading->HideImmediate();
}

// Collects the callbacks first, since each may change the list. Afterwards the reasons still open
// are closed too, even those that cannot be cancelled.
void LoadingSubManager::cancel() {
    std::vector<OwnedCallback> callbacks;
    for (const LoadingRequest& request : activeRequests)
        if (request.IsCancellable) callbacks.push_back(request.OnCancel);
    for (const OwnedCallback& callback : callbacks)
        callback();
    if (!activeRequests.empty()) HideAll();
}

void LoadingSubManager::UpdateMessage(const QString& message) {
    if (IsLoadingActive()) currentLoading->UpdateMessage(message);
}
