#include "Lobby/Login/PanelFirstPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkLocalization.h"
#include "Core/Device/AppDevice.h"
#include "Lobby/Login/SignInPanel.h"
#include "UI/Panels/UiManager.h"

static void tell(const char* name) {
    AnalyticsManager::LogEvent(QString("SocialNetwork:PanelFirst:") + name);
}

void PanelFirstPanel::onStarted() { AnalyticsManager::LogEvent("VelkGameStart"); }

void PanelFirstPanel::ShowOtpPanel() {
    tell("BtnRegister");
    uiManager->ShowPanel(PanelType::PanelGetOtpCode12);
}

void PanelFirstPanel::ShowGuestPanel() {
    tell("BtnGuestEnter");
    uiManager->ShowPanel(PanelType::PanelGuest15);
}

void PanelFirstPanel::ExitButtonClick() { appDevice().state->quit(); }

void PanelFirstPanel::ShowMainMenu() { uiManager->ShowPanel(SignInPanel::wayBack()); }

void PanelFirstPanel::SetLanguage2English() {
    tell("BtnSetLanguage2English");
    VelkLocalization().SetLanguage(1);
}

void PanelFirstPanel::SetLanguage2Persian() {
    tell("BtnSetLanguage2Persian");
    VelkLocalization().SetLanguage(0);
}

void PanelPrivacyAndSecurity::BackButtonClick() {
    if (SignInPanel::wayBack() == PanelType::PanelMainMenu20)
        PanelBase::BackButtonClick();
    else
        uiManager->ShowPanel(SignInPanel::wayBack());
}
