#pragma once

#include "UI/Popups/LoadingScope.h"

//! The loading overlay for those who may not want to wait: cancelling hides it, and the work goes on.
inline LoadingScope cancellableLoading(const QString& message) {
    LoadingRequest request(message);
    PopupManager* popups = PopupManager::Instance();
    const auto hide = [popups, request] { popups->HideLoading(request); };
    return LoadingScope(request.SetCancellable(true).SetCancelCallback({popups, hide}));
}
