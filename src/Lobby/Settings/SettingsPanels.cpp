/*
 * Drives the settings pages: the first one only leads on to others, while those for the signed-in
 * user share one way of loading. Such a page first displays the record that VelkManager holds,
 * then asks the server for a newer one and takes that over if nothing was changed in between.
 * Saving writes into the shared record before the server hears of it, and a pending load relies on
 * this to notice the change.
 */
#include "Lobby/Settings/SettingsPanels.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Sound/SoundManager.h"

QString PanelSettingApplication::version() {
    const host::AppIdentity& app = appDevice().info->facts().app;
    return app.company + " With Store Bundled V " + app.version;
}

void PanelSettingApplication::ShowPanelSound() { uiManager->ShowPanel(PanelType::Panel_SoundSetting); }
void PanelSettingApplication::ShowPanelLanguage() { uiManager->ShowPanel(PanelType::Panel_LanguageSetting); }
void PanelSettingApplication::ShowPanelHelp() { neighbours::show(PanelType::Help); }
void PanelSettingApplication::ShowPrivacyAndSecurity() {
    neighbours::show(PanelType::PanelPrivacyAndSecurity13);
}

void UserSettingsPanel::BackButtonClick() { uiManager->ShowPanel(PanelType::Panel_Setting); }

void UserSettingsPanel::onShown() {
    showUser();
    host::detach(readUser(), "user settings");
}

// Pairs the stored optionals, not what the page shows: unset and true differ here, though both
// appear as on.
static auto switchesOf(const User& user) { return std::pair(user.Music, user.SoundEffect); }

QCoro::Task<> UserSettingsPanel::readUser() {
    const VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<UserData> data = root->userData;
    const std::shared_ptr<User> known = data->user;
    if (!known) co_return;
    const auto switches = switchesOf(*known);
    const std::shared_ptr<User> user = co_await whileAlive(this, root->userApi->GetUserById(known->Id));
    // The record may have been replaced during the wait; an answer for the former one must not
    // overwrite its successor.
    if (!user || data->user != known) co_return;
    // What was switched meanwhile is newer than the answer
    if (isEdited() || switchesOf(*known) != switches) co_return;
    // The answer may leave the levels out, which the game pages still need
    if (user->UserGameLevel.isNull()) user->UserGameLevel = known->UserGameLevel;
    data->user = user;
    showUser();
}

void PanelSoundSetting::InitPanel(UiManager* manager) {
    PanelBase::InitPanel(manager);
    typePanel = PanelType::Panel_SoundSetting;
}

// Overwrites whatever was switched but not saved, which is why readUser() asks isEdited() before
// it calls this again.
void PanelSoundSetting::showUser() {
    const auto user = VelkManager::Instance()->userData->user;
    if (!user) return;
    music = user->Music.value_or(true);
    soundEffect = user->SoundEffect.value_or(true);
    emit changed();
}

// An unset switch counts as on, as in showUser(), so a page that was merely opened is not edited.
bool PanelSoundSetting::isEdited() const {
    const auto user = VelkManager::Instance()->userData->user;
    return user && (music != user->Music.value_or(true) || soundEffect != user->SoundEffect.value_or(true));
}

void PanelSoundSetting::SaveDate() {
    VelkManager* root = VelkManager::Instance();
    const auto user = root->userData->user;
    if (!user) return;
    user->Music = music;
    user->SoundEffect = soundEffect;
    if (auto* sound = SoundManager::Instance()) sound->SetMusicVolume(music ? 1 : 0);
    const auto save = [api = root->userApi, user]() -> QCoro::Task<> { co_await api->UpdateSetting(user); };
    host::detach(save, "settings");
}

QStringList PanelLanguageSetting::locales() { return VelkLocalization::locales(); }
int PanelLanguageSetting::selectedLocale() { return VelkLocalization::selectedLocale(); }

void PanelLanguageSetting::LocaleSelected(int index) {
    AnalyticsManager::LogEvent("SocialNetwork:PanelSetting:PanelSetting_TimeAndLanguage:DropDownLanguage");
    // Has to come before localeChanged(): QML then reads selectedLocale again, which asks
    // VelkLocalization.
    VelkLocalization().SetLanguage(index);
    indexSelectedLanguage = index;
    emit localeChanged();
    uiManager->ShowPanel(PanelType::Panel_LanguageSetting);
}
