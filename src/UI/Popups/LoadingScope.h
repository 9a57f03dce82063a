#pragma once

#include "UI/Popups/PopupManager.h"

#include <optional>
#include <utility>

//! Keeps the loading overlay up for as long as it lives. In a task or routine it goes with every way out,
//! errors and cancellation included:
//!
//!     const LoadingScope loading("در حال ارسال...");
//!     const auto result = co_await api->Send(message);
class [[nodiscard]] LoadingScope {
public:
    explicit LoadingScope(const QString& message)
        : LoadingScope(
              LoadingRequest(message).SetShowTime(PopupManager::Instance()->defaultLoadingMinDisplayTime)) {}
    explicit LoadingScope(const LoadingRequest& request)
        : m_request(request), m_popups(PopupManager::Instance()) {
        m_popups->ShowLoading(request);
    }
    LoadingScope(LoadingScope&& other) noexcept
        : m_request(std::exchange(other.m_request, {})), m_popups(other.m_popups) {}
    LoadingScope& operator=(LoadingScope&& other) noexcept {
        std::swap(m_request, other.m_request);
        std::swap(m_popups, other.m_popups);
        return *this;
    }
    ~LoadingScope() { Close(); }

    //! Before its time, for what follows within the same block.
    void Close() {
        const auto request = std::exchange(m_request, {});
        if (request && m_popups) m_popups->HideLoading(*request);
    }

private:
    std::optional<LoadingRequest> m_request;
    host::Ref<PopupManager> m_popups;
};
