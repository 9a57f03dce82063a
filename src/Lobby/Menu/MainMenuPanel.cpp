#include "Lobby/Menu/MainMenuPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Serializer.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Lobby/Menu/RateUsPopup.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Storage/Belongings.h"
#include "Storage/GamesManager.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Profile/OwnStanding.h"
#include "UI/Sound/SoundManager.h"

QString MainMenuPanel::version() { return "V " + appDevice().info->facts().app.version; }

std::shared_ptr<User> MainMenuPanel::user() const {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData ? root->userData->user : nullptr;
}

int MainMenuPanel::level() const {
    const auto known = user();
    return known ? int(known->UserLevel.value_or(0)) : 0;
}

void MainMenuPanel::onShown() {
    AnalyticsManager::LogEvent("MainMenu:Start");
    VelkManager* root = VelkManager::Instance();
    const bool comesFromGame = root->gamesManager->ActiveGame != nullptr;
    root->gamesManager->ActiveGame.reset();
    UpdateUi();
    host::detach(GetUserMainUnit(), "wallet");
    if (comesFromGame) host::detach(standing::refreshResults(), "results");
    setMenuOpen(false);
    if (auto* sound = SoundManager::Instance()) sound->PlayBackgroundMusic(MusicType::MainMenu, true);

    UiManager* panels = root->uiManager;
    auto* rateUs = panels ? panels->panel<RateUsPopup>(PanelType::PopupRateUs23) : nullptr;
    if (rateUs && panels->ShowPanelOnThisPanel(PanelType::PopupRateUs23)) rateUs->CheckShowRateUsPopup();

    const auto known = user();
    const DateTime now = host::deviceNow();
    if (known && now - known->RegisterDateTime > TimeSpan(7 * TimeSpan::TicksPerDay))
        startRoutine(MenuTurn::tutorial(MenuTurn::Welcome, "welcome", 1));
    startRoutine(showInboxBanners());
    if (!m_hasSettled) startRoutine(settle());
}

host::Routine MainMenuPanel::settle() {
    co_await host::seconds(1);
    m_hasSettled = true;
    emit settled();
}

host::Routine MainMenuPanel::showInboxBanners() {
    co_await host::realSeconds(2);
    if (auto* inbox = neighbours::find<InboxBannerHooks>()) {
        VelkLog::Log("[MainMenuPanel] backup: CheckAndShowPendingBanners");
        host::detach(inbox->CheckAndShowPendingBanners(), "inbox banners");
    } else {
        VelkLog::Log("[MainMenuPanel] InboxBannerAutoShower not found");
    }
}

QCoro::Task<> MainMenuPanel::GetUserMainUnit() {
    const VelkManager* root = VelkManager::Instance();
    const auto known = user();
    if (!known || !root->velkApi) {
        VelkLog::Warning("[MainMenuPanel] GetUserMainUnit skipped — VelkManager / velkApi / user not ready.");
        co_return;
    }
    const std::shared_ptr<UserData> data = root->userData;
    const List<UserMainUnit> wallet = co_await whileAlive(this, root->velkApi->GetUserMainUnits(known->Id));
    if (wallet.isNull()) co_return;
    VelkLog::Success("Get UserMainUnit data from server");
    if (user() != known && (!user() || user()->Id != known->Id)) co_return; // another account by now
    standing::takeWallet(*data, wallet);
    UpdateUi();
}

void MainMenuPanel::takePushedWallet(const ObjectForSend& message) {
    if (message.objectData.isEmpty()) return;
    standing::takeWallet(*VelkManager::Instance()->userData,
                         Serializer::Deserialize<List<UserMainUnit>>(message.objectData[0]));
    UpdateUi();
}

void MainMenuPanel::onCreated() {
    // Purchases on the menu's own tabs change it, too
    Network::MessageIntake::addTo(this, &MainMenuPanel::takePushedWallet, [](const ObjectForSend& message) {
        return message.code() == ObjectForSend::TodoEnum::GetUserGameStatistics;
    });
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        forgetBelongings(*VelkManager::Instance()->userData);
        m_coins = m_gems = m_tickets = QStringLiteral("0");
        UpdateUi();
    });
}

void MainMenuPanel::UpdateUi() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) return;
    emit userChanged();
    for (const UserMainUnit& row : root->userData->userMainUnit) {
        const QString amount = FormatNumber(row.Amount.value_or(0));
        if (row.IdMainUnit == 1) m_coins = amount;
        if (row.IdMainUnit == 2) m_gems = amount;
        if (row.IdMainUnit == 3) m_tickets = amount;
    }
    emit walletChanged();
}

QString MainMenuPanel::FormatNumber(qint64 value) { return CurrencyTargetUI::FormatNumber(value); }

void MainMenuPanel::selectTab(int tab) {
    if (tab == m_currentTab) return;
    m_currentTab = tab;
    emit currentTabChanged();
    SoundManager::playEffect(SoundType::MainMenuBottomButton);
}

void MainMenuPanel::setPage(bool& page, bool open) {
    if (page == open) return;
    page = open;
    emit pagesChanged();
}

void MainMenuPanel::DailyRewardButtonClick() {
    setPage(m_isDailyRewardOpen, true);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::closeDailyReward() { setPage(m_isDailyRewardOpen, false); }
void MainMenuPanel::closeInbox() { setPage(m_isInboxOpen, false); }

void MainMenuPanel::setHasUnreadMessages(bool has) {
    if (std::exchange(m_hasUnreadMessages, has) != has) emit marksChanged();
}

bool MainMenuPanel::TryHandleHardwareBack() {
    if (!isShown()) return false;
    if (m_isMenuOpen) {
        setMenuOpen(false);
        SoundManager::playEffect(SoundType::PopUp);
    } else if (m_isDailyRewardOpen) {
        closeDailyReward();
    } else if (m_isInboxOpen) {
        closeInbox();
    } else {
        setMenuOpen(true);
        SoundManager::playEffect(SoundType::PopUp);
    }
    return true;
}
