#include "Lobby/Inbox/InboxRedDotManager.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/InboxApi.h"

void InboxRedDotManager::onCreated() {
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] { SetDots(false); });
}

void InboxRedDotManager::SetDots(bool active) {
    const UiManager* panels = UiManager::Instance();
    auto* menu = panels ? panels->panel<MainMenuPanel>(PanelType::PanelMainMenu20) : nullptr;
    if (menu) menu->setHasUnreadMessages(active);
}

QCoro::Task<> InboxRedDotManager::EnsureInboxApi() {
    for (int attempt = 1; !_inboxApi && attempt <= maxAttempts; ++attempt) {
        if (VelkManager* root = VelkManager::Instance())
            _inboxApi = std::make_shared<InboxApi>(root);
        else
            co_await whileAlive(this, host::delay(std::chrono::milliseconds(int(retryDelaySeconds * 1000))));
    }
}

QCoro::Task<> InboxRedDotManager::RefreshFromServer() {
    co_await whileAlive(this, EnsureInboxApi());
    if (!_inboxApi) co_return;
    const int user = ownUserId();
    const auto items = co_await whileAlive(this, _inboxApi->GetInboxItems());
    if (items.isNull() || user != ownUserId()) co_return;
    SetDots(std::any_of(items.begin(), items.end(), [](const auto& item) { return !item.isRead; }));
}
