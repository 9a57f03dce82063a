/*
 * Implements the side menus: what their entries open and which of them the kind of signed-in user
 * may use. Both menus work out their flags in onShown, so a sign-in while a menu is open shows
 * only when it is opened again. The entries go through SideBase::show, which needs InitSidePanel
 * to have supplied the manager first.
 */
#include "UI/Developer/Bars/SideMenus.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Logging/VelkLog.h"

//! What kind of user is signed in; nobody counts as a guest.
static TypeUser signedIn() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData->user ? root->userData->user->typeUser : TypeUser::GuestUser;
}

void SideMain::onShown() {
    // Stricter than the guest checks below: a kind that is neither guest nor LoginedUser gets no
    // settings here.
    m_hasSettings = signedIn() == TypeUser::LoginedUser;
    emit changed();
}

void SideMain::SetUserName() {
    const VelkManager* root = VelkManager::Instance();
    username = root && root->userData->user ? "" + root->userData->user->Username : "";
    emit changed();
}

void SideMain::ShowProile() {
    if (signedIn() == TypeUser::GuestUser || !uiManager) return;
    // The mode is set before the panel is shown, so it is already in place when the panel opens.
    uiManager->typeShowProfile = UiManager::TypeShowProfileEnum::ViewProfile_User;
    show(PanelType::PanelViewProfile);
}
void SideMain::ShowSetting() { show(PanelType::Panel_Setting); }
void SideMain::ShowHelp() {
    if (signedIn() != TypeUser::GuestUser) show(PanelType::Help);
}
void SideMain::ShowContact() { show(PanelType::PanelContact); }
void SideMain::ShowSupport() {
    if (signedIn() != TypeUser::GuestUser) show(PanelType::PanelListTicket);
}

void SideMenuProfileUser::onShown() {
    m_canEdit = signedIn() != TypeUser::GuestUser;
    emit changed();
}

bool SideMenuProfileUser::hasManager() {
    if (!uiManager) VelkLog::Error("uiManager is Null.", this);
    return uiManager;
}

void SideMenuProfileUser::ShowSetting() {
    if (hasManager()) show(PanelType::Panel_Setting);
}
void SideMenuProfileUser::ShowPanelLanguageSetting() {
    if (hasManager()) show(PanelType::Panel_LanguageSetting);
}
void SideMenuProfileUser::ShowEditProfile() {
    // Checked before logging, so no event is recorded for a panel that can't open.
    if (!hasManager()) return;
    AnalyticsManager::LogEvent("SocialNetwork:PanelProfileUser:SideMeun:ShowEditProfile");
    show(PanelType::PanelEditProfile);
}
void SideMenuProfileUser::ShowPrivacyAndSecurity() {
    if (hasManager()) show(PanelType::PanelPrivacyAndSecurity13);
}
