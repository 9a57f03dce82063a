// The main menu's side menu.

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Model/Referral.h"
#include "Domain/Market/StoreChannel.h"
#include "Domain/Market/StoreLog.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

void MainMenuPanel::setMenuOpen(bool open) {
    // Read at each opening, even if the menu is open already, and before the signal, so that the
    // switches are right when it appears.
    if (open) readSwitches();
    if (m_isMenuOpen == open) return;
    m_isMenuOpen = open;
    emit isMenuOpenChanged();
}

void MainMenuPanel::MenuButtonClick() {
    setMenuOpen(true);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::menuBackgroundCloseButtonClick() {
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ClosePanel);
}

void MainMenuPanel::MenuItemProfileButtonClick() {
    // The main menu hides itself only if the profile really came up; otherwise nothing would be
    // left on the screen. The side menu closes in both cases, so it is not open when the main menu
    // returns.
    if (neighbours::showOnTop(PanelType::PanelUserProfile200)) object()->setActive(false);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::PopUp);
}

void MainMenuPanel::MenuItemInboxButtonClick() {
    // The inbox is a page within this panel, switched by its own flag, and not a panel of its own
    // like the profile.
    setPage(m_isInboxOpen, true);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemStoreButtonClick() {
    OpenShopTab();
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemContactButtonClick() {
    // The result is not looked at: the side menu closes whether or not the panel could be shown.
    neighbours::show(PanelType::PanelContact22);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemSupportButtonClick() {
    selectTab(Support);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemSettingButtonClick() {
    neighbours::show(PanelType::Panel_Setting);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemSignInButtonClick() {
    neighbours::show(PanelType::PanelLogin11);
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void MainMenuPanel::MenuItemReportBugButtonClick() {
    if (auto* report = neighbours::find<ReportBugHooks>())
        report->ShowPanel();
    else
        neighbours::tellMissing();
    setMenuOpen(false);
    SoundManager::playEffect(SoundType::PopUp);
}

void MainMenuPanel::MenuItemExitButtonClick() {
    // The side menu stays open under the dialog, so a cancel leads back to it. The handlers are
    // handed over without an object and must not rely on this panel's state.
    PopupManager::Instance()->ShowDialog(
        DialogRequest::Create("می خواهید خارج شوید؟")
            .AddButton("خیر", DialogButtonStyle::Purple, &MainMenuPanel::PopupExitBtnRightCancelClick)
            .AddButton("خروج", DialogButtonStyle::Purple, &MainMenuPanel::PopupExitBtnLeftExitClick));
    SoundManager::playEffect(SoundType::PopUp);
}

void MainMenuPanel::PopupExitBtnRightCancelClick() { SoundManager::playEffect(SoundType::CancelButton); }

void MainMenuPanel::PopupExitBtnLeftExitClick() {
    appDevice().state->quit();
    AnalyticsManager::LogEvent("MainMenu:Quit");
    SoundManager::playEffect(SoundType::ConfirmButton);
}

// The switches: an absent one leaves what the menu showed before

void MainMenuPanel::readSwitches() {
    const auto user = VelkManager::Instance()->userData->user;
    if (!user) return;
    // The user's record is the source and the two members are only what the menu displays, so
    // setters change the record and come back here through saveSettings.
    m_isMusicOn = user->Music.value_or(m_isMusicOn);
    m_isSoundOn = user->SoundEffect.value_or(m_isSoundOn);
    emit switchesChanged();
}

void MainMenuPanel::setMusic(bool on) {
    const auto user = VelkManager::Instance()->userData->user;
    // Without a user there is nowhere to keep the choice, so neither the volume nor the switch
    // changes.
    if (!user) return;
    user->Music = on;
    // The volume follows at once, without waiting for the server.
    if (auto* sound = SoundManager::Instance()) sound->SetMusicVolume(on ? 1 : 0);
    saveSettings(user);
}

void MainMenuPanel::setSoundEffect(bool on) {
    const auto user = VelkManager::Instance()->userData->user;
    if (!user) return;
    user->SoundEffect = on;
    saveSettings(user);
}

// Shows the new state first and then sends it. The server's answer is not examined, so a failed
// save leaves the switches as the user set them.
void MainMenuPanel::saveSettings(const std::shared_ptr<User>& user) {
    readSwitches();
    const auto save = [api = VelkManager::Instance()->userApi, user]() -> QCoro::Task<> {
        co_await api->UpdateSetting(user);
    };
    // The lambda itself is handed over, not the result of calling it: a coroutine's captures live
    // in the lambda object, and this local one is gone when the method returns. The captured user
    // keeps the record alive during the request.
    host::detach(save, "settings");
}

// Sharing

void MainMenuPanel::MenuItemShareButtonClick() { host::detach(share(), "share"); }

static void notify(const QString& text) { PopupManager::Instance()->ShowNotification("", text, 1); }

QCoro::Task<QString> MainMenuPanel::ResolveReferralCodeAsync() {
    // A code the referral hub already knows saves the request. An empty result stands for every
    // failure below, and share() stops on it.
    if (const auto* hub = neighbours::find<ReferralHooks>())
        if (const QString known = hub->referralCode(); !known.isEmpty()) co_return known;
    VelkManager* root = VelkManager::Instance();
    if (!root) co_return {};
    // Held in a local, so that an InviteApi made just for this call outlives the wait.
    const auto invites = root->inviteApi ? root->inviteApi : std::make_shared<InviteApi>(root);
    const auto result = co_await invites->GetMyInvitesAsync();
    if (!result.IsSuccess() || !result.Value()) co_return {};
    co_return QString(result.Value()->referralCode);
}

QCoro::Task<> MainMenuPanel::share() {
    const QString code = co_await whileAlive(this, ResolveReferralCodeAsync());
    if (code.isEmpty()) {
        notify("کد معرف در دسترس نیست");
        co_return;
    }
    // Looked up only after the wait, so that no pointer to it is kept across a suspension.
    const auto* hub = neighbours::find<ReferralHooks>();
    QString message =
        hub ? hub->FormatShareMessage(code) : Velk::Model::Referral::ReferralShareCopy::FormatMessage(code);
    IStoreChannel& channel = StoreChannelManager::Current();
    // The link goes on a line of its own, and only if the channel has one.
    if (!channel.ShareUrl().isEmpty()) message += u'\n' + channel.ShareUrl();
    const auto result =
        channel.SupportsShare() ? channel.ShareApp(message) : StoreChannelActionResult::Unsupported;
    // The text is copied whatever became of the share sheet, so the user can still paste it when
    // sharing failed or is unsupported.
    if (!message.isEmpty()) {
        appDevice().clipboard->setText(message);
        notify("متن اشتراک گزاری کپی شد");
    }
    // An unsupported share sheet is worth a warning only without a link; with one, the copied text
    // still leads to the app.
    if (result == StoreChannelActionResult::Unsupported && channel.ShareUrl().isEmpty()) {
        StoreLog::Warning("MainMenuPanel: share unsupported on " + channel.DisplayName() + ".");
        if (message.isEmpty()) notify("اشتراکگذاری در این نسخه پشتیبانی نمیشود");
    }
    if (result == StoreChannelActionResult::Failed)
        StoreLog::Warning("MainMenuPanel: share sheet failed on " + channel.DisplayName() +
                          "; clipboard used.");
}
